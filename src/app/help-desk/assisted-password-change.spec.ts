import { expect, it } from 'vitest';
import { change } from '../shared/passwords/change-password.fixture';
import { AssistedPasswordChange } from './assisted-password-change';

it('lets an agent set a password without the old one, even when no systems are known', async () => {
  const targetUser = JSON.stringify({ domain: 'HARBOR', userId: 'hugo.ivy', userGuid: '2' });
  const { request, answer } = await change(AssistedPasswordChange, {
    targetUser,
    hdSessionId: 'proof',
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

it('sends an agent without a person to help back to choose one', async () => {
  const { router } = await change(AssistedPasswordChange);
  expect(router.url).toBe('/hd/change/user-selector');
});
