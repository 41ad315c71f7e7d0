import { expect, it } from 'vitest';
import type { MfaSessionResult } from '../../core/api/mfa-session';
import { AppMessages } from '../../core/constants/app-messages';
import { sessionStart } from './session-start';

const general = { next: 'refused', text: AppMessages.SOMETHING_WENT_WRONG };

it.each([
  [
    { returnCode: 0, innerResponse: { returnCode: 0, authenticationSessionToken: 'open' } },
    { next: 'mfa-selector', token: 'open' },
  ],
  [{ returnCode: 0, innerResponse: { returnCode: 5 } }, { next: 'alternative-auth' }],
  [
    { returnCode: 0, innerResponse: { returnCode: 6, resultMessage: 'Unknown.' } },
    { next: 'stay', text: 'Unknown.' },
  ],
  [
    { returnCode: 0, fullyAuthedWorkaroundToken: 'free' },
    { next: 'action', token: 'free' },
  ],
  [
    { returnCode: -9, message: 'No.' },
    { next: 'refused', text: 'No.' },
  ],
  // These responses must not look like those for a user who needs no verification.
  ['Http failure response', general],
  [null, general],
  [{}, general],
])('interprets the response %j as %j', (reply, start) => {
  expect(sessionStart(reply as MfaSessionResult)).toEqual(start);
});
