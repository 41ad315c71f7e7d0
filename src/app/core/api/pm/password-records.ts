/** A target system, and the account that somebody has there. */
export interface Connector {
  connectorId: number;
  connectorName: string;
  /** The account's name on that system. */
  systemUserUserId?: string | null;
  messageCode?: string;
  iconImagePath?: string;
  /** Whether the person has chosen it. Whatever the server puts there is replaced. */
  status?: unknown;
}

/** How it went on one system. */
export interface ConnectorResult {
  connectorId: number;
  resultCode: number;
  resultMessage?: string;
}

export interface ConnectorsReply {
  response?: { allAccountInfo?: { systemConnectors?: Connector[] } };
}

export interface UnlockReply {
  ticketId?: number | string;
  response?: ConnectorResult[];
  responseMessage?: string;
}

export interface ResetReply {
  response?: ConnectorResult[];
}

export interface ChangePasswordBody {
  currentPassword: string;
  newPasswords: { connectorId: number; newPassword: string }[];
}

export interface ChangePasswordReply {
  resultCode?: number;
  returnCode?: number;
  ticketId?: number | string;
  connectors?: ConnectorResult[];
  resultMessages?: string[];
  resultMessage?: string;
  message?: string;
}

/** One rule of a company's password policy. It goes back to the server as it came. */
export interface PasswordRule {
  ruleText: string;
  ruleSatisfied: boolean;
  [field: string]: unknown;
}
