/*
 * Checks the dialogs of `UtilityService` by what they render and how they react to keys. `open`
 * shows a dialog and hands back its element, its buttons and their labels in displayed order.
 * `key` sends events to the document instead of a focused element. Only animations are switched
 * off; the modal itself is real, so the tests wait for it with `eventually`.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { showError } from './show-error';
import type { AlertOptions } from './alert-options';
import { UtilityService } from './utility.service';
import { eventually } from '../testing/eventually.fixture';

describe('feedback dialog', () => {
  let utility: UtilityService;

  beforeEach(() => {
    // The tests count modals or expect none to be left, so leftovers of an earlier test would
    // distort them.
    for (const modal of document.querySelectorAll('ion-modal')) modal.remove();
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular({ animated: false, useSetInputAPI: true }),
        provideRouter([]),
      ],
    });
    utility = TestBed.inject(UtilityService);
  });

  async function open(options: AlertOptions) {
    await utility.displayGenericAlert(options);
    await eventually(() => expect(document.querySelector('ion-modal.show-modal')).toBeTruthy());
    // A test can call `open` several times without closing anything, so the last element is the
    // newest dialog.
    const dialog = Array.from(document.querySelectorAll('app-page-feedback-alert-modal')).at(-1)!;
    const buttons = Array.from(dialog.querySelectorAll('ion-button'));
    return { dialog, buttons, texts: buttons.map((button) => button.textContent?.trim()) };
  }

  // `key` is "Enter" in both cases. Only `code` distinguishes the main key from the one on the
  // numeric keypad.
  function key(type: 'keydown' | 'keyup', code = 'Enter') {
    document.dispatchEvent(new KeyboardEvent(type, { key: 'Enter', code }));
  }

  it('shows the default heading only if `header` is passed as undefined', async () => {
    const message = 'Three requests wait.';
    const headingOf = async (options: Partial<AlertOptions>) =>
      (await open({ type: 'notification', message, ...options })).dialog.querySelector(
        'h2:not(.visually-hidden)',
      )?.textContent;
    // The spread in `headingOf` keeps `header: undefined` as a property of its own, which is how
    // it differs from a missing `header`. Copying the options in a way that drops undefined values
    // would lose the default heading.
    expect(await headingOf({})).toBeUndefined();
    expect(await headingOf({ header: '' })).toBeUndefined();
    expect(await headingOf({ header: undefined })).toBe('New request');
    expect(await headingOf({ header: 'Nora' })).toBe('Nora');
  });

  it('shows buttons with a role first, and keeps the order of the others', async () => {
    const buttons = [{ text: 'Yes' }, { text: 'Later' }, { text: 'No', role: 'cancel' as const }];
    const { texts } = await open({ type: 'warning', message: '', buttons });
    expect(texts).toEqual(['No', 'Yes', 'Later']);
  });

  it.each([
    ['a loss of the network', () => void utility.displayNoConnectionAlert().catch(() => undefined)],
    ['a failure', () => showError(utility, new Error())],
  ])('reports %s even if the dialog has failed to open before', async (_, tell) => {
    const create = vi.spyOn(TestBed.inject(ModalController), 'create');
    // Only the first call fails. Later calls reach the real `create`.
    create.mockRejectedValueOnce(new Error('It does not open.'));
    // The report is repeated along with the check, because the first attempt is the one that
    // fails. If `isOfflineShown` or the entry in `displayedMessages` weren't reset after the
    // failure, every repetition would be ignored. While the dialog is open, they prevent a second
    // one.
    await eventually(() => {
      tell();
      expect(document.querySelectorAll('ion-modal.show-modal')).toHaveLength(1);
    });
  });

  it('closes with Enter if there is one button, and if the key was pressed in the dialog', async () => {
    const handler = vi.fn();
    // This press begins before the dialog exists, as when Enter has triggered the action that
    // opens it. Its release below must not close the message unread.
    key('keydown');
    await open({ type: 'error', message: 'No.', buttons: [{ text: 'OK', handler }] });
    key('keyup');
    // Even a complete press is expected to have no effect if it comes from the numeric keypad.
    key('keydown', 'NumpadEnter');
    key('keyup', 'NumpadEnter');
    expect(handler).not.toHaveBeenCalled();

    // Both halves of this press happen while the dialog is open, so it counts as a press of the
    // only button.
    key('keydown');
    key('keyup');
    await eventually(() => expect(handler).toHaveBeenCalledOnce());
    await eventually(() => expect(document.querySelector('ion-modal')).toBeNull());
  });
});
