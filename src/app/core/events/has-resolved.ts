import { signal } from '@angular/core';

/** For templates: whether a moment such as `firstInteraction` has come. */
export function hasResolved(moment: () => Promise<void>) {
  const hasCome = signal(false);
  void moment().then(() => hasCome.set(true));
  return hasCome.asReadonly();
}
