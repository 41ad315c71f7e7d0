/*
 * Runs the help-desk variant of the password change through the shared fixture, with prepared
 * stored values, and checks the request body, the closing question and the redirect.
 */
import { expect, it } from 'vitest';
import { submitNewPassword } from '../shared/passwords/change-password.fixture';
import { AssistedPasswordChange } from './assisted-password-change';

const targetUser = JSON.stringify({ domain: 'HARBOR', userId: 'hugo.ivy', userGuid: '2' });

it('sets a password without the old one, even if the user has no systems', async () => {
  const { request, respond } = await submitNewPassword(AssistedPasswordChange, {
    targetUser,
    hdSessionId: 'proof',
    hdUserConnectors: '[]',
  });
  // `btoa` accepts `é` because it fits in one byte.
  expect(request.body).toEqual({
    domain: 'HARBOR',
    userId: 'hugo.ivy',
    userGuid: '2',
    authSessionId: 'proof',
    newPassword: btoa('née'),
  });
  expect(await respond({ ticketId: 7 })).toContain('Do you want to manage other user?');
});

// Each case lacks one of the two values that `resume` needs: first the user, then the connectors.
it.each<Record<string, string>>([{ hdUserConnectors: '[]' }, { targetUser }])(
  'opens the page for selecting a user if only %o is stored',
  async (stored) => {
    const { router } = await submitNewPassword(AssistedPasswordChange, stored);
    expect(router.url).toBe('/hd/change/user-selector');
  },
);
