import { phoneSystem } from './phone-system';

const NAME = 'run';

/**
 * Names this run of the browser, for all its tabs, or of the phone's application. A session outlasts both: for what is
 * to happen once after each start.
 */
export function currentRunId() {
  const isBrowser = phoneSystem === 'web';
  // A browser drops such a cookie when it ends. A phone's application has one tab, which ends with it.
  const known = isBrowser
    ? new RegExp(`(?:^|; )${NAME}=(\\d+)`).exec(document.cookie)?.[1]
    : sessionStorage.getItem(NAME);
  if (known) return known;
  const run = String(Date.now());
  if (isBrowser) document.cookie = `${NAME}=${run}; path=/; samesite=strict`;
  else sessionStorage.setItem(NAME, run);
  return run;
}
