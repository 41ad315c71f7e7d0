/**
 * A target system, such as a directory or an application, and the user's account on it. The server
 * calls a system "connector". Accounts are identified by a user ID and a "domain", which is the
 * name of a system.
 */
export interface SystemAccount {
  connectorId: number;
  connectorName: string;
  systemUserUserId?: string | null;
  messageCode?: string;
  iconImagePath?: string;
  /**
   * Whether the user has selected the system. The server sends another value in this field, and
   * pages overwrite it.
   */
  status?: unknown;
  /**
   * Sub-module of the menu entry under which the user selected the system. The selection applies
   * only to this entry.
   */
  selectedFor?: string;
}

/** Result of a password change, reset or unlock on one system. */
export interface SystemResult {
  connectorId: number;
  resultCode: number;
  resultMessage?: string;
}

export interface SystemsReply {
  response?: { allAccountInfo?: { systemConnectors?: SystemAccount[] | null } };
}

export interface UnlockReply {
  ticketId?: number | string;
  response?: SystemResult[] | null;
  responseMessage?: string;
}

export interface ResetReply {
  response?: SystemResult[] | null;
}

export interface ChangePasswordBody {
  currentPassword: string;
  newPasswords: { connectorId: number; newPassword: string }[];
}

export interface ChangePasswordReply {
  resultCode?: number;
  returnCode?: number;
  ticketId?: number | string;
  connectors?: SystemResult[] | null;
  resultMessages?: string[] | null;
  resultMessage?: string;
  message?: string;
}

/** One rule of the company's password policy. The server expects all fields back unchanged. */
export interface PasswordRule {
  ruleText: string;
  ruleSatisfied: boolean;
  [field: string]: unknown;
}
