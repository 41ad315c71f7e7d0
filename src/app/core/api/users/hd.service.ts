import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { requireSuccessfulResponse, throwIfRefused } from '../../http/outcome';
import { changeRequestContext, loaderHeader, ticketOptions } from '../../http/request-options';
import { toOneByteBase64 } from '../../formats/one-byte-base64';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import type { MfaSessionResult } from '../mfa-session';
import type { UserPage } from './lcm.service';
import type { AccountRecord } from './user-record';

/** The caller: the user that a help-desk agent assists. Pages store this record as "targetUser". */
export class TargetUser {
  domain = '';
  userId = '';
  userGuid = '';
  email = '';
  displayName = '';
  connectors: AccountRecord[] = [];
}

export interface HelpDeskReply {
  returnCode?: number;
  resultCode?: number;
  message?: string;
  resultMessage?: string;
  resultMessages?: string[];
  ticketId?: string | number;
  connectorResults?: { resultCode: number; [field: string]: unknown }[];
}

export interface QuickResetOptions extends HelpDeskReply {
  allowPersonalPassword?: boolean;
  allowGeneratedPassword?: boolean;
  allowUserIdPassword?: boolean;
  forcePasswordChangeAtNextLoginOption?: number | boolean;
}

export interface QuickResetPasswords extends HelpDeskReply {
  defaultPassword?: string;
  generatedPassword?: string;
  userIdPassword?: string;
  personalPassword?: string;
  personalPasswordDisplay?: string;
}

export interface AuditLogPage extends HelpDeskReply {
  results?: {
    actionOccurred: string;
    adminDomain?: string;
    adminName?: string;
    userDomain?: string;
    userName?: string;
    description?: string;
  }[];
  maxPageNumber?: number;
}

/**
 * Client for the help desk. `userLookup` and the methods that use `read` throw an error if the
 * request fails or is refused. All other methods return refusals, because pages need their codes or
 * data. If the request fails, they emit only its error text, so call `isObject` before you read any
 * fields.
 */
@Service()
export class HdService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  /**
   * ID of the caller's MFA session. The session starts after the caller's identity has been
   * verified. Pages restore the ID from storage.
   */
  hdSessionId = '';
  /** The caller's accounts. The summary card of the caller loads them. */
  userConnectors: AccountRecord[] = [];
  /** Identifies the user whose accounts are in `userConnectors`, in the format of `personKey`. */
  accountOwner = '';

  constructor() {
    onLogout(() => {
      this.hdSessionId = '';
      this.userConnectors = [];
      this.accountOwner = '';
    });
  }

  /**
   * Searches for users whose name or ID contains the text. Agents without the permission to search
   * use `userLookup` instead.
   */
  searchUsers(connectorId: number, searchString: string, showLoader = false, pageNumber?: number) {
    return this.post<UserPage>(
      ApiPaths.HELPDESK_SEARCH_USERS,
      { connectorId, searchString, listOfGuidsToExcludeFromResults: [], pageNumber },
      { headers: loaderHeader(showLoader) },
    );
  }

  /**
   * Loads the user with exactly this domain and user ID. Throws an error unless the server confirms
   * that this user exists.
   */
  userLookup(domain: string, userId: string) {
    return this.post<HelpDeskReply & { userGuid?: string; email?: string }>(
      ApiPaths.HELPDESK_TARGET_USER_LOOKUP,
      { domain, userId },
    ).pipe(map((reply) => throwIfRefused(reply)));
  }

  /** Starts the MFA session in which the caller's identity is verified. "HD" is "help desk". */
  getHDAuthSession(domain: string, userId: string, userGuid: string, showLoader = false) {
    return this.post<MfaSessionResult>(
      ApiPaths.HELPDESK_INIT_AUTH_SESSION,
      { domain, userId, userGuid },
      { headers: loaderHeader(showLoader) },
    );
  }

  getMfaPickList(domain: string, userId: string, userGuid: string, showLoader = false) {
    return this.post<MfaSessionResult>(
      ApiPaths.HELPDESK_GET_PICKLIST,
      this.inSession(domain, userId, userGuid),
      { headers: loaderHeader(showLoader) },
    );
  }

  postMfaStep(domain: string, userId: string, userGuid: string, step: unknown) {
    return this.post<MfaSessionResult>(ApiPaths.HELPDESK_MFA_STEP, {
      ...this.inSession(domain, userId, userGuid),
      request: step,
    });
  }

  /**
   * Verifies a caller who hasn't enrolled any authentication method. The server compares the two
   * answers with the caller's directory entry.
   */
  postAlternativeStep(body: {
    domain: string;
    userId: string;
    userGuid: string;
    HelpDeskADVerificationField1Answer?: string;
    HelpDeskADVerificationField2Answer?: string;
  }) {
    return this.post<MfaSessionResult>(ApiPaths.HELPDESK_MFA_STEP, body);
  }

  /** Sets a new password. Pass the password as typed, and check it with `isOneByte` first. */
  changePassword(
    domain: string,
    userId: string,
    userGuid: string,
    newPassword: string,
    ticketed = true,
  ) {
    return this.post<HelpDeskReply>(
      ApiPaths.HELPDESK_CHANGE_PASSWORD,
      {
        ...this.inSession(domain, userId, userGuid),
        newPassword: toOneByteBase64(newPassword),
      },
      this.ticket(ticketed),
    );
  }

  /** Loads which kinds of passwords the agent may set, such as a generated one. */
  quickPasswordResetOptions(domain: string, userId: string, userGuid: string) {
    return this.post<QuickResetOptions>(
      ApiPaths.HELPDESK_GET_QUICK_PASSWORD_RESET_OPTIONS,
      this.inSession(domain, userId, userGuid),
    );
  }

  /** Loads the proposed passwords. */
  quickPasswordResetData(domain: string, userId: string, userGuid: string) {
    return this.post<QuickResetPasswords>(
      ApiPaths.HELPDESK_GET_QUICK_PASSWORD_DATA,
      this.inSession(domain, userId, userGuid),
    );
  }

  /** Sets a new password. Pass the password in Base64. (`changePassword` expects plain text.) */
  quickResetPassword(
    domain: string,
    userId: string,
    userGuid: string,
    newPassword: string,
    mustReset: boolean,
    ticketed = true,
  ) {
    return this.post<HelpDeskReply>(
      ApiPaths.HELPDESK_QUICK_PASSWORD_RESET,
      {
        ...this.inSession(domain, userId, userGuid),
        newPassword,
        MustResetPasswordNextLogin: mustReset,
      },
      this.ticket(ticketed),
    );
  }

  unlockAccount(domain: string, userId: string, userGuid: string, ticketed = true) {
    return this.post<HelpDeskReply>(
      ApiPaths.HELPDESK_UNLOCK_ACCOUNT,
      this.inSession(domain, userId, userGuid),
      this.ticket(ticketed),
    );
  }

  /** Loads the user's account name on each system. */
  getAccountMappedIds(domain: string, userId: string, userGuid: string) {
    return this.read<HelpDeskReply & { mappedIds?: Record<string, string> }>(
      ApiPaths.HELPDESK_GET_MAPPED_IDS,
      { domain, userId, userGuid },
    );
  }

  getAccountInfo(domain: string, userId: string, userGuid: string) {
    return this.read(ApiPaths.HELPDESK_GET_ACCOUNT_INFO, { domain, userId, userGuid });
  }

  getAuditLogData(
    domain: string,
    userId: string,
    userGuid: string,
    startDate: string,
    endDate: string,
    itemsPerPage: number,
    pageNumber: number,
    showLoader = false,
  ) {
    return this.post<AuditLogPage>(
      ApiPaths.HELPDESK_GET_AUDIT_DATA,
      { domain, userId, userGuid, startDate, endDate, pageNumber, itemsPerPage },
      { headers: loaderHeader(showLoader) },
    );
  }

  sendEnrollInvitation(domain: string, userId: string, userGuid: string, email: string) {
    const body = { domain, userId, userGuid, email, languageKey: 'en' };
    return this.post<HelpDeskReply>(ApiPaths.HELPDESK_SEND_ENROLL_INVITATION, body, {
      context: changeRequestContext(),
    });
  }

  unenrollUser(domain: string, userId: string, userGuid: string) {
    return this.post<HelpDeskReply>(
      ApiPaths.HELPDESK_UNENROLL_USER,
      this.inSession(domain, userId, userGuid),
      { context: changeRequestContext() },
    );
  }

  getAvailableDomains() {
    return this.http.get(this.auth.baseUrl + ApiPaths.HELPDESK_GET_DOMAINS);
  }

  private inSession(domain: string, userId: string, userGuid: string) {
    return { domain, userId, userGuid, authSessionId: this.hdSessionId };
  }

  private read<Reply>(path: string, body: object) {
    return this.post<Reply>(path, body).pipe(map(requireSuccessfulResponse));
  }

  private post<Reply>(path: string, body: object, options = {}) {
    return this.http.post<Reply>(this.auth.baseUrl + path, body, options);
  }

  private ticket(ticketed: boolean) {
    return ticketOptions(ticketed, this.auth);
  }
}
