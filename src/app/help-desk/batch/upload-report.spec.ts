import { expect, it } from 'vitest';
import { uploadReport } from './upload-report';

const entry = (userName: string, userPassword = 'secret') => ({
  ...{ uniqueId: 0, userDomain: 'HARBOR', userName, userPassword },
  resetMappedAccounts: true,
});
const none = {
  rejectedLines: [],
  withUnsupportedPassword: [],
  withQuotedPassword: [],
  withoutPassword: [],
  passwordColumn: 'Password',
};
const all = [entry('x'), entry('y', 'a'), entry('y', 'b')];

it.each([
  [2, [], [], [], 'success', 'accepted', /^2 users .*the “Password” column.$/s],
  [2, [4, 9], [], [], 'warning', 'partly', /^2 users .*2 lines were skipped .*: 4, 9$/s],
  [2, [], [5], [], 'warning', 'partly', /^2 users .*1 line was skipped .*unsupported.*: 5$/s],
  [2, [], [], [{}], 'warning', 'partly', /^1 user was .*1 user was not accepted. To find them/s],
  [0, [], [], [], 'warning', 'nothing', /^No users .*no users below its heading row/s],
  [0, [2], [], [], 'warning', 'nothing', /^No users .*1 line was skipped .*: 2$/s],
])(
  '%i users sent, lines %j not read, %j unusable, and %j rejected: shows a %s message',
  (sent, rejectedLines, unusable, invalid, type, outcome, text) => {
    const file = {
      ...none,
      userList: all.slice(0, sent),
      lines: [2, 3].slice(0, sent),
      rejectedLines,
      withUnsupportedPassword: unusable,
    };
    const { message, ...report } = uploadReport(file, invalid);
    expect(report).toEqual({ type, outcome });
    expect(message).toMatch(text);
  },
);

it('lists rejected users by line number, and never shows a password', () => {
  const file = { ...none, userList: all, lines: [2, 4, 5] };
  const { message } = uploadReport(file, [all[2], 'HARBOR,y,secret', { ...all[0] }]);
  expect(message).toMatch(
    /2 lines were not accepted: 2, 5\s+1 user was not accepted. To find them/,
  );
});

it('warns about duplicate users, and about a password column without a heading', () => {
  const userList = [...all, entry(''), entry('')];
  const file = { ...none, userList, lines: [2, 4, 5, 6, 7], passwordColumn: '' };
  const { type, message } = uploadReport(file, []);
  expect(type).toBe('warning');
  expect(message).toMatch(
    /no heading.*Line 5 repeats a user from an earlier line. Only the last password for each user will be used.$/s,
  );
});
