import { inject, Injector, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { PhoneShell } from '../device/phone-shell';
import { onLogout } from '../events/on-logout';
import { ModuleCatalog } from '../vocabulary/modules';
import type { MenuEntry } from '../vocabulary/menu-items';
import { fadeDialog } from './dialog-fade';
import { FeedbackAlertModal } from './feedback-alert.modal';

export interface AlertButton {
  text: string;
  role?: 'cancel';
  handler?: () => unknown;
}

export interface AlertOptions {
  type: 'success' | 'warning' | 'error' | 'notification' | 'no-internet';
  /** Left out, there is no heading. Given but undefined, the type has its own. */
  header?: string | undefined;
  message: string;
  buttons?: AlertButton[];
  /** True for a success unless given. */
  hasConfetti?: boolean;
  /** The one button's text when there are no `buttons`: "OK" unless given. */
  buttonText?: string;
}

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
  private isOfflineShown = false;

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
    // They show or offer what belongs to the person who leaves.
    onLogout(() => close('ion-modal, ion-popover, ion-action-sheet, ion-toast'));
    // The browser's Back takes away the page that they would act on. What only tells something is still to be read.
    addEventListener('popstate', () =>
      close('ion-modal:not(.tells), ion-popover, ion-action-sheet'),
    );
  }

  private follow(connected: boolean) {
    console.log(connected ? 'Online' : 'Offline');
    this.wasOffline ||= !connected;
    this.internetConnected.set(connected);
  }

  /** Resolves when the dialog is on screen. `onClosed` runs however it was closed. */
  async displayGenericAlert(options: AlertOptions, onClosed?: () => unknown) {
    const modal = await this.create(options);
    if (onClosed) void modal.onDidDismiss().then(onClosed);
    await modal.present();
  }

  /** The text of the button that was pressed. Undefined when the question was closed otherwise. */
  async ask<const Text extends string = 'OK'>(options: Question<Text>) {
    const modal = await this.create(options);
    const closed = modal.onDidDismiss<Text | undefined>();
    await modal.present();
    return (await closed).data;
  }

  /** The dialog is part of the first load: it must be there when the network no longer is. */
  private create(options: AlertOptions) {
    return this.modals.create({
      component: FeedbackAlertModal,
      componentProps: { options },
      cssClass: [
        'dialog',
        'feedback-alert-modal',
        options.type === 'error' ? 'shake' : '',
        (options.buttons?.length ?? 0) < 2 ? 'tells' : '',
      ],
      enterAnimation: fadeDialog,
      htmlAttributes: {
        role: 'alertdialog',
        'aria-label': [options.header, options.message].filter(Boolean).join('. '),
      },
    });
  }

  displayErrorAlert(message: string, onClosed?: () => unknown) {
    return this.displayGenericAlert({ type: 'error', message }, onClosed);
  }

  displaySuccessAlert(message: string, hasConfetti = true, onClosed?: () => unknown) {
    return this.displayGenericAlert({ type: 'success', message, hasConfetti }, onClosed);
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
    const answer = await this.ask({
      type: 'no-internet',
      message: 'Please check your connection and try again.',
    }).finally(() => (this.isOfflineShown = false));
    if (answer) await this.injector.get(Router).navigateByUrl('/no-internet');
  }

  /** Opens an entry's first page: the proof of who one is, where the entry asks for it. */
  async goToMenuEntryPage(entry: MenuEntry) {
    await this.injector.get(Router).navigateByUrl(ModuleCatalog.getFirstPage(entry));
  }
}

function close(dialogs: string) {
  for (const dialog of document.querySelectorAll<HTMLIonModalElement>(dialogs))
    void dialog.dismiss();
}
