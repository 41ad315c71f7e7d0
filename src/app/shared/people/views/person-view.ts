import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { PhoneShell } from '../../../core/device/phone-shell';

/** For a view that opens as a dialog from everywhere, and also has an address in manual fulfilment. */
export function personView() {
  const dialog = inject(IonModalToken, { optional: true });
  const router = inject(Router);
  const isIos = inject(PhoneShell).system === 'ios';
  return {
    /** A page stands below the module's header, a dialog brings its own. */
    isDialog: !!dialog,
    close: () => (dialog ? dialog.dismiss() : router.navigateByUrl('/grantor/list')),
    /** iPhones open the company's mail client. */
    mailTo: (email: string) => (isIos ? 'ms-outlook://compose?to=' : 'mailto:') + email,
  };
}
