/*
 * Runs the dialog for group changes against answered requests and checks what it passes to
 * `dismiss` or shows as an error. The first table covers the check of the expiration date, which
 * comes before any question about administrator rights. The second covers the choice between a
 * direct change and a request when `/isAdmin` fails with 404. Both go through `open`, which
 * replaces the question and the error dialog of `UtilityService`.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { GroupEventType } from '../../core/api/groups/group-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { minDate, toIsoString } from '../../core/formats/dates';
import { AppMessages } from '../../core/constants/app-messages';
import { openView } from '../people/people.fixture';
import { daysAhead } from './confirm-change';
import { ConfirmGssRequestModal } from './confirm-gss-request.modal';

beforeEach(() => localStorage.setItem('baseUrl', 'https://main.test'));

/**
 * `pressed` is the answer to the question for administrators; undefined stands for closing it
 * without an answer.
 */
function open(type: GroupEventType, requestData: object, pressed?: string) {
  const view = openView(ConfirmGssRequestModal, { type, requestData });
  const utility = TestBed.inject(UtilityService);
  const messages: string[] = [];
  vi.spyOn(utility, 'ask').mockResolvedValue(pressed);
  vi.spyOn(utility, 'displayErrorAlert').mockImplementation(async (text, onClosed) => {
    messages.push(text);
    await onClosed?.();
  });
  return { ...view, messages };
}

it.each([
  ['today is rejected', toIsoString(new Date()), true, undefined],
  ['a date in two days is accepted', toIsoString(daysAhead(2)), false, 'same'],
  ['"never" is rejected if the settings forbid it', minDate(), false, undefined],
  ['a date in 1970 is sent as "never"', '1970-01-01T00:00:00.000+00:00', true, minDate()],
])(
  'validates the expiration date: %s',
  async (_, expirationDate, grAllowGroupWithNoExpireDate, given) => {
    const { settle, respond, tap, dismiss, messages } = open(
      GroupEventType.CHANGE_GROUP_EXPIRATION,
      {
        asAdmin: true,
        expirationDate,
      },
    );
    await settle();
    // Must be answered before the tap: until the settings have loaded, `allowsNever` is false and
    // "never" would be rejected.
    await respond('/1/requestcreategroup/lifespan', { grAllowGroupWithNoExpireDate });
    await tap('Confirm');
    if (!given)
      return expect(messages).toEqual(['The expiration date must be set for a future date.']);
    // Reached only with an accepted date, because a rejected one ends `confirm` before the rights
    // are requested. The reply `false` also replaces the `asAdmin: true` that the dialog was
    // opened with.
    await respond('/isAdmin', false);
    expect(dismiss).toHaveBeenCalledWith({
      asAdmin: false,
      expirationDate: given === 'same' ? expirationDate : given,
    });
  },
);

const admin = { response: { canUse: { RULEKEEP_WORKFLOW_ADMIN: true } } };

it.each([
  [
    'an administrator who answers "No" changes the group directly',
    admin,
    'No',
    [[{ asAdmin: true }]],
    [],
  ],
  ['an administrator who answers "Yes" sends a request', admin, 'Yes', [[{ asAdmin: false }]], []],
  ['an administrator who closes the question sends nothing', admin, undefined, [], []],
  ['other users send a request', { response: {} }, 'No', [[{ asAdmin: false }]], []],
  [
    'an error is shown if the rights of the user are unknown',
    null,
    'No',
    [],
    [AppMessages.SOMETHING_WENT_WRONG],
  ],
])('if the server has no administrator check, %s', async (_, rights, pressed, closings, texts) => {
  const view = open(GroupEventType.DELETE_GROUP, { asAdmin: false }, pressed);
  await view.settle();
  await view.tap('Confirm');
  await view.respond('/isAdmin', null, 404);
  await view.respond('/users/operation', rights);
  // Each closing is an argument list, so `[[{ asAdmin: true }]]` means one call with one argument,
  // and `[]` means that the dialog stayed open.
  expect([view.dismiss.mock.calls, view.messages]).toEqual([closings, texts]);
});
