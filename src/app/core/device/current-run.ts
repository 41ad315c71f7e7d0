import { phoneSystem } from './phone-system';

const NAME = 'run';

/**
 * Returns an ID that stays the same until the user closes the browser or the phone app. All tabs of
 * a browser share the ID. Use it for tasks that must run once after each start. The ID of the
 * user's session isn't suitable, because a session can continue after a restart.
 */
export function currentRunId() {
  const isBrowser = phoneSystem === 'web';
  // Browsers delete this cookie when they close. The phone app has only one tab, and the session
  // storage of the tab is deleted when the app closes.
  const known = isBrowser
    ? new RegExp(`(?:^|; )${NAME}=(\\d+)`).exec(document.cookie)?.[1]
    : sessionStorage.getItem(NAME);
  if (known) return known;
  const run = String(Date.now());
  if (isBrowser) document.cookie = `${NAME}=${run}; path=/; samesite=strict`;
  else sessionStorage.setItem(NAME, run);
  return run;
}
