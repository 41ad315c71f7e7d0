/*
 * Submits a new password through OwnPasswordChange with a fixture, then checks where the reply
 * leads. The first test feeds in server replies and looks for either the address of the results
 * page or an error text. The second inspects the request itself: its session parameter and its
 * body.
 */
import { expect, it } from 'vitest';
import { submitNewPassword } from '../shared/passwords/change-password.fixture';
import { OwnPasswordChange } from './own-password-change';

const systems = JSON.stringify([{ connectorId: 4, connectorName: 'HARBOR' }]);

// The rows use resultCode and returnCode in turn, and both have to be understood. Code -1 appears
// twice: alone it leads to the text about the expired MFA session, but with a message of its own,
// that message wins.
it.each([
  ['/pm/change/connectors-result', { resultCode: 0, connectors: [] }],
  ['/pm/change/connectors-result', { returnCode: 0, connectors: null }],
  ['Too weak.', { resultCode: -9, resultMessages: null, resultMessage: 'Too weak.' }],
  ['Something went wrong', null],
  ['The old password is wrong.', { resultCode: -201 }],
  ['You are trying to reuse a password', { returnCode: -203 }],
  ["doesn't meet the password policy", { resultCode: -9, resultMessages: ['Too short'] }],
  ['The user MFA session has expired', { resultCode: -1 }],
  ['Closed today.', { returnCode: -1, message: 'Closed today.' }],
  ['Something went wrong', {}, 500],
  [
    'The user MFA session has expired',
    {
      Message:
        'Credentials provided do not have required client permissions to perform this action.',
    },
    403,
  ],
])('leads to "%s" after the response %o', async (text, reply, status?: number) => {
  const { respond } = await submitNewPassword(OwnPasswordChange, { khConnectors: systems });
  expect(await respond(reply, status)).toContain(text);
});

it('sends the verification token even after a reload if the menu entry requires MFA', async () => {
  // The stored verification names this entry's ID, 8, so the proof belongs to the entry that
  // requires MFA.
  const menuEntry = { id: 8, moduleId: 4, subModule: 'change', isMFARequired: true };
  const { request } = await submitNewPassword(OwnPasswordChange, {
    khConnectors: systems,
    menuEntry: JSON.stringify(menuEntry),
    pmSessionId: 'proof',
    pmVerification: JSON.stringify({ user: 'harbor/anna.reed', entry: menuEntry.id }),
  });
  expect(request.params.get('khAuthSessionId')).toBe('proof');
  expect(request.body).toEqual({
    currentPassword: 'old',
    newPasswords: [{ connectorId: 4, newPassword: 'née' }],
  });
});
