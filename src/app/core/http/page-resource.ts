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
import { failureText, requireReply } from './outcome';

interface Source<Params, Value> {
  /**
   * Loads anew whenever this gives other values, and nothing while it is undefined. Left out: once a visit. The same
   * values in a new object are the same: a renewed token makes the signed-in person anew, and a load that is refused
   * would renew it without end.
   */
  params?: () => Params | undefined;
  /** Gives a record or a list, and may go on giving newer ones. Anything else is a failure. */
  load: (params: Params) => ObservableInput<Value>;
  /** The words for a failure, where the general ones won't do. */
  failureText?: (error: unknown) => string;
  /** The failed face says it all: no dialog. */
  hidesErrorDialog?: boolean;
  /** For live documents: after a failure it goes on trying, without a dialog. What has come before stays. */
  isLive?: boolean;
}

export type PageResource<Value> = ReturnType<typeof pageResource<unknown, Value>>;

type ResourceState<Value> = { value?: Value; failure?: string };

/**
 * One record or short list that a page, a dialog or a part of them shows. It is never that of other params,
 * stops loading when the page is left, and is loaded anew when the page comes back. Call it while the
 * component is being constructed.
 */
export function pageResource<Params, Value>(source: Source<Params, Value>) {
  const utility = inject(UtilityService);
  const params = computed(source.params ?? (() => true as Params), { equal: hasSameValues });
  const reloadCount = signal(0);
  const held = linkedSignal<unknown, ResourceState<Value>>({
    source: () => [params(), reloadCount()],
    computation: () => ({}),
  });
  const reload = () => reloadCount.update((count) => count + 1);
  let request = Subscription.EMPTY;
  let isAway = false;

  function startLoading(asked: Params) {
    // Effects run a moment after a change, in which an answer to the former params may come.
    const askedIn = reloadCount();
    const isCurrent = () => untracked(() => params() === asked && reloadCount() === askedIn);
    const tryLater = (error: unknown, count: number) => {
      const failure = source.failureText?.(error) || failureText(error);
      if (isCurrent()) held.update((now) => (now.value ? now : { failure }));
      return timer(Math.min(count * 2000, 10_000));
    };
    request = defer(() => source.load(asked))
      .pipe(
        map((value) => requireReply(value)),
        throwIfEmpty(),
        source.isLive ? retry({ delay: tryLater, resetOnSuccess: true }) : identity,
      )
      .subscribe({
        next: (value) => isCurrent() && held.set({ value }),
        error: (error: unknown) => {
          if (!isCurrent()) return;
          const text = source.failureText?.(error);
          held.set({ failure: text || failureText(error) });
          if (!source.hidesErrorDialog) showError(utility, error, text);
        },
      });
  }

  effect((onCleanup) => {
    const asked = params();
    reloadCount();
    if (asked !== undefined && !isAway) untracked(() => startLoading(asked));
    onCleanup(() => request.unsubscribe());
  });
  onScreenChange((isOnScreen) => {
    if (!isOnScreen) request.unsubscribe();
    else if (isAway) reload();
    isAway = !isOnScreen;
  });
  onResumed(() => held().value || reload());

  return {
    /** Undefined until it is ready. Whether a ready one is empty is for the page to say. */
    value: computed(() => held().value),
    state: computed(() => (held().failure ? 'failed' : held().value ? 'ready' : 'loading')),
    /** Unlike the state, false while there are no params, and so nothing to wait for. */
    isLoading: computed(() => params() !== undefined && !held().failure && !held().value),
    /** Why it failed, in words for the user. Empty otherwise. */
    failure: computed(() => held().failure ?? ''),
    /** Empties it and loads it anew. */
    reload,
    /** Changes what is here, without asking the server. Nothing happens until it is ready. */
    update(change: (value: Value) => Value) {
      held.update((now) => (now.value ? { value: change(now.value) } : now));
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
