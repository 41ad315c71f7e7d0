import type { Type } from '@angular/core';
import { firstInteraction } from './first-interaction';
import { whenIdle } from './when-idle';

type Load = () => Promise<unknown>;

const waiting: Load[] = [];
let isRunning = false;

/**
 * Fetches what the person is likely to open next, one thing at a time and only while nothing else is to do.
 * A page names its dialogs in its constructor: `preload(loadFilter, loadView)`. Whoever asked last comes first.
 */
export function preload(...loads: Load[]) {
  waiting.unshift(...loads);
  if (!isRunning) void run();
}

async function run() {
  isRunning = true;
  await firstInteraction();
  while (waiting.length) {
    await new Promise<void>((resolve) => whenIdle(resolve, 100));
    // A browser remembers code that it failed to fetch, and would not try again at the tap.
    if (!navigator.onLine) {
      await new Promise((resolve) => addEventListener('online', resolve, { once: true }));
    }
    // A failure is told when the person asks for the thing itself.
    await waiting.shift()!().catch(() => undefined);
  }
  isRunning = false;
}

/**
 * For the rows of a route table: a page from its module's one file of them, fetched when somebody goes there. It stands
 * here because this is in the first load: no table waits for a further file.
 */
export function lazyPages<Pages>(load: () => Promise<Pages>) {
  return (choose: (pages: Pages) => Type<unknown>) => ({
    loadComponent: () => load().then(choose),
  });
}
