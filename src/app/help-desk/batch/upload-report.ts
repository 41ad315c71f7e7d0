import { firstFew } from '../../core/formats/first-few';
import { unreadText } from '../../core/formats/read-file';
import { accountOf } from '../../shared/people/person-name';

/** What became of a file that the server has accepted. */
export function uploadReport(sent: number, unread: readonly number[], invalid: readonly unknown[]) {
  const taken = Math.max(sent - invalid.length, 0);
  const left = [unreadText(unread), invalidText(invalid)].filter(Boolean);
  const added =
    taken === 1 ? '1 user was added to the job.' : `${taken || 'No'} users were added to the job.`;
  const isEmpty = !sent && !unread.length;
  return {
    type: taken && !left.length ? ('success' as const) : ('warning' as const),
    message: [added, ...(isEmpty ? ['The file has nothing below its first line.'] : left)].join(
      '\n\n',
    ),
    /** Whether there is a job to go on with, and nothing that the server wants corrected. */
    isAccepted: !!taken && !invalid.length,
  };
}

/** Only ever domain and user: the items hold the password too, and a bare text may be a whole line. */
function invalidText(invalid: readonly unknown[]) {
  if (!invalid.length) return '';
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  const names = invalid
    .map((item) => (item ?? {}) as { userDomain?: unknown; userName?: unknown })
    .map((item) => accountOf({ domain: text(item.userDomain), userId: text(item.userName) }))
    .filter(Boolean);
  const count = invalid.length === 1 ? '1 entry was' : `${invalid.length} entries were`;
  return `${count} not accepted${names.length ? `: ${firstFew(names)}` : '.'}`;
}
