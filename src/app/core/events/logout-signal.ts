import { onLogout } from './on-logout';

/**
 * Error of a task that was stopped because the user has signed out. No message is shown for this
 * error.
 */
export class LoggedOutError extends Error {}

/**
 * Lets a task with several steps stop when the user signs out. A logout cancels the running
 * request, but not the next step of the task. Without this signal, the next step would be sent with
 * the next user's token.
 *
 * Returns a function. Call it when the task begins to get an abort signal. Call the signal's
 * `throwIfAborted` before each step that sends or stores something.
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
