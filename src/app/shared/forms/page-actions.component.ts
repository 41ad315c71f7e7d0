import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/**
 * The two buttons at the end of a page, in reach of a thumb, and above them what keeps the person from
 * going on: within a long page they would not see it. Goes into an ion-footer.
 */
@Component({
  selector: 'app-page-actions',
  imports: [IonButton, IonToolbar],
  template: `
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
    <ion-toolbar>
      <div class="buttons">
        @if (hasCancel()) {
          <ion-button fill="outline" (click)="cancelled.emit()">Cancel</ion-button>
        }
        <ion-button
          [type]="form() ? 'submit' : 'button'"
          [form]="form()"
          [disabled]="disabled()"
          (click)="continued.emit()"
          >Continue</ion-button
        >
      </div>
    </ion-toolbar>
  `,
  styles: `
    .error {
      margin: var(--space-2) max(var(--space-4), (100% - var(--column)) / 2) 0;
    }
    ul {
      margin: 0;
      padding-left: var(--space-4);
    }
    .buttons {
      display: flex;
      gap: var(--space-2);
      padding: var(--space-2);

      > * {
        flex: 1;
      }
    }
    @media (min-width: 768px) {
      .buttons {
        justify-content: flex-end;
        padding-inline: 0;

        > * {
          flex: none;
          min-width: 140px;
        }
      }
    }
  `,
})
export class PageActionsComponent {
  /** The id of the form that "Continue" submits. */
  readonly form = input<string>();
  readonly disabled = input(false);
  readonly hasCancel = input(true);
  /** Markup of the server, which the framework cleans. */
  readonly message = input('');
  readonly details = input<string[]>([]);
  readonly cancelled = output();
  readonly continued = output();
}
