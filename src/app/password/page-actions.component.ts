import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** The two buttons at the end of a page, in reach of a thumb. Goes into an ion-footer. */
@Component({
  selector: 'app-page-actions',
  imports: [IonButton, IonToolbar],
  template: `
    <ion-toolbar>
      <div>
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
    div {
      display: flex;
      gap: var(--space-2);
      padding: var(--space-2);

      > * {
        flex: 1;
      }
    }
    @media (min-width: 768px) {
      div {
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
  readonly cancelled = output();
  readonly continued = output();
}
