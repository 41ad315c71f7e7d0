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
 * Runs the actions of a page's buttons, one at a time. `subject` returns the name of the affected
 * user or record. A user who has left the page sees that name in the heading of the message about
 * the outcome.
 *
 * Must be called in an injection context.
 */
export function pageAction(subject?: () => string | undefined) {
  const router = inject(Router);
  const utility = inject(UtilityService);
  const isWorking = signal(false);
  /**
   * Set when the work is done. Checks whether a message about the outcome is still opening. A
   * message that began to open earlier is about something else, and must not delay the next step.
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
    /**
     * Also true after the work is done, while the next page or the message is opening. Otherwise,
     * the user could send the same request twice.
     */
    isBusy,

    /**
     * Runs a task, which is a request or an async function, and returns its result. Returns
     * undefined if the task fails, or if another task is still running.
     *
     * A dialog shows the error, unless `onFailure` is set. Refusals also count as errors if the
     * task throws them, see `throwIfRefused`.
     */
    async run<Result>(
      task: (context: ActionContext) => ObservableInput<Result>,
      onFailure: (error: unknown, context: ActionContext) => unknown = (error, context) =>
        showError(utility, error, '', context),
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

    /**
     * Shows that the last action was successful, or another outcome if `type` is set. Waits until
     * the user has closed the dialog.
     */
    showOutcome: (message: string, options: Partial<Question<string>> = {}) =>
      utility.ask({ type: 'success', message, ...options, context: latestContext }),

    /** Returns whether the user has stayed on the page since the last action began. */
    isStillOnPage,

    /**
     * Shows on the page why the last action was refused. `onPage` receives the text as markup. If
     * the user has left the page, a dialog shows the text.
     */
    showRefusal(
      onPage: (text: string, details: string[]) => unknown,
      text: string,
      { details = [], error = new Refusal(text) }: { details?: string[]; error?: unknown } = {},
    ) {
      if (isStillOnPage()) onPage(text, details);
      else showError(utility, error, plainText([text, ...details].join('\n')), latestContext);
    },

    /** Opens the next page after the last action, unless the user has left the current page. */
    async navigateIfStillOnPage(address: string, extras?: NavigationBehaviorOptions) {
      if (isStillOnPage()) await router.navigateByUrl(address, extras);
    },

    /**
     * Cancels the running task because the user leaves the page. `run` then returns undefined, and
     * no message is shown.
     */
    cancel: () => cancelled.next(),
  };
}
