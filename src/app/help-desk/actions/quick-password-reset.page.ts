import { Component, computed, ElementRef, inject, untracked, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { copy, copyOutline } from 'ionicons/icons';
import { defer, map, of, switchMap, tap } from 'rxjs';
import { HdService, type QuickResetOptions } from '../../core/api/users/hd.service';
import { copyToClipboard } from '../../core/device/clipboard';
import { onPageLeave } from '../../core/events/on-screen';
import { ToastService } from '../../core/feedback/toast.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { isOneByte, NOT_ONE_BYTE, toOneByteBase64 } from '../../core/formats/one-byte-base64';
import { pageResource } from '../../core/http/page-resource';
import { requireSuccessfulResponse, requireResponse, parseOutcome } from '../../core/http/outcome';
import { ReturnCode } from '../../core/constants/return-codes';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { accountOf } from '../../shared/people/person-name';
import { AssistedHeaderComponent } from '../assisted-header.component';
import { helpDeskPage } from '../assisted-page';
import type { Target } from '../../shared/help-desk/target.service';
import {
  resetResultText,
  forcedPasswordChange,
  passwordKinds,
  resetErrorText,
  type PasswordKind,
} from './quick-reset';

/**
 * Passwords that the server proposes for the caller, and whether the caller must change the
 * password at the next sign-in.
 */
interface PasswordOffer {
  kinds: PasswordKind[];
  mustChange: ReturnType<typeof forcedPasswordChange>;
}

/** Lets the help-desk agent reset a caller's password to one that the server proposes. */
@Component({
  selector: 'app-quick-password-reset',
  imports: [
    AssistedHeaderComponent,
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonIcon,
    LoadFailedComponent,
    PageActionsComponent,
  ],
  templateUrl: './quick-password-reset.page.html',
})
export class QuickPasswordResetPage {
  private readonly hd = inject(HdService);
  private readonly toasts = inject(ToastService);
  private readonly utility = inject(UtilityService);
  private copiedToast?: Promise<HTMLIonToastElement>;
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');

  protected readonly page = helpDeskPage('reset');
  /**
   * The displayed passwords and the selected one. They are stored, because the server generates new
   * passwords for each request, and the agent may have already told the caller one of them.
   */
  private readonly savedOffer = this.page.draft.field<
    { offer: PasswordOffer; kind?: string } | undefined
  >('password', () => undefined, { memoryOnly: true });
  protected readonly offer = pageResource({
    params: this.page.visibleTarget,
    load: (target) => this.getOffer(target),
    hidesErrorDialog: true,
  });
  protected readonly selectedKind = computed(() => this.savedOffer()?.kind);
  protected readonly mustChange = this.page.draft.field(
    'must change',
    () => !!this.offer.value()?.mustChange.isChecked,
  );

  constructor() {
    addIcons({ copyOutline });
    onPageLeave(() => this.dismissToast());
  }

  protected choose(kind: string) {
    this.savedOffer.update((saved) => saved && { ...saved, kind });
    this.page.error.set('');
  }

  private getOffer(target: Target) {
    return defer(() => {
      const saved = untracked(this.savedOffer);
      if (saved) return of(saved.offer);
      // Initially, select the default password. After a reload, select none, because the agent may
      // have selected another one before.
      const kind = untracked(() => this.page.draft.wasLostOnReload('password'))
        ? undefined
        : 'default';
      return this.getQuickPasswordResetOptions(target).pipe(
        tap((offer) => this.savedOffer.set({ offer, kind })),
      );
    });
  }

  private getQuickPasswordResetOptions(target: Target) {
    return this.hd.quickPasswordResetOptions(target.domain, target.userId, target.userGuid).pipe(
      tap((reply) => this.leaveIfDenied(reply)),
      map(requireSuccessfulResponse),
      switchMap((options) => this.getQuickPasswordResetData(target, options)),
      this.page.delayFailure,
    );
  }

  private getQuickPasswordResetData(
    { domain, userId, userGuid }: Target,
    options: QuickResetOptions,
  ) {
    return this.hd.quickPasswordResetData(domain, userId, userGuid).pipe(
      map((data) => {
        const kinds = passwordKinds(options, requireResponse(data));
        // If the response contains passwords, use them even if its return code reports an error.
        if (!kinds.length) requireSuccessfulResponse(data);
        return { kinds, mustChange: forcedPasswordChange(options) };
      }),
    );
  }

  private leaveIfDenied(reply: QuickResetOptions) {
    const outcome = parseOutcome(reply);
    if (outcome.kind !== 'refused' || outcome.code !== ReturnCode.ACCESS_DENIED) return;
    void this.utility.displayErrorAlert(outcome.text, this.page.backToMainMenu);
  }

  /**
   * Copies a password. Also selects it as the new password if that's allowed, because the agent is
   * about to give it to the caller.
   */
  protected async copyInputMessage({ value, password, word, isAllowed }: PasswordKind) {
    const isCopied = await copyToClipboard(password);
    // Close the toast about a previously copied password. If copying fails now, the agent would
    // otherwise rely on that toast, and paste the previous password.
    this.dismissToast();
    this.page.error.set(isCopied ? '' : "Couldn't copy the password. Try again.");
    if (!isCopied) return;
    if (isAllowed) this.choose(value);
    const buttons = [{ text: 'Dismiss', role: 'cancel' }];
    this.copiedToast = this.toasts.present(`${word} Password copied.`, buttons, undefined, copy);
  }

  private dismissToast() {
    void this.copiedToast?.then((toast) => toast.dismiss());
    this.copiedToast = undefined;
  }

  protected async onContinue() {
    const kind = this.offer.value()?.kinds.find(({ value }) => value === this.selectedKind());
    const [target, password] = [this.page.target(), kind?.password];
    if (!kind || !password) return this.page.error.set('Select a password.');
    if (!isOneByte(password)) return this.page.error.set(NOT_ONE_BYTE);

    // Close the toast, because it would cover the error message if the server refuses the password.
    this.dismissToast();
    const encoded = toOneByteBase64(password);
    const reply = await this.page.send(
      ({ domain, userId, userGuid }) =>
        this.hd.quickResetPassword(domain, userId, userGuid, encoded, this.mustChange()),
      resetErrorText,
    );
    if (!reply) return;
    await this.page.offerAnother({
      header: 'Done.',
      done: `${resetResultText(reply)} `,
      question: 'Do you want to manage other user?',
      // Show the password once more in the dialog. Both of its buttons leave the page, and the
      // agent may not have told the caller the password yet.
      secret: { label: `New password for ${accountOf(target)}:`, shown: kind.shown, password },
    });
  }
}
