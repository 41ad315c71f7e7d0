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
    // Some browsers remember code that they failed to fetch, and wouldn't try again when the user
    // needs it.
    if (!navigator.onLine) {
      await new Promise((resolve) => addEventListener('online', resolve, { once: true }));
    }
    // If the load fails, the user sees a message only when they open the dialog.
    await queue.shift()!().catch(() => undefined);
  }
  isRunning = false;
}

/**
 * Creates the `loadComponent` of a route for modules that bundle all their pages in one file. The
 * function is defined here because this file is part of the first load, so that no route table has
 * to wait for another file.
 */
export function lazyPages<Pages>(load: () => Promise<Pages>) {
  return (choose: (pages: Pages) => Type<unknown>) => ({
    loadComponent: () => load().then(choose),
  });
}
