import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { LoadingService } from './loading.service';

it('the overlay covers a dialog that loads data, but not one that opened while the page was loading', () => {
  const loading = TestBed.inject(LoadingService);
  const firstStep = loading.showLoader();
  const dialog = document.createElement('ion-modal');
  dialog.style.cssText = 'position: fixed; z-index: 20001';
  document.body.append(dialog);

  const nextStep = loading.showLoader();
  loading.dismissLoader(firstStep);
  expect(loading.layer()).toBeLessThan(20001);
  loading.dismissLoader(nextStep);

  loading.showLoader();
  expect(loading.layer()).toBeGreaterThan(20001);
  dialog.remove();
});
