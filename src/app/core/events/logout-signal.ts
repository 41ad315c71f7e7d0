import { onLogout } from './on-logout';

/**
 * Error of work that was stopped because the user has signed out. No message is shown for this
 * error.
 */
export class LoggedOutError extends Error {}

/**
 * Returns a function that provides an abort signal for work of several steps. A logout cancels
 * running requests, but not the next step, which would be sent with the next user's token. So get
 * the signal when the work begins, and call its `throwIfAborted` before each step that sends or
 * stores something.
 *
 * Must be called in an injection context.
 */
export function logoutSignal() {
  let session = new AbortController();
  onLogout(() => {
    session.abort(new LoggedOutError());
    session = new AbortController();
  });
  return () => session.signal;
}
