/** A target system, and the account that somebody has there. */
export interface Connector {
  connectorId: number;
  connectorName: string;
  /** The account's name on that system. */
  systemUserUserId?: string | null;
  messageCode?: string;
  iconImagePath?: string;
  /** Pages set it to true for the systems that were chosen, whatever the server has put there. */
  status?: unknown;
  /** The sub-module of the menu entry for which the user selected the system. */
  selectedFor?: string;
}

/** How it went on one system. */
export interface ConnectorResult {
  connectorId: number;
  resultCode: number;
  resultMessage?: string;
}

export interface ConnectorsReply {
  response?: { allAccountInfo?: { systemConnectors?: Connector[] | null } };
}

export interface UnlockReply {
  ticketId?: number | string;
  response?: ConnectorResult[] | null;
  responseMessage?: string;
}

export interface ResetReply {
  response?: ConnectorResult[] | null;
}

export interface ChangePasswordBody {
  currentPassword: string;
  newPasswords: { connectorId: number; newPassword: string }[];
}

export interface ChangePasswordReply {
  resultCode?: number;
  returnCode?: number;
  ticketId?: number | string;
  connectors?: ConnectorResult[] | null;
  resultMessages?: string[] | null;
  resultMessage?: string;
  message?: string;
}

/** One rule of a company's password policy. It goes back to the server as it came. */
export interface PasswordRule {
  ruleText: string;
  ruleSatisfied: boolean;
  [field: string]: unknown;
}
