import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/**
 * The buttons that end a page, in reach of a thumb, and above them what keeps the person from going on: within
 * a long page they would not see it. Goes into an ion-footer. It has a step back and a step on, unless the page
 * puts buttons of its own inside it (Deny, Approve and more).
 */
@Component({
  selector: 'app-page-actions',
  imports: [IonButton, IonToolbar],
  template: `
    <ion-toolbar>
      @if (message()) {
        <div class="error" role="alert">
          <p [innerHTML]="message()"></p>
          @if (details().length) {
            <ul>
              @for (detail of details(); track $index) {
                <li [innerHTML]="detail"></li>
              }
            </ul>
          }
        </div>
      }
      <div class="actions">
        <ng-content>
          @if (hasCancel()) {
            <ion-button fill="outline" (click)="cancelled.emit()">{{ cancelLabel() }}</ion-button>
          }
          <ion-button
            [type]="form() ? 'submit' : 'button'"
            [form]="form()"
            [disabled]="disabled()"
            (click)="continued.emit()"
            >{{ continueLabel() }}</ion-button
          >
        </ng-content>
      </div>
    </ion-toolbar>
  `,
  styles: `
    .error {
      max-height: 25vh;
      overflow: auto;
      overflow-wrap: anywhere;
    }
    ul {
      margin: 0;
      padding-left: var(--space-4);
    }
  `,
})
export class PageActionsComponent {
  /** The form that the continue button submits. An ID could find the form of another page that Ionic keeps alive. */
  readonly form = input<HTMLFormElement>();
  /** Of the step on only: the way back is always open. */
  readonly disabled = input(false);
  readonly hasCancel = input(true);
  readonly cancelLabel = input('Cancel');
  readonly continueLabel = input('Continue');
  /** Markup of the server, which the framework cleans. */
  readonly message = input('');
  readonly details = input<readonly string[]>([]);
  readonly cancelled = output();
  readonly continued = output();
}
