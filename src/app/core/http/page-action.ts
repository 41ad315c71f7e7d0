import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, type NavigationBehaviorOptions } from '@angular/router';
import { defer, filter, firstValueFrom, Subject, takeUntil, tap, type ObservableInput } from 'rxjs';
import { createActionContext, type ActionContext } from '../events/action-context';
import { showError } from '../feedback/show-error';
import { UtilityService, type Question } from '../feedback/utility.service';
import { plainText } from '../formats/plain-text';
import { Refusal } from './refusal';

export type PageAction = ReturnType<typeof pageAction>;

/**
 * What a page's buttons send: one thing at a time. `subject` says whom or what it is about: whoever has left the page
 * reads it over the outcome. Call it while being constructed.
 */
export function pageAction(subject?: () => string | undefined) {
  const router = inject(Router);
  const utility = inject(UtilityService);
  const isWorking = signal(false);
  /**
   * Once the work is done: says whether a message that began after it is still coming in. One that began before is
   * about something else, and must not hold up the next step.
   */
  const done = signal<{ isMessageOpening: () => boolean } | undefined>(undefined);
  const hasFollowUp = computed(() => !!router.currentNavigation() || !!done()?.isMessageOpening());
  const isBusy = computed(() => isWorking() || (!!done() && hasFollowUp()));
  const cancelled = new Subject<void>();
  let latestContext: ActionContext | undefined;
  const isStillOnPage = () => !latestContext || latestContext.isStillOnPage();
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      takeUntilDestroyed(),
    )
    .subscribe(() => done.set(undefined));

  return {
    /** Also after the work was done, while the page or message that follows is on its way: it must not be sent again. */
    isBusy,

    /**
     * Does the task, a call or an async function, and gives its result. Undefined when it failed, or when another one
     * is still under way, so that this is dropped. A failure is told in a dialog, unless `onFailure` does that. A
     * refusal is one too: `throwIfRefused` throws it.
     */
    async run<Result>(
      task: (context: ActionContext) => ObservableInput<Result>,
      onFailure: (error: unknown, context: ActionContext) => unknown = (error, work) =>
        showError(utility, error, '', work),
    ) {
      if (isBusy()) return undefined;
      isWorking.set(true);
      done.set(undefined);
      const present = (latestContext = createActionContext(router, subject?.()));
      let isStopped = false;
      const stop = cancelled.pipe(tap(() => (isStopped = true)));
      try {
        return await firstValueFrom(defer(() => task(present)).pipe(takeUntil(stop))).finally(() =>
          done.set({ isMessageOpening: utility.createOpeningDialogCheck() }),
        );
      } catch (error) {
        if (!isStopped) onFailure(error, present);
        return undefined;
      } finally {
        isWorking.set(false);
      }
    },

    /** Says that the last work is done, or with another `type` how else it ended, and waits until that was read. */
    showOutcome: (message: string, options: Partial<Question<string>> = {}) =>
      utility.ask({ type: 'success', message, ...options, context: latestContext }),

    /** Whether the person has stayed on the page since the last work began. */
    isStillOnPage,

    /** Says on the page, as markup, why the last work came to nothing. Whoever has gone elsewhere reads it in a dialog. */
    showRefusal(
      onPage: (text: string, details: string[]) => unknown,
      text: string,
      { details = [], error = new Refusal(text) }: { details?: string[]; error?: unknown } = {},
    ) {
      if (isStillOnPage()) onPage(text, details);
      else showError(utility, error, plainText([text, ...details].join('\n')), latestContext);
    },

    /** Opens the page that follows the last work. Whoever has gone elsewhere meanwhile stays there. */
    async navigateIfStillOnPage(address: string, extras?: NavigationBehaviorOptions) {
      if (isStillOnPage()) await router.navigateByUrl(address, extras);
    },

    /** Gives up the work under way, for a page that is left: its `run` gives undefined, and nothing is told. */
    cancel: () => cancelled.next(),
  };
}
