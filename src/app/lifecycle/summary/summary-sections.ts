/*
 * Turns the target and the earlier choices into titled sections of label and value pairs for the
 * summary page. That page opens index 0 first, so the order of the sections matters.
 */
import type { UserActionRequest } from '../../core/api/users/account-actions';
import type { RehirePasswordChoice } from '../rehire/password-choice';
import type { RehireOuChoice } from '../rehire/rehire.service';
import type { TransferRole } from '../transfer/transfer-role';

/** Options that the user has selected on the pages before the summary. */
export interface EarlierSelections {
  password?: RehirePasswordChoice;
  ou?: RehireOuChoice;
  role?: TransferRole;
}

interface Section {
  title: string;
  lines: [label: string, value?: string][];
  role?: TransferRole;
}

export function summarySections(
  { userId, domain, justification, mainSchDateTime, secSchDateTime }: UserActionRequest,
  isRehire: boolean,
  { password, ou, role }: EarlierSelections,
) {
  // An empty date stays an empty string, so the fallbacks "Now" and "Never" below apply.
  // Formatting it would give "Invalid Date" instead.
  const moment = (date: string) => date && new Date(date).toLocaleString();
  // Without a password choice, the result is undefined and not "No", so the line has a label but
  // no value.
  const flag = (name: keyof RehirePasswordChoice) => password && (password[name] ? 'Yes' : 'No');
  const sections: Section[] = [
    {
      title: 'User Info',
      lines: [
        ['Name', userId],
        ['Domain', domain],
        ['Justification', justification],
      ],
    },
    { title: 'Start Date', lines: [['Start', moment(mainSchDateTime) || 'Now']] },
    { title: 'End Date', lines: [['End', moment(secSchDateTime) || 'Never']] },
  ];
  if (isRehire) {
    sections.push(
      {
        title: 'Reset Password',
        lines: [
          ['Reset Password', flag('chkResetPassword')],
          ['Random Password', flag('chkRandomPassword')],
          ['New Password', flag('chkNewPassword')],
          ['Change at next logon', flag('chkResetPasswordNextLogon')],
        ],
      },
      { title: 'Rehire to OU', lines: [['OU', ou?.ouCanonical]] },
    );
  }
  // The whole role is attached as well as its name, because the dialog with its privileges also
  // needs the ID.
  if (role) sections.push({ title: 'Role Info', lines: [['Name', role.displayName]], role });
  return sections;
}
