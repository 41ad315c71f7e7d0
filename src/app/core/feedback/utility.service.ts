import { inject, Injector, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { PhoneShell } from '../device/phone-shell';
import { whenTypingStops } from '../events/when-typing-stops';
import type { ActionContext } from '../events/action-context';
import { ModuleCatalog } from '../constants/modules';
import type { MenuEntry } from '../constants/menu-items';
import type { AlertOptions } from './alert-options';
import { fadeDialog } from './dialog-fade';
import { FeedbackAlertModal } from './feedback-alert.modal';
import { BACK, PageDialogs, type CloseTrigger } from './page-dialogs';

/** Without `buttons` there is one, "OK". */
export interface Question<Text extends string> extends Omit<
  AlertOptions,
  'buttons' | 'buttonText'
> {
  buttons?: { text: Text; role?: 'cancel' }[];
}

/** Tells the person how things went, in one kind of dialog, and opens what the menus offer. */
@Service()
export class UtilityService {
  private readonly modals = inject(ModalController);
  /** The router's guards need the session, which needs this service. */
  private readonly injector = inject(Injector);
  private readonly pages = inject(PageDialogs);
  private isOfflineShown = false;
  private begun = 0;
  /** The numbers of the dialogs that are still coming in. */
  private readonly opening = signal<readonly number[]>([]);

  readonly internetConnected = signal(navigator.onLine);
  /** Whether the network has been away since the start. */
  wasOffline = !navigator.onLine;

  constructor() {
    if (inject(PhoneShell).isPhone) {
      void import('@capacitor/network').then(({ Network }) =>
        Network.addListener('networkStatusChange', ({ connected }) => this.follow(connected)),
      );
    } else {
      addEventListener('online', () => this.follow(true));
      addEventListener('offline', () => this.follow(false));
    }
  }

  private follow(connected: boolean) {
    console.log(connected ? 'Online' : 'Offline');
    this.wasOffline ||= !connected;
    this.internetConnected.set(connected);
  }

  /**
   * Resolves when the dialog is on screen. `onClosed` runs however it was closed, unless the person has gone to
   * another page meanwhile: it is the next step of this one.
   */
  async displayGenericAlert(options: AlertOptions, onClosed?: () => unknown) {
    const { closed } = await this.show(options);
    if (onClosed) void closed.then(({ isStillOnPage }) => isStillOnPage && onClosed());
  }

  /**
   * The text of the button that was pressed. Undefined when the question was closed otherwise, and when the person
   * has gone to another page meanwhile.
   */
  async ask<const Text extends string = 'OK'>(options: Question<Text>) {
    const { closed } = await this.show(options);
    const { isStillOnPage, pressed } = await closed;
    return isStillOnPage ? (pressed as Text | undefined) : undefined;
  }

  /**
   * Says later whether a dialog that began after this call is still coming in. Until it stands, what lies below it
   * can be pressed.
   */
  createOpeningDialogCheck() {
    const { begun } = this;
    return () => this.opening().some((number) => number > begun);
  }

  private async show(given: AlertOptions) {
    const isStillOnPage = given.isForAnyPage ? () => true : this.pages.createSamePageCheck();
    const isQuestion = (given.buttons?.length ?? 0) > 1;
    const number = ++this.begun;
    this.opening.update((numbers) => [...numbers, number]);
    try {
      // Whoever has pressed nothing since typing doesn't wait for this.
      await whenTypingStops({ isWaitedFor: true });
      const options = withSubject(given);
      const modal = await this.create(options);
      const closed = modal.onDidDismiss<string | undefined>().then(({ data, role }) => ({
        // Where there is only "OK", the browser's Back says the same.
        pressed: role === BACK && !isQuestion ? (options.buttons?.[0]?.text ?? 'OK') : data,
        isStillOnPage: isStillOnPage(),
      }));
      await this.pages.present(modal, isStillOnPage, ignoredTriggers(given, isQuestion));
      return { closed };
    } finally {
      this.opening.update((numbers) => numbers.filter((each) => each !== number));
    }
  }

  /** The dialog is part of the first load: it must be there when the network no longer is. */
  private create(options: AlertOptions) {
    return this.modals.create({
      component: FeedbackAlertModal,
      componentProps: { options },
      cssClass: ['dialog', 'feedback-alert-modal', options.type === 'error' ? 'shake' : ''],
      enterAnimation: fadeDialog,
      // Escape must not close a password either.
      backdropDismiss: !options.secret,
      htmlAttributes: {
        role: 'alertdialog',
        'aria-label': [options.header?.replace(/\.$/, ''), options.message]
          .filter(Boolean)
          .join('. '),
      },
    });
  }

  displayErrorAlert(
    message: string,
    onClosed?: () => unknown,
    isForAnyPage = false,
    context?: ActionContext,
  ) {
    return this.displayGenericAlert({ type: 'error', message, isForAnyPage, context }, onClosed);
  }

  displaySuccessAlert(
    message: string,
    hasConfetti = true,
    onClosed?: () => unknown,
    context?: ActionContext,
  ) {
    return this.displayGenericAlert({ type: 'success', message, hasConfetti, context }, onClosed);
  }

  displayConfirmAlert(
    action = 'continue',
    onOk?: () => unknown,
    onCancel?: () => unknown,
    message = `Are you sure you want to ${action}?`,
  ) {
    const buttons = [
      { text: 'Ok', handler: onOk },
      { text: 'Cancel', handler: onCancel },
    ];
    return this.displayGenericAlert({ type: 'warning', message, buttons });
  }

  /** However many requests fail without a network, the person is told once. */
  async displayNoConnectionAlert() {
    if (this.isOfflineShown) return;
    this.isOfflineShown = true;
    await this.ask({
      type: 'no-internet',
      message: 'Please check your connection and try again.',
      isForAnyPage: true,
    }).finally(() => (this.isOfflineShown = false));
    // Whoever has a page goes on there, with all that was entered.
    const router = this.injector.get(Router);
    if (!router.navigated) await router.navigateByUrl('/no-internet');
  }

  /** Opens an entry's first page: the proof of who one is, where the entry asks for it. */
  async goToMenuEntryPage(entry: MenuEntry) {
    await this.injector.get(Router).navigateByUrl(ModuleCatalog.getFirstPage(entry));
  }
}

function ignoredTriggers(
  { secret, isForAnyPage }: AlertOptions,
  isQuestion: boolean,
): CloseTrigger[] {
  // Only the button closes a password, because the user may still have to read it out.
  if (secret) return ['backdrop-click', 'back', 'navigation'];
  // These messages appear at any time, so a click on the backdrop may have been meant for the page.
  if (isForAnyPage) return ['backdrop-click', 'navigation'];
  return isQuestion ? [] : ['navigation'];
}

function withSubject(options: AlertOptions): AlertOptions {
  const { context } = options;
  return context?.subject && !context.isStillOnPage()
    ? { ...options, header: context.subject }
    : options;
}
