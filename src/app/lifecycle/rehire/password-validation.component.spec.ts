import { firstValueFrom } from 'rxjs';
import { expect, it } from 'vitest';
import { UserActionRequest } from '../../core/api/users/account-actions';
import { openView } from '../../shared/people/people.fixture';
import { PasswordValidationComponent } from './password-validation.component';

const target = { ...new UserActionRequest(), connectors: [4], userGUID: 'of-ursula' };
const rule = (ruleSatisfied: boolean) => [{ ruleText: 'A digit', ruleSatisfied }];

async function open(isEnabled = true) {
  // Make the field inactive, so that it doesn't validate the empty password by itself if the
  // machine is slow.
  const field = openView(PasswordValidationComponent, { target, isInactive: true });
  await field.settle();
  await field.respond('/pb/enabled', {}, isEnabled ? 200 : 404);
  await field.respond('/getPaswordMasking', [{ value: false }, { value: false }]);
  if (isEnabled) {
    await field.respond('policyname?connectorId=4&userGuid=of-ursula', 'Strict');
    await field.respond('policyName=Strict', { pbRuleList: rule(true) });
  }
  const judge = (password: string) => {
    field.view.password.set(password);
    return firstValueFrom(field.view.validate());
  };
  return { ...field, judge };
}

it.each([
  ['harbour', { pbRulesForEndUserDisplay: rule(false) }, 200, false],
  ['harbour1', { pbRulesForEndUserDisplay: rule(true) }, 200, true],
  ['harbour', null, 500, true],
  ['', null, 500, false],
])(
  'the password "%s" with the response %j and status %i is valid: %s',
  async (password, reply, status, isValid) => {
    const { judge, respond, texts } = await open();
    const verdict = judge(password);
    const { body } = (await respond('/password_eval', reply, status)) as { body: object };
    expect(body).toMatchObject({ password, connectorId: 4, pBRuleList: rule(false) });
    expect(await verdict).toBe(isValid);
    // The server settings hide the strength meter and the list of rules.
    expect(texts('strong, li')).toEqual(['EMPTY']);
  },
);

it('accepts every password except an empty one if there is no policy', async () => {
  const { judge } = await open(false);
  expect([await judge('a'), await judge('')]).toEqual([true, false]);
});

it('ignores the response for an earlier password', async () => {
  const { judge, http } = await open();
  void judge('harbour1');
  const verdict = judge('harbour');
  const [earlier, present] = http.match(({ url }) => url.endsWith('/password_eval'));
  expect(earlier.cancelled).toBe(true);
  present.flush({ pbRulesForEndUserDisplay: rule(false) });
  expect(await verdict).toBe(false);
});
