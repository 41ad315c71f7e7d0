import type {
  HelpDeskReply,
  QuickResetOptions,
  QuickResetPasswords,
} from '../../core/api/users/hd.service';
import { parseOutcome } from '../../core/http/outcome';
import { ReturnCode } from '../../core/constants/return-codes';

export const ForcePasswordChangeOption = {
  NEVER: 0,
  ALWAYS: 1,
  ENABLED_CHECKED: 2,
  ENABLED_UNCHECKED: 3,
} as const;

export type PasswordKind = ReturnType<typeof passwordKinds>[number];

/**
 * Returns the passwords that the server proposes. One of them, the personal password, is made of
 * the user's data. The agent sees only a description of it, such as "Badge no. + ZIP".
 */
export function passwordKinds(options: QuickResetOptions, data: QuickResetPasswords) {
  const kind = (value: string, typeName: string, isAllowed?: boolean, password = '') => ({
    value,
    word: typeName,
    label: `${typeName}:`,
    isAllowed: !!isAllowed,
    password,
    shown: password,
  });
  return [
    kind('default', 'Default', true, data.defaultPassword),
    kind('generated', 'Generated', options.allowGeneratedPassword, data.generatedPassword),
    {
      ...kind('personal', 'Personal', options.allowPersonalPassword, data.personalPassword),
      label: 'Personal Password:',
      shown: data.personalPasswordDisplay ?? '',
    },
    kind('userId', 'User ID', options.allowUserIdPassword, data.userIdPassword),
  ].filter(({ shown }) => shown);
}

/**
 * Returns whether the user must change the password at the next logon, and whether the agent can
 * change that setting.
 */
export function forcedPasswordChange({
  forcePasswordChangeAtNextLoginOption: option,
}: QuickResetOptions) {
  const { ALWAYS, ENABLED_CHECKED, ENABLED_UNCHECKED } = ForcePasswordChangeOption;
  return {
    isChecked: option === ALWAYS || option === ENABLED_CHECKED,
    isEditable: option === ENABLED_CHECKED || option === ENABLED_UNCHECKED,
  };
}

/**
 * Returns the error message as HTML, with each reason on its own line. Returns undefined if the
 * request was queued, or if at least one system accepted the password.
 */
export function resetErrorText(reply: HelpDeskReply) {
  const outcome = parseOutcome(reply, 'Unknown error occurred. (200)');
  const results = reply.connectorResults ?? [];
  if (outcome.kind === 'filed' || results.some(isAccepted)) return undefined;
  if (outcome.kind === 'done')
    return results.length
      ? 'No system accepted this password. Select another one, or try again later.'
      : undefined;
  return outcome.text.replaceAll('- ', '<br/>- ');
}

export function resetResultText({ connectorResults }: HelpDeskReply) {
  const results = connectorResults ?? [];
  const refused = results.filter((result) => !isAccepted(result)).length;
  const warning = `${refused} of ${results.length} systems rejected the new password.\n\n`;
  return `${refused ? warning : ''}Good deed.`;
}

function isAccepted({ resultCode }: { resultCode: number }) {
  return resultCode === ReturnCode.SUCCESS;
}
