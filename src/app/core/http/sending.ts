import { inject, signal } from '@angular/core';
import { defer, firstValueFrom, Subject, takeUntil, tap, type ObservableInput } from 'rxjs';
import { tellFailure } from '../feedback/tell-failure';
import { UtilityService } from '../feedback/utility.service';

export type Sending = ReturnType<typeof sending>;

/** What a page's buttons send: one thing at a time. Call it while being constructed. */
export function sending() {
  const utility = inject(UtilityService);
  const isBusy = signal(false);
  const stopped = new Subject<void>();

  return {
    isBusy: isBusy.asReadonly(),

    /**
     * Does the work, a call or an async function, and gives its result. Undefined when it failed, or when other
     * work is still under way, so that this is dropped. A failure is told in a dialog, unless `onFailure` does that.
     */
    async run<Result>(
      work: () => ObservableInput<Result>,
      onFailure: (error: unknown) => unknown = (error) => tellFailure(utility, error),
    ) {
      if (isBusy()) return undefined;
      isBusy.set(true);
      let isStopped = false;
      const stop = stopped.pipe(tap(() => (isStopped = true)));
      try {
        return await firstValueFrom(defer(work).pipe(takeUntil(stop)));
      } catch (error) {
        if (!isStopped) onFailure(error);
        return undefined;
      } finally {
        isBusy.set(false);
      }
    },

    /** Gives up the work under way, for a page that is left: its `run` gives undefined, and nothing is told. */
    stop: () => stopped.next(),
  };
}
