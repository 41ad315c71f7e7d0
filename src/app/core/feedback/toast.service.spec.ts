/*
 * Checks `ToastService` with real toasts in a browser, where heights and positions can be
 * measured. Positions are read from `.toast-wrapper` in the shadow root, the same element whose
 * height the service uses for stacking. They are polled, because the service also rearranges
 * toasts after dismissals and in later animation frames. Each test clears away its toasts in
 * `onTestFinished`, since they have no duration and would otherwise stay.
 */
import { TestBed } from '@angular/core/testing';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, onTestFinished } from 'vitest';
import { userEvent } from 'vitest/browser';
import { EventService } from '../events/event.service';
import { eventually } from '../testing/eventually.fixture';
import { ToastService } from './toast.service';

it('many toasts cover at most half of the screen, and hidden ones reappear later', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular({ animated: false })] });
  const service = TestBed.inject(ToastService);
  const toasts: HTMLIonToastElement[] = [];
  onTestFinished(async () => void (await Promise.all(toasts.map((toast) => toast.dismiss()))));
  // Presented one after another, so that the order in the service's set is the order of this
  // array.
  for (let count = 0; count < 20; count++) toasts.push(await service.present(`News ${count}`, []));

  const seen = () => toasts.filter((toast) => toast.checkVisibility({ visibilityProperty: true }));
  const topOf = (toast: Element) =>
    toast.shadowRoot!.querySelector('.toast-wrapper')!.getBoundingClientRect().top;
  // The newest toast is shown even if it alone exceeds the limit.
  expect(seen()).toContain(toasts.at(-1));
  // The service limits the sum of heights and gaps, not the top edge itself, hence the tolerance.
  // For example, toasts of 50px need 58px each, so six of them (348px) fit into half of an 800px
  // window, and the earliest 14 are hidden.
  await expect.poll(() => Math.min(...seen().map(topOf))).toBeGreaterThan(innerHeight / 2 - 20);

  // Leaves only the earliest toast, which was hidden. Each dismissal rearranges the rest, so it
  // becomes visible once there is room.
  await Promise.all(toasts.slice(1).map((toast) => toast.dismiss()));
  await expect.poll(seen).toEqual([toasts[0]]);
});

it('a toast moves up if buttons appear below it', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular({ animated: false })] });
  const page = document.createElement('div');
  page.style.cssText = 'position: fixed; inset: 0; display: flex; flex-direction: column';
  page.innerHTML = '<ion-content style="flex: 1"></ion-content><ion-footer></ion-footer>';
  // The content must be in the document before the toast is presented, because the service starts
  // to observe it while arranging toasts.
  document.body.append(page);
  const toast = await TestBed.inject(ToastService).present('Carried out', []);
  onTestFinished(async () => void (page.remove(), await toast.dismiss()));
  const news = toast.shadowRoot!.querySelector('.toast-wrapper')!;
  const footer = page.querySelector('ion-footer')!;
  // The empty footer takes no room at first. Its new height shrinks the `ion-content` above it,
  // and this change of size makes the service move the toast.
  footer.style.height = '80px';
  await expect
    .poll(() => footer.getBoundingClientRect().top - news.getBoundingClientRect().bottom)
    .toBeGreaterThanOrEqual(0);
});

it('a toast that is still being created during a logout closes', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular({ animated: false })] });
  // Not awaited, so that the logout comes while the toast is being created. `present` takes its
  // logout signal before its first wait, and can therefore notice the logout afterwards.
  const news = TestBed.inject(ToastService).present('Report successfully generated', []);
  TestBed.inject(EventService).loggedOut();
  const toast = await news;
  onTestFinished(() => toast.remove());
  await eventually(() => expect(toast.isConnected).toBe(false));
});

it('Escape closes the dialog below a toast, but not the toast', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular({ animated: false })] });
  // The sheet must be open before the toast is created, because the service inserts a new toast
  // before an open dialog. The sheet thus stays last in the document, where Escape takes effect.
  const dialog = await TestBed.inject(ActionSheetController).create({ buttons: ['Reassign'] });
  await dialog.present();
  const toast = await TestBed.inject(ToastService).present('Update available!', []);
  onTestFinished(async () => void (await toast.dismiss()));
  await userEvent.keyboard('{Escape}');
  await eventually(() => expect(dialog.isConnected).toBe(false));
  expect(toast.checkVisibility()).toBe(true);
});
