import { shortenList } from '../../core/formats/shorten-list';
import { linesText, rejectedLinesText } from '../../core/formats/read-file';
import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import { personKey } from '../../core/session/access-token';
import type { BatchUserEntry } from './batch-job';
import type { UserFile } from './bpr.service';

/**
 * Returns the message that tells the agent which users of an uploaded file were added to the job,
 * and which lines were skipped.
 */
export function uploadReport(file: UserFile, invalid: readonly unknown[]) {
  const {
    userList,
    withUnsupportedPassword,
    withQuotedPassword,
    withoutPassword,
    rejectedLines,
    passwordColumn,
  } = file;
  const acceptedCount = Math.max(userList.length - invalid.length, 0);
  const rejectedTexts = [
    rejectedLinesText(rejectedLines),
    linesText(withUnsupportedPassword, 'skipped (unsupported character in the password)'),
    linesText(withQuotedPassword, 'skipped (password in quotes)'),
    linesText(withoutPassword, 'skipped (no password)'),
    ...invalidTexts(file, invalid),
  ].filter(Boolean);
  const added =
    acceptedCount === 1
      ? '1 user was added to the job.'
      : `${acceptedCount || 'No'} users were added to the job.`;
  const isEmpty = !userList.length && !rejectedTexts.length;
  // Show the heading of the password column, so that the agent notices if they uploaded the wrong
  // file. Its third column could contain dates, for example.
  const column = passwordColumn
    ? `Passwords were taken from the “${passwordColumn}” column.`
    : 'Passwords were taken from the third column, which has no heading.';
  const repeated = duplicateUsersText(file);
  const result = rejectedTexts.length ? ('partly' as const) : ('accepted' as const);
  return {
    type:
      acceptedCount && !rejectedTexts.length && !repeated
        ? ('success' as const)
        : ('warning' as const),
    message: [
      added,
      ...(acceptedCount ? [column, repeated] : []),
      ...(isEmpty
        ? ['The file has no users below its heading row. Add them and try again.']
        : rejectedTexts),
    ]
      .filter(Boolean)
      .join('\n\n'),
    /** If "partly", the agent has to correct some lines. If "nothing", no user was added. */
    outcome: acceptedCount ? result : ('nothing' as const),
  };
}

function duplicateUsersText({ userList, lines }: UserFile) {
  const isRepeated = createDuplicateCheck<BatchUserEntry>(({ userDomain, userName }) =>
    personKey(userDomain, userName),
  );
  // Lines without a user name aren't duplicates of each other.
  const duplicateLines = lines.filter((_, at) => userList[at].userName && isRepeated(userList[at]));
  if (!duplicateLines.length) return '';
  const lineNumbers = shortenList(duplicateLines);
  const repeated =
    duplicateLines.length === 1
      ? `Line ${lineNumbers} repeats a user from an earlier line.`
      : `Lines ${lineNumbers} repeat users from earlier lines.`;
  return `${repeated} Only the last password for each user will be used.`;
}

/**
 * Lists the numbers of the rejected lines, never their content. If the file was parsed incorrectly,
 * any field may contain part of a password.
 */
function invalidTexts({ userList, lines }: UserFile, invalid: readonly unknown[]) {
  const remaining = userList.map((entry, at) => ({ entry, line: lines[at] }));
  const refused: number[] = [];
  for (const item of invalid) {
    const at = remaining.findIndex(({ entry }) => isSameUser(entry, item));
    if (at >= 0) refused.push(...remaining.splice(at, 1).map(({ line }) => line));
  }
  // Users can't be found in the file if the server returns them in another format. The report
  // contains only their number.
  const otherCount = invalid.length - refused.length;
  return [
    linesText(
      refused.sort((one, other) => one - other),
      'not accepted',
    ),
    otherCount
      ? `${otherCount === 1 ? '1 user was' : `${otherCount} users were`} not accepted. To find them, compare your file with the users in the job.`
      : '',
  ];
}

function isSameUser(entry: BatchUserEntry, item: unknown) {
  const { userDomain, userName, userPassword } = (item ?? {}) as Partial<BatchUserEntry>;
  return (
    userDomain === entry.userDomain &&
    userName === entry.userName &&
    (userPassword ?? entry.userPassword) === entry.userPassword
  );
}
