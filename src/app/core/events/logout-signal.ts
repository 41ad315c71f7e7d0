import { onLogout } from './on-logout';

/**
 * Error of a task that was stopped because the user has signed out. No message is shown for this
 * error.
 */
export class LoggedOutError extends Error {}

/**
 * Returns a function that returns an abort signal for a task with several steps. A logout cancels
 * the running request, but not the next step of the task. That step would be sent with the next
 * user's token.
 *
 * Get the signal when the task begins. Call its `throwIfAborted` before each step that sends or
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
