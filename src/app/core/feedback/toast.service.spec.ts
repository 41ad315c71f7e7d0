import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, onTestFinished } from 'vitest';
import { ToastService } from './toast.service';

it('a flood of toasts leaves half the screen free, and the earliest comes back after it', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular({ animated: false })] });
  const service = TestBed.inject(ToastService);
  const toasts: HTMLIonToastElement[] = [];
  onTestFinished(async () => void (await Promise.all(toasts.map((toast) => toast.dismiss()))));
  for (let count = 0; count < 20; count++) toasts.push(await service.present(`News ${count}`, []));

  const seen = () => toasts.filter((toast) => toast.checkVisibility({ visibilityProperty: true }));
  const topOf = (toast: Element) =>
    toast.shadowRoot!.querySelector('.toast-wrapper')!.getBoundingClientRect().top;
  expect(seen()).toContain(toasts.at(-1));
  await expect.poll(() => Math.min(...seen().map(topOf))).toBeGreaterThan(innerHeight / 2 - 20);

  await Promise.all(toasts.slice(1).map((toast) => toast.dismiss()));
  await expect.poll(seen).toEqual([toasts[0]]);
});
