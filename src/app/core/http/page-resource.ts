import { computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import {
  defer,
  identity,
  map,
  retry,
  Subscription,
  throwIfEmpty,
  timer,
  type ObservableInput,
} from 'rxjs';
import { onResumed, onScreenChange } from '../events/on-screen';
import { showError } from '../feedback/show-error';
import { UtilityService } from '../feedback/utility.service';
import { failureText, requireResponse } from './outcome';

interface Source<Params, Value> {
  /**
   * Parameters for `load`. When their values change, the data is loaded again. While they are
   * undefined, nothing is loaded. If omitted, the data is loaded once per visit.
   *
   * A new object with the same values doesn't count as a change. Otherwise, a rejected request
   * could be repeated endlessly: it triggers a token refresh, and each refresh creates a new object
   * for the signed-in user.
   */
  params?: () => Params | undefined;
  /**
   * Returns a record or a list, and may emit newer versions later. Any other value counts as a
   * failure.
   */
  load: (params: Params) => ObservableInput<Value>;
  /** Returns the error message for the user. If omitted, a general message is shown. */
  failureText?: (error: unknown) => string;
  /** Hides the error dialog, if the page itself shows the error. */
  hidesErrorDialog?: boolean;
  /**
   * Set this for documents that the server updates while the page is open. If loading fails, it's
   * tried again without a dialog, and the data that has already loaded stays.
   */
  isLive?: boolean;
}

export type PageResource<Value> = ReturnType<typeof pageResource<unknown, Value>>;

type ResourceState<Value> = { value?: Value; failure?: string };

/**
 * Loads one record or short list for a page, a dialog or a component. When the parameters change,
 * the former data disappears at once.
 *
 * Loading stops when the user leaves the page, and starts again when they return.
 *
 * Must be called in an injection context.
 */
export function pageResource<Params, Value>(source: Source<Params, Value>) {
  const utility = inject(UtilityService);
  const params = computed(source.params ?? (() => true as Params), { equal: hasSameValues });
  const reloadCount = signal(0);
  const resourceState = linkedSignal<unknown, ResourceState<Value>>({
    source: () => [params(), reloadCount()],
    computation: () => ({}),
  });
  const reload = () => reloadCount.update((count) => count + 1);
  let request = Subscription.EMPTY;
  let hasLeft = false;

  function startLoading(loadParams: Params) {
    // Ignore responses for former parameters. They may still arrive, because the effect that
    // cancels the request runs a moment after the parameters have changed.
    const loadCount = reloadCount();
    const isCurrent = () => untracked(() => params() === loadParams && reloadCount() === loadCount);
    const retryLater = (error: unknown, count: number) => {
      const failure = source.failureText?.(error) || failureText(error);
      if (isCurrent()) resourceState.update((now) => (now.value ? now : { failure }));
      return timer(Math.min(count * 2000, 10_000));
    };
    request = defer(() => source.load(loadParams))
      .pipe(
        map((value) => requireResponse(value)),
        throwIfEmpty(),
        source.isLive ? retry({ delay: retryLater, resetOnSuccess: true }) : identity,
      )
      .subscribe({
        next: (value) => isCurrent() && resourceState.set({ value }),
        error: (error: unknown) => {
          if (!isCurrent()) return;
          const text = source.failureText?.(error);
          resourceState.set({ failure: text || failureText(error) });
          if (!source.hidesErrorDialog) showError(utility, error, text);
        },
      });
  }

  effect((onCleanup) => {
    const loadParams = params();
    reloadCount();
    if (loadParams !== undefined && !hasLeft) untracked(() => startLoading(loadParams));
    onCleanup(() => request.unsubscribe());
  });
  onScreenChange((isOnScreen) => {
    if (!isOnScreen) request.unsubscribe();
    else if (hasLeft) reload();
    hasLeft = !isOnScreen;
  });
  onResumed(() => resourceState().value || reload());

  return {
    /**
     * Undefined until the data has loaded. An empty list is also a value, so the page must check
     * for that itself.
     */
    value: computed(() => resourceState().value),
    state: computed(() =>
      resourceState().failure ? 'failed' : resourceState().value ? 'ready' : 'loading',
    ),
    /**
     * Whether data is being loaded. While the parameters are undefined, this is false, but `state`
     * is "loading".
     */
    isLoading: computed(
      () => params() !== undefined && !resourceState().failure && !resourceState().value,
    ),
    /** Error message for the user. Empty if there is no error. */
    failure: computed(() => resourceState().failure ?? ''),
    /** Clears the data and loads it again. */
    reload,
    /**
     * Changes the loaded data without a request to the server. Does nothing until the data has
     * loaded.
     */
    update(change: (value: Value) => Value) {
      resourceState.update((now) => (now.value ? { value: change(now.value) } : now));
    },
  };
}

function hasSameValues(one: unknown, other: unknown) {
  if (!isRecord(one) || !isRecord(other)) return Object.is(one, other);
  const keys = new Set([...Object.keys(one), ...Object.keys(other)]);
  return [...keys].every((key) => Object.is(one[key], other[key]));
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return !!value && Object.getPrototypeOf(value) === Object.prototype;
}
