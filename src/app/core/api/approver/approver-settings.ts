/**
 * Turns the server's text settings into an object with one boolean per flag. This list drives both
 * the type and the constructor, so a name added here appears in both.
 */
const flags = [
  'IsApproveJustificationRequired',
  'IsDenyJustificationRequired',
  'IsGrantorCommentRequired',
  'IsRecipientCommentRequired',
  'IsWorkflowAdminCancelCommentRequired',
  'IsWorkflowAdminSkipCommentRequired',
  'AllowAdminToApproveARequest',
  'AllowAdminToRecoverARequest',
  'AllowAdminToSkipCurrentApprover',
  'AllowAdminToSendReminderToApprover',
  'AllowAdminToDeleteARequest',
  'AllowAdminToDenyARequest',
  'AllowDurationChange',
  'AllowOuChange',
  'AllowUPNChange',
  'AllowEmployeeIDChange',
  'AllowEmployeeNumberChange',
  'RequireApproversToAuthenticate',
  'RequireWorkflowAdminApproversToAuthenticate',
  'UserIsWorkflowAdmin',
  'AllowGrantorRejectForWorkflowAdmin',
  'AllowGrantorReject',
] as const;

export type ApproverSettings = Readonly<Record<(typeof flags)[number], boolean>>;

/**
 * Approver settings. The server sends their names with a lowercase first letter, and their values
 * as text. Only "True" counts as true.
 */
export const ApproverSettings = class {
  constructor(source?: Readonly<Record<string, unknown>> | null) {
    for (const flag of flags) {
      // `AllowOuChange`, for example, is read from `allowOuChange`. Without a source, or if the
      // key is missing, the value is undefined, so the flag still exists and is false.
      const value = source?.[flag.charAt(0).toLowerCase() + flag.slice(1)];
      Object.assign(this, { [flag]: value === 'True' });
    }
  }
} as new (source?: Readonly<Record<string, unknown>> | null) => ApproverSettings;
