import { inject, Service, type Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ModalOptions } from '@ionic/angular';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { fromEvent } from 'rxjs';
import { focus } from '../ui/focus';
import { PatternsService } from '../ui/patterns.service';
import { PageDialogs, type CloseTrigger } from './page-dialogs';
import { atButton } from './sheet-place';
import { showCodeLoadError } from './show-error';
import { UtilityService } from './utility.service';

interface DialogOptions extends Pick<
  ModalOptions,
  'animated' | 'backdropDismiss' | 'cssClass' | 'enterAnimation'
> {
  /**
   * Triggers that don't close the dialog. Use "backdrop-click" for dialogs with input fields, so
   * that a click next to the dialog doesn't discard the input.
   */
  staysOpenOn?: readonly CloseTrigger[];
}

type DialogArguments = [
  name: string,
  load: () => Promise<Type<unknown>>,
  inputs?: object,
  options?: DialogOptions,
];

/**
 * Opens dialogs and action sheets, which close when the user leaves the page. Opens only one at a
 * time, so that a double tap doesn't open two.
 */
@Service()
export class DialogService {
  private readonly modals = inject(ModalController);
  private readonly pages = inject(PageDialogs);
  private readonly patterns = inject(PatternsService);
  private readonly sheets = inject(ActionSheetController);
  private readonly utility = inject(UtilityService);
  /** Set while a dialog is opening. Returns whether the user is still on the dialog's page. */
  private isOpeningOnPage?: () => boolean;
  /**
   * The last pressed button, next to which action sheets open. `document.activeElement` isn't
   * reliable, because some browsers don't focus pressed buttons.
   */
  private pressed?: Element | null;

  constructor() {
    fromEvent(document, 'click', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(
        ({ target }) =>
          (this.pressed = (target as Element).closest('button, ion-button, ion-item-option')),
      );
  }

  /**
   * Opens a dialog. Returns undefined if another dialog is opening, if the code can't be loaded, or
   * if the user has left the page.
   */
  async open(...dialog: DialogArguments) {
    const shown = await this.show(...dialog);
    // If the user has left the page, the dialog is already closed. Don't return it, because callers
    // would wait forever for it to close.
    return shown?.isStillOnPage() ? shown.modal : undefined;
  }

  private show(...[name, load, inputs, { staysOpenOn, ...options } = {}]: DialogArguments) {
    return this.openExclusively(async (isStillOnPage) => {
      const component = await Promise.all([load(), this.patterns.load()]).then(
        ([loaded]) => loaded,
        (error: unknown) => showCodeLoadError(this.utility, error),
      );
      if (!component || !isStillOnPage()) return undefined;
      const modal = await this.modals.create({
        ...options,
        component,
        componentProps: { ...inputs },
        htmlAttributes: { 'aria-label': name },
      });
      // Subscribe before the dialog is visible, because a quick user may close it during the
      // animation.
      const [closing, closed] = [modal.onWillDismiss<unknown>(), modal.onDidDismiss<unknown>()];
      await this.pages.present(modal, isStillOnPage, staysOpenOn);
      return { modal, closing, closed, isStillOnPage };
    });
  }

  /** Opens a dialog and returns its result. Returns undefined if the user cancels. */
  async ask<Answer>(...dialog: DialogArguments) {
    const shown = await this.show(...dialog);
    return (await shown?.closed)?.data as Answer | undefined;
  }

  /**
   * Like `ask`, but returns the result as soon as the dialog begins to close. Use this if a field
   * shows the selected value, so that the field changes at once.
   */
  async askUntilWillDismiss<Answer>(...dialog: DialogArguments) {
    const shown = await this.show(...dialog);
    return (await shown?.closing)?.data as Answer | undefined;
  }

  /**
   * Lets the user select one of a few options. The sheet opens next to the pressed button, or at
   * the bottom on phones. `present` is the option that is currently selected.
   */
  async showActionSheet<Option extends { text: string; isDestructive?: boolean }>(
    title: string,
    options: readonly Option[],
    present?: Option,
    hasCancel = true,
  ) {
    const opener = document.activeElement;
    const sheet = await this.openExclusively(async (isStillOnPage) => {
      const place = atButton(this.pressed);
      const created = await this.sheets.create({
        ...place?.options,
        header: title,
        buttons: [
          ...options.map((option) => ({
            text: option.text,
            data: option,
            ...(option.isDestructive && { role: 'destructive' }),
            ...(option === present && {
              role: 'selected',
              htmlAttributes: { 'aria-current': 'true' },
            }),
          })),
          ...(hasCancel ? [{ text: 'Cancel', role: 'cancel' }] : []),
        ],
      });
      for (const [name, value] of Object.entries(place?.style ?? {}))
        created.style.setProperty(name, value);
      // Subscribe before the sheet is visible, because a quick user may select an option during the
      // animation.
      const closing = created.onWillDismiss<Option | undefined>();
      await this.pages.present(created, isStillOnPage);
      return { closing };
    });
    const selected = (await sheet?.closing)?.data;
    // Return the focus to the button that opened the sheet. If another dialog opens next, it
    // remembers the focused element, and later returns the focus there. This element must not be
    // part of the closed sheet.
    if (sheet && opener instanceof HTMLElement) focus(opener);
    return selected;
  }

  private async openExclusively<Opened>(open: (isStillOnPage: () => boolean) => Promise<Opened>) {
    if (this.isOpeningOnPage?.()) return undefined;
    const isStillOnPage = (this.isOpeningOnPage = this.pages.createSamePageCheck());
    try {
      return await open(isStillOnPage);
    } finally {
      if (this.isOpeningOnPage === isStillOnPage) this.isOpeningOnPage = undefined;
    }
  }
}
