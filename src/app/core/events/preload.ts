import type { Type } from '@angular/core';
import { firstInteraction } from './first-interaction';
import { whenIdle } from './when-idle';

type Load = () => Promise<unknown>;

const queue: Load[] = [];
let isRunning = false;

/**
 * Fetches code that the user is likely to need next, one file at a time and only while the browser
 * is idle. A page lists its dialogs in its constructor: `preload(loadFilter, loadView)`. The files
 * of the latest call are fetched first.
 */
export function preload(...loads: Load[]) {
  queue.unshift(...loads);
  if (!isRunning) void loadQueue();
}

async function loadQueue() {
  isRunning = true;
  await firstInteraction();
  while (queue.length) {
    await new Promise<void>((resolve) => whenIdle(resolve, 100));
    // Wait for the network. If a file can't be fetched, some browsers remember this, and don't try
    // again when the user needs the file.
    if (!navigator.onLine) {
      await new Promise((resolve) => addEventListener('online', resolve, { once: true }));
    }
    // Ignore errors here. The user sees a message only if the code is still missing when they open
    // the dialog.
    await queue.shift()!().catch(() => undefined);
  }
  isRunning = false;
}

/**
 * Creates the `loadComponent` of a route, for modules that bundle all their pages in one file. This
 * function is defined here because this file is part of the first load. Route tables then don't
 * have to wait for another file.
 */
export function lazyPages<Pages>(load: () => Promise<Pages>) {
  return (choose: (pages: Pages) => Type<unknown>) => ({
    loadComponent: () => load().then(choose),
  });
}
