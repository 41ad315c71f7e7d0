import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { deleteReasons, type Reason } from './action-options';

/**
 * Dialog for selecting why an account is disabled or deleted. Returns the selected reason, or
 * nothing if the user cancels.
 */
@Component({
  selector: 'app-user-action-reason-modal',
  imports: [DialogFrameComponent, IonContent, IonIcon],
  template: `
    <app-dialog-frame heading="Reason for acting" (cancelled)="dialog.dismiss()" />
    <ion-content>
      <div class="form options" role="radiogroup" aria-label="Reason">
        @for (reason of reasons; track reason.id) {
          <label class="option full">
            <!--
              Each radio button has its own name, so that users reach it with Tab. With a shared
              name, an arrow key would select the next reason and close the dialog.
            -->
            <input
              type="radio"
              [name]="'reason' + reason.id"
              [checked]="reason.id === selectedReason()?.id"
              (click)="dialog.dismiss(reason)"
              (keydown.space)="dialog.dismiss(reason); $event.preventDefault()"
              (keydown.enter)="dialog.dismiss(reason); $event.preventDefault()"
            />
            {{ reason.name }}
            <ion-icon [src]="reason.img" aria-hidden="true" />
          </label>
        }
      </div>
    </ion-content>
  `,
  styles: `
    ion-icon {
      flex: none;
      margin-inline: auto var(--space-3);
      color: var(--ink-soft);
      font-size: 1.375rem;
    }
  `,
})
export class UserActionReasonModal {
  protected readonly dialog = inject(IonModalToken);
  protected readonly reasons = deleteReasons;

  readonly selectedReason = input<Reason>();
}
