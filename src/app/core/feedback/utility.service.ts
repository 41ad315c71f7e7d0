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

/** Options of a dialog with buttons. If `buttons` is omitted, the only button is "OK". */
export interface Question<Text extends string> extends Omit<
  AlertOptions,
  'buttons' | 'buttonText'
> {
  buttons?: { text: Text; role?: 'cancel' }[];
}

/** Shows messages and questions in dialogs, and opens the pages of menu entries. */
@Service()
export class UtilityService {
  private readonly modals = inject(ModalController);
  /**
   * Provides the router when it's needed. The router can't be injected when this service is
   * created, because its guards need the session, and the session needs this service.
   */
  private readonly injector = inject(Injector);
  private readonly pages = inject(PageDialogs);
  private isOfflineShown = false;
  private lastNumber = 0;
  /** Numbers of the dialogs that are still opening. */
  private readonly opening = signal<readonly number[]>([]);

  readonly internetConnected = signal(navigator.onLine);
  /** Whether the device has been offline at any time since the application started. */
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
   * Shows a dialog, and resolves when it's visible. Calls `onClosed` when the dialog has been
   * closed in any way, unless the user has opened another page.
   */
  async displayGenericAlert(options: AlertOptions, onClosed?: () => unknown) {
    const { closed } = await this.show(options);
    if (onClosed) void closed.then(({ isStillOnPage }) => isStillOnPage && onClosed());
  }

  /**
   * Shows a dialog, and returns the label of the pressed button. Returns undefined if the dialog
   * was closed in another way, or if the user has opened another page.
   */
  async ask<const Text extends string = 'OK'>(options: Question<Text>) {
    const { closed } = await this.show(options);
    const { isStillOnPage, pressed } = await closed;
    return isStillOnPage ? (pressed as Text | undefined) : undefined;
  }

  /**
   * Returns a function that checks whether a dialog is still opening. Dialogs that began to open
   * before this call are ignored. Use it to disable buttons, because the user can press them until
   * the dialog covers them.
   */
  createOpeningDialogCheck() {
    const { lastNumber } = this;
    return () => this.opening().some((number) => number > lastNumber);
  }

  private async show(given: AlertOptions) {
    const isStillOnPage = given.isForAnyPage ? () => true : this.pages.createSamePageCheck();
    const isQuestion = (given.buttons?.length ?? 0) > 1;
    const number = ++this.lastNumber;
    this.opening.update((numbers) => [...numbers, number]);
    try {
      // If the user is typing, wait until they stop. If they have typed nothing since they last
      // pressed a button, the dialog opens at once.
      await whenTypingStops({ isWaitedFor: true });
      const options = withSubject(given);
      const modal = await this.create(options);
      const closed = modal.onDidDismiss<string | undefined>().then(({ data, role }) => ({
        // If there is only one button, the browser's Back counts as a press of that button.
        pressed: role === BACK && !isQuestion ? (options.buttons?.[0]?.text ?? 'OK') : data,
        isStillOnPage: isStillOnPage(),
      }));
      await this.pages.present(modal, isStillOnPage, ignoredTriggers(given, isQuestion));
      return { closed };
    } finally {
      this.opening.update((numbers) => numbers.filter((each) => each !== number));
    }
  }

  /**
   * Creates the dialog. Its code is part of the first load, because the dialog must also work
   * without a network.
   */
  private create(options: AlertOptions) {
    return this.modals.create({
      component: FeedbackAlertModal,
      componentProps: { options },
      cssClass: ['dialog', 'feedback-alert-modal', options.type === 'error' ? 'shake' : ''],
      enterAnimation: fadeDialog,
      // Ionic's own animation takes half a second, in which the next page can't open.
      leaveAnimation: (dialog: HTMLElement) => fadeDialog(dialog).direction('reverse'),
      // Ionic uses this option for Escape, too, which must not close a dialog with a password.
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

  /** Reports a missing network. Shows only one dialog, even if several requests fail. */
  async displayNoConnectionAlert() {
    if (this.isOfflineShown) return;
    this.isOfflineShown = true;
    await this.ask({
      type: 'no-internet',
      message: 'Please check your connection and try again.',
      isForAnyPage: true,
    }).finally(() => (this.isOfflineShown = false));
    // Open the page about the missing network only if no other page is open. Otherwise, the user
    // stays on the page and keeps their input.
    const router = this.injector.get(Router);
    if (!router.navigated) await router.navigateByUrl('/no-internet');
  }

  /**
   * Opens the first page of a menu entry. If the entry requires identity verification, that page
   * comes first.
   */
  async goToMenuEntryPage(entry: MenuEntry) {
    await this.injector.get(Router).navigateByUrl(ModuleCatalog.getFirstPage(entry));
  }
}

function ignoredTriggers(
  { secret, isForAnyPage, closesWithPage }: AlertOptions,
  isQuestion: boolean,
): CloseTrigger[] {
  // Only the button closes a dialog with a password, because the user may still have to read the
  // password out.
  if (secret) return ['backdrop-click', 'back', 'navigation'];
  // These messages appear at any time, so a click on the backdrop may have been meant for the page.
  if (isForAnyPage) return ['backdrop-click', 'navigation'];
  return isQuestion || closesWithPage ? [] : ['navigation'];
}

function withSubject(options: AlertOptions): AlertOptions {
  const { context } = options;
  return context?.subject && !context.isStillOnPage()
    ? { ...options, header: context.subject }
    : options;
}
