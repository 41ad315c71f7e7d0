import type { Location } from '@angular/common';

/** Data that the results page stores in the browser history for the page with the password field. */
export interface PasswordPageState {
  /** Why the last new password was refused. May contain HTML from the server. */
  refusal: string;
}

/** Returns why the last new password was refused. Empty if the user hasn't tried one yet. */
export function lastRefusal(location: Location) {
  return (location.getState() as Partial<PasswordPageState> | null)?.refusal ?? '';
}
