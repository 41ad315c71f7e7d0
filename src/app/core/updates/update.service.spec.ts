/*
 * Runs the update prompt against a fake source and reads the resulting toast from the document.
 * Each test calls `foundBuild` to report a new version, presses a toast button by its label, and
 * then checks `activate`.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { UpdateSource } from './update-source';
import { UpdateService } from './update.service';
import { eventually } from '../testing/eventually.fixture';

/**
 * Set when the service registers its listener, so tests can call it only after `beforeEach` has
 * run.
 */
let foundBuild: () => void;
const activate = vi.fn(() => Promise.resolve());

beforeEach(() => {
  localStorage.clear();
  activate.mockClear();
  const source: UpdateSource = {
    onReady: (listener) => (foundBuild = listener),
    check: () => Promise.reject(new Error('No network')),
    activate,
  };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular({ animated: false }),
      { provide: UpdateSource, useValue: source },
    ],
  });
  TestBed.inject(UpdateService).checkForUpdates();
});

async function answer(text: string) {
  const button = await eventually(() => {
    const parts = document.querySelector('ion-toast')?.shadowRoot;
    const buttons = Array.from(parts?.querySelectorAll('button') ?? []);
    // For a few frames after the button is added, it's invisible and doesn't react to clicks.
    const isShown = (one: Element) => one.textContent?.trim() === text && one.checkVisibility();
    return buttons.find(isShown) ?? expect.fail();
  });
  button.click();
  // Wait for the removal, so that a later check for a toast can't find this one.
  await eventually(() => expect(document.querySelector('ion-toast')).toBeNull());
}

it('starts a new version when the user selects "Update"', async () => {
  foundBuild();
  // The second report arrives while `isAsking` is true, so it opens no second toast.
  foundBuild();
  await answer('Update');
  expect(activate).toHaveBeenCalledOnce();
});

it("doesn't ask again after the message was dismissed", async () => {
  foundBuild();
  await answer('Dismiss');
  foundBuild();
  // A missing toast gives nothing to wait for, so allow 100 ms for one to appear.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(document.querySelector('ion-toast')).toBeNull();
  expect(activate).not.toHaveBeenCalled();
});
