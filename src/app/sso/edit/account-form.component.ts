import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { lockClosedOutline, shareSocialOutline } from 'ionicons/icons';
import { DialogService } from '../../core/feedback/dialog.service';
import { ShowPasswordComponent } from '../../shared/forms/show-password.component';
import type { SsoApp } from '../sso-app';
import { AppPictureDirective } from '../tile/app-picture.directive';
import { CheckMarkComponent } from '../tile/check-mark.component';
import { AppCredentials } from './app-credentials';

export const loadPasswordAlert = () =>
  import('./show-password-alert.modal').then((m) => m.ShowPasswordAlertModal);

/** Form for the user name and password of one application. */
@Component({
  selector: 'app-account-form',
  imports: [AppPictureDirective, CheckMarkComponent, IonIcon, IonInput, ShowPasswordComponent],
  templateUrl: './account-form.component.html',
  host: { class: 'card account', role: 'group', '[attr.aria-label]': 'ssoApp().Name' },
})
export class AccountFormComponent {
  private readonly dialogs = inject(DialogService);
  protected readonly accounts = inject(AppCredentials);

  readonly ssoApp = input.required<SsoApp>();
  /**
   * Whether this is the only form on the page. It then always has input fields, even if the
   * application uses SAML or shared credentials.
   */
  readonly isSingleApp = input(false);
  readonly checkedEvent = output<boolean>();
  /** Emits when the user presses Enter in a field. */
  readonly done = output();

  protected readonly credentials = computed(() => this.accounts.of(this.ssoApp()));

  constructor() {
    addIcons({ lockClosedOutline, shareSocialOutline });
  }

  protected readonly confirmShowPassword = async () => {
    const cssClass = ['dialog', 'roomy', 'edit-passshow-modal-css'];
    const answer = await this.dialogs.ask<{ action: string }>(
      'Security Alert',
      loadPasswordAlert,
      {},
      { cssClass, staysOpenOn: ['backdrop-click'] },
    );
    return answer?.action === 'show';
  };
}
