import { afterNextRender, Component, inject, Injector, signal, viewChild } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { of } from 'rxjs';
import { onLeave } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { addressOf } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { PasswordValidationComponent } from './password-validation.component';
import { RehireService, type RehirePasswordChoice } from './rehire.service';

const RANDOM = { chkRandomPassword: true, chkNewPassword: false, newPasswordTxt: '' };
const NO_RESET: RehirePasswordChoice = {
  chkResetPassword: false,
  chkResetPasswordNextLogon: false,
  ...RANDOM,
};

/** Whether somebody who comes back gets a new password, and which. */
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
  private readonly injector = inject(Injector);
  private readonly rehireService = inject(RehireService);
  private readonly utility = inject(UtilityService);
  private readonly field = viewChild(PasswordValidationComponent);
  protected readonly flow = new LifecycleFlow();

  protected readonly passObject = signal(NO_RESET);
  protected readonly isOnScreen = signal(false);

  constructor() {
    onLeave(() => {
      this.flow.sending.stop();
      this.isOnScreen.set(false);
      this.passObject.set(NO_RESET);
    });
  }

  ionViewWillEnter() {
    this.passObject.set(this.rehireService.passwordChoiceFor(this.flow.target()) ?? NO_RESET);
    this.isOnScreen.set(true);
  }

  protected change(changes: Partial<RehirePasswordChoice>) {
    this.passObject.update((choice) => ({ ...choice, ...changes }));
  }

  protected clickResetPassword(chkResetPassword: boolean) {
    this.passObject.set({ ...NO_RESET, chkResetPassword });
  }

  protected clickRandomPassword() {
    this.change(RANDOM);
  }

  protected clickNewPassword({ detail: presses }: MouseEvent) {
    const { chkResetPassword, chkNewPassword } = this.passObject();
    if (!chkResetPassword || chkNewPassword) return;
    this.change({ chkRandomPassword: false, chkNewPassword: true });
    // Arrow keys stay among the options.
    if (presses) afterNextRender(() => void this.field()?.focus(), { injector: this.injector });
  }

  protected async goToActionExecution() {
    const choice = this.passObject();
    // Whatever the server makes of it: the sign-in could never send it.
    if (!isOneByte(choice.newPasswordTxt)) return this.utility.displayErrorAlert(NOT_ONE_BYTE);
    const isValid = await this.flow.sending.run(() =>
      choice.chkNewPassword ? (this.field()?.verdict() ?? of(false)) : of(true),
    );
    // What was changed while the verdict was on its way hasn't been judged.
    if (isValid === undefined || choice !== this.passObject()) return;
    if (!isValid) return this.utility.displayErrorAlert('Please insert a valid password.');

    const { entry } = this.flow;
    const isRehire = entry.subModule === 'rehire';
    if (isRehire) this.rehireService.holdPasswordChoice(this.flow.target(), choice);
    await this.flow.goOn(addressOf(entry, isRehire ? 'ou-action' : entry.redirectUrl));
  }
}
