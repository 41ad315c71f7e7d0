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

/** The server's configuration, whose names begin in lower case. Only the text "True" is true. */
export const ApproverSettings = class {
  constructor(source?: Readonly<Record<string, unknown>> | null) {
    for (const flag of flags) {
      const value = source?.[flag.charAt(0).toLowerCase() + flag.slice(1)];
      Object.assign(this, { [flag]: value === 'True' });
    }
  }
} as new (source?: Readonly<Record<string, unknown>> | null) => ApproverSettings;
