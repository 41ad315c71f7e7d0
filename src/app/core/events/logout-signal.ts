import { onLogout } from './on-logout';

/** What work fails with when the person it was for has signed out. Nobody is told of it. */
export class LoggedOutError extends Error {}

/**
 * For work of several steps. A sign-out cuts off the requests that are under way, but not the step that follows
 * them, which would go out with the next person's token. So take a signal from this when the work begins, and
 * call its `throwIfAborted` before each step that sends or keeps something. Call it while being constructed.
 */
export function logoutSignal() {
  let session = new AbortController();
  onLogout(() => {
    session.abort(new LoggedOutError());
    session = new AbortController();
  });
  return () => session.signal;
}
