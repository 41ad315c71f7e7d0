import { expect, it } from 'vitest';
import {
  resetResultText,
  forcedPasswordChange,
  passwordKinds,
  resetErrorText,
} from './quick-reset';

it('returns only available passwords, and displays only the hint for the personal one', () => {
  const kinds = passwordKinds(
    { allowPersonalPassword: true },
    { personalPassword: 'secret', personalPasswordDisplay: 'hint', userIdPassword: 'hugo' },
  );
  expect(kinds).toMatchObject([
    { value: 'personal', shown: 'hint', password: 'secret', isAllowed: true },
    { value: 'userId', shown: 'hugo', isAllowed: false },
  ]);
});

it.each([
  [0, false, false],
  [1, true, false],
  [2, true, true],
  [3, false, true],
  [undefined, false, false],
])(
  'with option %s, "must change password" is selected: %s, and can be changed: %s',
  (option, isChecked, isEditable) => {
    expect(forcedPasswordChange({ forcePasswordChangeAtNextLoginOption: option })).toEqual({
      isChecked,
      isEditable,
    });
  },
);

const systems = (...codes: number[]) => codes.map((resultCode) => ({ resultCode }));

it.each([
  [{ ticketId: 3, returnCode: -9 }, undefined],
  [{ returnCode: -9, connectorResults: systems(7, 0) }, undefined],
  [
    { returnCode: -9, connectorResults: systems(7), message: 'No: - short - old' },
    'No: <br/>- short <br/>- old',
  ],
  [{ returnCode: -9 }, 'Unknown error occurred. (200)'],
  [{ returnCode: 0 }, undefined],
  [
    { returnCode: 0, connectorResults: systems(7, 7) },
    'No system accepted this password. Select another one, or try again later.',
  ],
])('returns the error message for %j: %s', (reply, text) => {
  expect(resetErrorText(reply)).toBe(text);
});

it('reports how many systems rejected the password, if any', () => {
  expect(resetResultText({ connectorResults: systems(0, 7, 7) })).toMatch(
    /^2 of 3 systems rejected/,
  );
  expect(resetResultText({ connectorResults: systems(0) })).toMatch(/^Good deed/);
});
