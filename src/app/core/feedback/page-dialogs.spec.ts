/*
 * Checks with real Ionic overlays and the real router what becomes of open dialogs when the user
 * changes pages. A test starts on `/request/1`, opens dialogs through `DialogService` or
 * `UtilityService`, moves on with `go`, and then compares two things: the promised answer and the
 * overlays that remain in the document. The guard of the `slow` route waits for `arrive`, so that
 * a test can act between the start and the end of a navigation.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { eventually } from '../testing/eventually.fixture';
import { DialogService } from './dialog.service';
import { UtilityService } from './utility.service';

@Component({ template: 'A form' })
class Form {}

const buttons = [{ text: 'No' }, { text: 'Yes' }];

describe('dialogs of a page', () => {
  let dialogs: DialogService;
  let utility: UtilityService;
  let arrive: () => void;
  const go = (url: string) => TestBed.inject(Router).navigateByUrl(url);
  // A modal counts only once it has the class `show-modal`, but an action sheet counts as soon as
  // it's in the document. Tests that need a modal in its opening phase must therefore query
  // `ion-modal` themselves.
  const shown = () => document.querySelectorAll('ion-modal.show-modal, ion-action-sheet');

  beforeEach(async () => {
    // An overlay left over from an earlier test would be counted by `shown`.
    for (const overlay of document.querySelectorAll('ion-modal, ion-action-sheet'))
      overlay.remove();
    // The promise runs its callback at once, so `arrive` is set before a test can call it. Each
    // test needs a new promise, because a resolved one would let the guard pass immediately.
    const slow = new Promise<void>((resolve) => (arrive = resolve));
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular({ animated: false, useSetInputAPI: true }),
        provideRouter([
          { path: 'slow', component: Form, canActivate: [() => slow.then(() => true)] },
          { path: '**', component: Form },
        ]),
      ],
    });
    // `PageDialogs` reads the URL when it's created, at the latest together with `UtilityService`
    // below. Navigating first makes `/request/1` the page that later navigations are compared
    // with.
    await go('/request/1');
    dialogs = TestBed.inject(DialogService);
    utility = TestBed.inject(UtilityService);
  });

  // The question closes with its page because it has two buttons. The error has only one, so it
  // would stay open without `closesWithPage`.
  it.each([
    ['a dialog', () => dialogs.ask('Deny', () => Promise.resolve(Form))],
    ['an action sheet', () => dialogs.showActionSheet('Actions', [{ text: 'Deny' }])],
    ['a question', () => utility.ask({ type: 'warning', message: 'Sure?', buttons })],
    [
      'a message that only this page needs',
      () => utility.ask({ type: 'error', message: 'Sign in again.', closesWithPage: true }),
    ],
  ])('%s is canceled when another page opens, but not when the query changes', async (_, ask) => {
    // Not awaited here, because the answer arrives only when the dialog closes.
    const answer = ask();
    await eventually(() => expect(shown()).toHaveLength(1));
    await go('/request/1?tab=2#end');
    expect(shown()).toHaveLength(1);
    // Both URLs match the `**` route and show the same component. The changed path alone makes
    // this another page.
    await go('/request/2');
    expect(await answer).toBeUndefined();
    await eventually(() => expect(shown()).toHaveLength(0));
  });

  it('a dialog that opens during a page change closes when the next page appears', async () => {
    // The dialog isn't in the document yet when this navigation starts, so only the handling of
    // `NavigationEnd` can close it. That event can't come before `arrive` lets the guard finish.
    const arrived = go('/slow');
    const answer = dialogs.ask('Deny', () => Promise.resolve(Form));
    await eventually(() => expect(shown()).toHaveLength(1));
    arrive();
    await arrived;
    expect(await answer).toBeUndefined();
  });

  it('a dialog that is still opening closes when another page opens', async () => {
    const answer = dialogs.ask('Deny', () => Promise.resolve(Form));
    // Waits only for the element, not for `show-modal`, so that the navigation can overtake the
    // opening. `PageDialogs.present` covers such a case by checking the page again after the
    // dialog has opened.
    await eventually(() => expect(document.querySelector('ion-modal')).toBeTruthy());
    await go('/request/2');
    expect(await answer).toBeUndefined();
  });

  it('a dialog returns its result even if it closes during the opening animation', async () => {
    const modals = TestBed.inject(ModalController);
    // Keeps the real method, because a call of `modals.create` inside the mock would reach the
    // mock again.
    const create = modals.create.bind(modals);
    vi.spyOn(modals, 'create').mockImplementation(async (options) => {
      const modal = await create(options);
      const present = modal.present.bind(modal);
      // The dialog is already dismissed when `present` resolves. Code that starts to listen for
      // the dismissal only after `present` would miss the event, and the answer would never
      // arrive.
      modal.present = async () => {
        await present();
        await modal.dismiss('Never');
      };
      return modal;
    });
    expect(await dialogs.ask('Date', () => Promise.resolve(Form))).toBe('Never');
  });

  it("a dialog that loads late doesn't open on another page, and doesn't block that page's own dialogs", async () => {
    // `ask` must have called its loader before `load(Form)` runs below. Otherwise, this empty
    // function would be called, and `late` would stay pending.
    let load: (form: typeof Form) => void = () => undefined;
    const late = dialogs.ask('Deny', () => new Promise<typeof Form>((resolve) => (load = resolve)));
    await go('/request/2');
    const own = dialogs.open('Approve', () => Promise.resolve(Form));
    load(Form);
    expect(await late).toBeUndefined();
    expect(await own).toBeTruthy();
    // The one remaining dialog is `own`, because `late` was given up without being shown.
    await eventually(() => expect(shown()).toHaveLength(1));
  });

  it('a message stays open on another page, but its next step is skipped unless it applies to any page', async () => {
    const goOn = vi.fn();
    await utility.displaySuccessAlert('Done.', false, goOn);
    const pressed = utility.ask({ type: 'success', message: 'Done, too.' });
    const offer = utility.ask({
      type: 'notification',
      message: 'Open it?',
      buttons,
      isForAnyPage: true,
    });
    const secret = { label: 'New password:', shown: 'Blue-7', password: 'Blue-7' };
    // Two buttons would normally make this dialog close on navigation, but `secret` takes
    // precedence in `ignoredTriggers`. The password stays readable on the next page, while the
    // answer is still dropped.
    const unread = utility.ask({ type: 'success', message: 'Another one?', buttons, secret });
    await eventually(() => expect(shown()).toHaveLength(4));
    await go('/request/2');
    expect(document.querySelector('code')?.textContent).toBe('Blue-7');
    // The last button of `offer` is "Yes". Its press counts on the new page because `isForAnyPage`
    // replaces the page check with one that returns true.
    for (const dialog of document.querySelectorAll('ion-modal'))
      Array.from(dialog.querySelectorAll('ion-button')).at(-1)?.click();
    expect(await pressed).toBeUndefined();
    expect(await unread).toBeUndefined();
    expect(await offer).toBe('Yes');
    await eventually(() => expect(shown()).toHaveLength(0));
    expect(goOn).not.toHaveBeenCalled();
  });
});
