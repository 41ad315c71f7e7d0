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
 * user or record. If the user leaves the page during an action, the message about the outcome shows
 * this name as its heading.
 *
 * Must be called in an injection context.
 */
export function pageAction(subject?: () => string | undefined) {
  const router = inject(Router);
  const utility = inject(UtilityService);
  const isWorking = signal(false);
  /**
   * Set when an action has ended. `isMessageOpening` returns whether the message about this action
   * is still opening. It ignores messages that were already opening when the action ended, because
   * they are about something else.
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
     * True while an action is running. Stays true until the next page or the message about the
     * outcome has opened, so that the user can't send the same request twice.
     */
    isBusy,

    /**
     * Runs a task, which is a request or an async function, and returns its result. Returns
     * undefined if the task fails, or if another task is still running.
     *
     * If the task fails, calls `onFailure`, which shows an error dialog by default. If the server
     * refuses a change, the task must throw an error itself (see `throwIfRefused`).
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
     * Shows a success message about the last action, and waits until the user has closed the
     * message. To show another outcome, set `type`.
     */
    showOutcome: (message: string, options: Partial<Question<string>> = {}) =>
      utility.ask({ type: 'success', message, ...options, context: latestContext }),

    /** Returns whether the user has stayed on the page since the last action began. */
    isStillOnPage,

    /**
     * Shows why the last action was refused. `onPage` displays the text on the page, and may
     * receive HTML. If the user has left the page, a dialog shows the text instead.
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
