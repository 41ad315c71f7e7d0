import { computed, linkedSignal, signal } from '@angular/core';
import { onScreenChange } from '../core/events/on-screen';
import type { LifecycleFlow } from './lifecycle-flow';

/**
 * For pages that begin anew each time they are entered, also for the same person: the target, as another
 * object on each visit. Call it while the page is being constructed.
 */
export function visitOf(flow: LifecycleFlow) {
  const returns = signal(0);
  let wasLeft = false;
  onScreenChange((isOnScreen) => {
    if (isOnScreen && wasLeft) returns.update((count) => count + 1);
    wasLeft = !isOnScreen;
  });
  const target = computed(() => {
    returns();
    return { ...flow.target() };
  });
  return {
    target,
    /** A signal for something that is typed or ticked. */
    fresh: <Value>(make: () => Value) => linkedSignal({ source: target, computation: make }),
  };
}
