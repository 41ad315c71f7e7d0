import { expect, it } from 'vitest';
import { uploadReport } from './upload-report';

it.each([
  [2, [], [], 'success', true, /^2 users were added to the job.$/],
  [2, [4, 9], [], 'warning', true, /^2 users .*2 lines were not read: 4, 9$/s],
  [2, [], [{}], 'warning', false, /^1 user was .*1 entry was not accepted.$/s],
  [0, [], [], 'warning', false, /^No users .*nothing below its first line/s],
  [0, [2], [], 'warning', false, /^No users .*1 line was not read: 2$/s],
])(
  'of %i sent, with lines %j unread and %j invalid, tells a %s',
  (sent, unread, invalid, type, isAccepted, text) => {
    const { message, ...report } = uploadReport(sent, unread, invalid);
    expect(report).toEqual({ type, isAccepted });
    expect(message).toMatch(text);
  },
);

it('names who was not accepted, and never a password', () => {
  const invalid = [
    { userDomain: 'HARBOR', userName: 'x', userPassword: 'secret' },
    'HARBOR,y,secret',
    null,
  ];
  expect(uploadReport(4, [], invalid).message).toMatch(/3 entries were not accepted: HARBOR\/x$/);
});
