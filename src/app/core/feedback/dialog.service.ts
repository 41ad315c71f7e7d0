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
import { showNotLoaded } from './show-error';
import { UtilityService } from './utility.service';

interface Look extends Pick<
  ModalOptions,
  'animated' | 'backdropDismiss' | 'cssClass' | 'enterAnimation'
> {
  /** Triggers that don't close the dialog. Use "backdrop-click" if users would lose what they have entered. */
  staysOpenOn?: readonly CloseTrigger[];
}

type Opened = [name: string, load: () => Promise<Type<unknown>>, inputs?: object, look?: Look];

/**
 * Opens what asks or shows something on top of the page, and ends with it. One at a time: a double tap opens one,
 * not two.
 */
@Service()
export class DialogService {
  private readonly modals = inject(ModalController);
  private readonly pages = inject(PageDialogs);
  private readonly patterns = inject(PatternsService);
  private readonly sheets = inject(ActionSheetController);
  private readonly utility = inject(UtilityService);
  /** While one is just opening: whether the page that it is for is still there. */
  private isAwaited?: () => boolean;
  /** The button that was pressed last. Some browsers don't give it the focus. */
  private pressed?: Element | null;

  constructor() {
    fromEvent(document, 'click', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(
        ({ target }) =>
          (this.pressed = (target as Element).closest('button, ion-button, ion-item-option')),
      );
  }

  /** Undefined when another one is just opening, when there is no network to load it from, or when its page was left. */
  async open(...dialog: Opened) {
    const shown = await this.show(...dialog);
    // If its page was left, it is closed already: whoever began to wait for that now would wait forever.
    return shown?.isStillOnPage() ? shown.modal : undefined;
  }

  private show(...[name, load, inputs, { staysOpenOn, ...look } = {}]: Opened) {
    return this.openExclusively(async (isStillOnPage) => {
      const component = await Promise.all([load(), this.patterns.load()]).then(
        ([loaded]) => loaded,
        (error: unknown) => showNotLoaded(this.utility, error),
      );
      if (!component || !isStillOnPage()) return undefined;
      const modal = await this.modals.create({
        ...look,
        component,
        componentProps: { ...inputs },
        htmlAttributes: { 'aria-label': name },
      });
      // Asked before it shows, since somebody quick may answer while it still fades in.
      const [closing, closed] = [modal.onWillDismiss<unknown>(), modal.onDidDismiss<unknown>()];
      await this.pages.present(modal, isStillOnPage, staysOpenOn);
      return { modal, closing, closed, isStillOnPage };
    });
  }

  /** What the dialog was closed with; undefined when the person thought better of it. */
  async ask<Answer>(...dialog: Opened) {
    const shown = await this.show(...dialog);
    return (await shown?.closed)?.data as Answer | undefined;
  }

  /** The same, as soon as the dialog begins to close: for a choice that a field shows. */
  async askUntilWillDismiss<Answer>(...dialog: Opened) {
    const shown = await this.show(...dialog);
    return (await shown?.closing)?.data as Answer | undefined;
  }

  /** One of a few things, in a sheet: at the button that was pressed, on a phone at the bottom. `present` is the one in force. */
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
      // Asked before the sheet shows, since somebody quick may choose while it still comes in.
      const closing = created.onWillDismiss<Option | undefined>();
      await this.pages.present(created, isStillOnPage);
      return { closing };
    });
    const chosen = (await sheet?.closing)?.data;
    // A dialog that opens next will give the focus back to where it is now, which must not be within this sheet.
    if (sheet && opener instanceof HTMLElement) focus(opener);
    return chosen;
  }

  private async openExclusively<Opened>(open: (isStillOnPage: () => boolean) => Promise<Opened>) {
    if (this.isAwaited?.()) return undefined;
    const isStillOnPage = (this.isAwaited = this.pages.createSamePageCheck());
    try {
      return await open(isStillOnPage);
    } finally {
      if (this.isAwaited === isStillOnPage) this.isAwaited = undefined;
    }
  }
}
