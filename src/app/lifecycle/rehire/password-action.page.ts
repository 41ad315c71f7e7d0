import { Component, computed, inject, viewChild } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { of } from 'rxjs';
import { onPageLeave, onScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { lifecycleUrl } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { rehirePasswordDraft, type RehirePasswordChoice } from './password-choice';
import { PasswordValidationComponent } from './password-validation.component';

const RANDOM_PASSWORD = { chkRandomPassword: true, chkNewPassword: false, newPasswordTxt: '' };
const NO_RESET: RehirePasswordChoice = {
  chkResetPassword: false,
  chkResetPasswordNextLogon: false,
  ...RANDOM_PASSWORD,
};

/** Page for setting the password options of a rehired user. */
@Component({
  selector: 'app-password-action',
  imports: [
    FlowHeaderComponent,
    IonCheckbox,
    IonContent,
    IonFooter,
    PageActionsComponent,
    PasswordValidationComponent,
  ],
  templateUrl: './password-action.page.html',
  styles: `
    .typed {
      align-items: start;
      padding: var(--space-3) var(--space-3) var(--space-3) 0;
    }
  `,
})
export class PasswordActionPage {
  private readonly utility = inject(UtilityService);
  private readonly passwordValidation = viewChild(PasswordValidationComponent);
  protected readonly flow = new LifecycleFlow();

  private readonly choice = rehirePasswordDraft(this.flow.draft);
  /** The selected password options. */
  protected readonly passObject = computed(() => this.choice.value() ?? NO_RESET);
  protected readonly isOnScreen = onScreen();

  constructor() {
    onPageLeave(this.flow.sending.cancel);
  }

  protected change(changes: Partial<RehirePasswordChoice>) {
    this.choice.set({ ...this.passObject(), ...changes });
  }

  protected clickResetPassword(chkResetPassword: boolean) {
    this.choice.set({ ...NO_RESET, chkResetPassword });
  }

  protected clickRandomPassword() {
    this.change(RANDOM_PASSWORD);
  }

  protected chooseNewPassword(newPasswordTxt = this.passObject().newPasswordTxt) {
    if (!this.passObject().chkResetPassword) return;
    this.change({ chkRandomPassword: false, chkNewPassword: true, newPasswordTxt });
  }

  /** Validates the password options, and opens the next page. */
  protected async goToActionExecution() {
    const choice = this.passObject();
    // Reject characters that the sign-in page can't send, even if the server would accept the
    // password.
    if (!isOneByte(choice.newPasswordTxt)) return this.utility.displayErrorAlert(NOT_ONE_BYTE);
    const isValid = await this.flow.sending.run(() =>
      choice.chkNewPassword ? (this.passwordValidation()?.validate() ?? of(false)) : of(true),
    );
    // If the user has changed the options during the validation, ignore its result.
    if (isValid === undefined || choice !== this.passObject()) return;
    if (!isValid) return this.utility.displayErrorAlert('Please insert a valid password.');

    const { menuEntry } = this.flow;
    const isRehire = menuEntry.subModule === 'rehire';
    this.choice.set(choice);
    await this.flow.goToNextStep(
      lifecycleUrl(menuEntry, isRehire ? 'ou-action' : menuEntry.redirectUrl),
    );
  }
}
