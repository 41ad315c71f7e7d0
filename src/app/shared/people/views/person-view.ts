import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { PhoneShell } from '../../../core/device/phone-shell';

/**
 * Returns what differs between the two places where user details are displayed: in a dialog, and as
 * a page of the work queue (/grantor).
 */
export function personView() {
  const dialog = inject(IonModalToken, { optional: true });
  const router = inject(Router);
  const isIos = inject(PhoneShell).system === 'ios';
  return {
    /**
     * Whether the view needs its own header. On a page, the module's header is already displayed.
     */
    isDialog: !!dialog,
    close: () => (dialog ? dialog.dismiss() : router.navigateByUrl('/grantor/list')),
    /** On iPhones, opens the company's mail client, Outlook. */
    mailTo: (email: string) => (isIos ? 'ms-outlook://compose?to=' : 'mailto:') + email,
  };
}
