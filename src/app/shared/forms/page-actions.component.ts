import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/**
 * Buttons at the end of a page, with any error message above them. Place the component in an
 * `ion-footer`, so that it stays visible on long pages. It has a cancel and a continue button,
 * unless the page places other buttons inside it, such as "Deny" and "Approve".
 */
@Component({
  selector: 'app-page-actions',
  imports: [IonButton, IonToolbar],
  template: `
    <ion-toolbar>
      @if (message()) {
        <div class="error markup" role="alert">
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
      <!-- Pressing Tab skips the summary, so the group label repeats it for screen readers. -->
      <div
        class="actions"
        [attr.role]="summary() ? 'group' : null"
        [attr.aria-label]="summary() || null"
      >
        @if (summary()) {
          <p class="summary">{{ summary() }}</p>
        }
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
    .summary {
      flex: 1 0 100%;
      overflow-wrap: anywhere;
    }
    @media (min-width: 768px) {
      .actions:has(.summary) {
        align-items: center;
      }
      .summary {
        flex: 1;
      }
    }
    ul {
      margin: 0;
      padding-left: var(--space-4);
    }
  `,
})
export class PageActionsComponent {
  /**
   * Form that the continue button submits. An ID isn't enough, because Ionic keeps pages alive that
   * may contain a form with the same ID.
   */
  readonly form = input<HTMLFormElement>();
  /** Disables the continue button. The cancel button is always enabled. */
  readonly disabled = input(false);
  readonly hasCancel = input(true);
  readonly cancelLabel = input('Cancel');
  readonly continueLabel = input('Continue');
  /** HTML from the server. Angular sanitizes it. */
  readonly message = input('');
  readonly details = input<readonly string[]>([]);
  /** Sentence before the buttons that says what the continue button will do. */
  readonly summary = input('');
  readonly cancelled = output();
  readonly continued = output();
}
