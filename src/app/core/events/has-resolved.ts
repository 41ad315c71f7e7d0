import { signal } from '@angular/core';

/**
 * Returns a signal that becomes true when a promise such as `firstInteraction` has resolved. For
 * use in templates.
 */
export function hasResolved(moment: () => Promise<void>) {
  const hasCome = signal(false);
  void moment().then(() => hasCome.set(true));
  return hasCome.asReadonly();
}
