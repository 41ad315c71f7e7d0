import { signal } from '@angular/core';

/**
 * Returns a signal that becomes true when a promise such as `firstInteraction` has resolved. For
 * use in templates.
 */
export function hasResolved(promise: () => Promise<void>) {
  const isResolved = signal(false);
  void promise().then(() => isResolved.set(true));
  return isResolved.asReadonly();
}
