import { expect, it } from 'vitest';
import { change } from '../shared/passwords/change-password.fixture';
import { AssistedPasswordChange } from './assisted-password-change';

const targetUser = JSON.stringify({ domain: 'HARBOR', userId: 'hugo.ivy', userGuid: '2' });

it('lets an agent set a password without the old one, also for somebody without systems', async () => {
  const { request, answer } = await change(AssistedPasswordChange, {
    targetUser,
    hdSessionId: 'proof',
    hdUserConnectors: '[]',
  });
  expect(request.body).toEqual({
    domain: 'HARBOR',
    userId: 'hugo.ivy',
    userGuid: '2',
    authSessionId: 'proof',
    newPassword: btoa('née'),
  });
  expect(await answer({ ticketId: 7 })).toContain('Do you want to manage other user?');
});

it.each<Record<string, string>>([{ hdUserConnectors: '[]' }, { targetUser }])(
  'goes back to the choice of a person with only %o',
  async (stored) => {
    const { router } = await change(AssistedPasswordChange, stored);
    expect(router.url).toBe('/hd/change/user-selector');
  },
);
