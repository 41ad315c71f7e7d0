import { Component, inject } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { SmallDialogComponent } from '../small-dialog.component';

/**
 * Asks for confirmation before a stored password is displayed, because other people may see the
 * screen.
 */
@Component({
  selector: 'app-show-password-alert-modal',
  imports: [SmallDialogComponent],
  template: `
    <app-small-dialog
      heading="Security Alert"
      action="Show Password"
      (cancelled)="dialog.dismiss({ action: 'cancel' })"
      (confirmed)="dialog.dismiss({ action: 'show' })"
    >
      <p>This action will show your password for this account.</p>
      <p class="muted">
        Click 'Show Password' to continue and display the password for this account.
      </p>
      <p class="muted">Click 'Cancel' to abort.</p>
    </app-small-dialog>
  `,
})
export class ShowPasswordAlertModal {
  protected readonly dialog = inject(IonModalToken);
}
