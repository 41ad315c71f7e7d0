/*
 * Builds and sends the requests that read and change users' accounts, profiles and direct reports.
 * Many reads share the private `get`, which adds query parameters and the loader header and passes
 * the reply to `requireSuccessfulResponse`. An immediate change names its target in the URL, while
 * a filed request names it in the body, through `accountRequest` or `profileRequest`. Both kinds
 * take their HTTP options from `ticket` and emit the `ActionReply` unchecked, so callers have to
 * inspect it. The class holds no data of its own: base URL and server version come from
 * `AuthService`.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { readRows } from '../../formats/read-file';
import { fillPath } from '../../http/fill-path';
import { requireResponse, requireSuccessfulResponse, type ActionReply } from '../../http/outcome';
import {
  changeRequestContext,
  loaderHeader,
  EXTRA_TIMEOUT,
  toHttpParams,
  ticketOptions,
} from '../../http/request-options';
import { withoutNullEntries } from '../../http/without-null-entries';
import type { PersonId } from '../../people/user.service';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import {
  accountRequest,
  deleteBody,
  enabledStateBody,
  profileRequest,
  type UserActionRequest,
} from './account-actions';
import type {
  BasicUserData,
  AccountsReply,
  ProfileAttribute,
  UserReference,
  UserRow,
} from './user-record';

export interface ExpirationRow {
  domain: string;
  userId: string;
  expirationIsoDateTime: string;
  /** Result of the change to this row, from the server's response. */
  resultCode?: number;
}

export interface UserPage {
  responseCode?: number;
  message?: string;
  userList: UserRow[];
  maxPageNumber: number;
}

/**
 * Every level is optional, so a reader must handle a missing `response`, a missing `canUse` and
 * missing flags.
 */
export interface UserOperations {
  response?: {
    canUse?: Record<string, boolean>;
    canRequestUpdateProfile?: boolean;
    canUpdateProfile?: boolean;
    canRequestUpdateDirectReports?: boolean;
    canUpdateDirectReports?: boolean;
  };
}

export interface DirectReportChange {
  directReportGuidsToAdd: UserReference[];
  directReportGuidsToRemove: UserReference[];
}

/**
 * The same type is loaded and saved. The index signature lets additional fields of a loaded entry
 * travel back to the server when the entry is saved.
 */
export interface SecurityAnswer {
  questionIndex: number;
  answerHash: string;
  [field: string]: unknown;
}

/** Additional time in ms that the server may take for each row of a file. */
const TIME_FOR_ROW = 200;

/**
 * Returns whether `version` is at least `first`. Versions are compared as text, because the
 * servers' vendor does the same. So "9.0" counts as newer than "11.0".
 */
export function isServerAtLeast(version: string, first: string) {
  // The first differing character decides. For example, "11.0.3" counts as at least "11.0.27280",
  // because "3" sorts after "2", and the length of the number plays no part.
  return version >= first;
}

/**
 * Client for user accounts, profiles and direct reports. Most changes have two methods: one carries
 * out the change immediately, and the other files a request for it. To find out whether a change to
 * a profile or to direct reports was refused, call `refusalText`.
 */
@Service()
export class LcmService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  createUrl(path: string, { domain, userId }: PersonId) {
    return fillPath(path, { domain, userId });
  }

  getAvailableUsers(
    connectorId: number,
    searchString: string,
    pageNumber = 1,
    sort?: string,
    showLoader = true,
    usersPerPage = 10,
  ) {
    // If `sort` is undefined, JSON serialization leaves it out of the body. Without further
    // arguments, the call asks for page 1 with 10 users and shows the loader.
    return this.http
      .post<UserPage>(
        this.url(ApiPaths.GET_AVAILABLE_USERS_BY_CONNECTOR_ID),
        { connectorId, searchString, sort, usersPerPage, pageNumber },
        { headers: loaderHeader(showLoader) },
      )
      .pipe(map(requireSuccessfulResponse));
  }

  /**
   * Loads the operations that the signed-in user may perform on another user. Accepts responses with
   * an error code, because most actions don't depend on these operations.
   */
  getUserOperationByUserId(domain: string, userId: string) {
    // By the text comparison, "11.0.28000" selects the new path, and "10.5" the old one, because
    // "0" sorts before "1" at the second character.
    const path = isServerAtLeast(this.auth.vondVersion, '11.0.27280')
      ? ApiPaths.NEW_GET_USER_SPECIFIC_OPERATION
      : ApiPaths.GET_USER_SPECIFIC_OPERATION;
    // The slash is added here because `url` joins base URL and path without a separator. The other
    // methods pass their paths as they stand.
    return this.http
      .post<UserOperations>(this.url(`/${path}`), { domain, userId })
      .pipe(map(requireResponse));
  }

  getAvailableSecurityQuestions() {
    return this.get<{ questions: { questionId: number; question: string }[] }>(
      ApiPaths.GET_AVAILABLE_SECURITY_QUESTIONS,
    );
  }

  getSecurityQuestionsAndAnswers() {
    return this.get<SecurityAnswer[]>(ApiPaths.GET_SECURITY_QUESTIONS_AND_ANSWERS);
  }

  /** Saves the answers to the user's security questions. The response is only a return code. */
  updateSecurityQuestionsAndAnswers(entries: SecurityAnswer[]) {
    // Loading and saving share one path. The HTTP method tells them apart:
    // `getSecurityQuestionsAndAnswers` sends a GET, this a POST.
    const url = this.url(ApiPaths.GET_SECURITY_QUESTIONS_AND_ANSWERS);
    return this.http.post<number>(url, entries, { context: changeRequestContext() });
  }

  getUserProfileData(domain: string, userId: string, showLoader = true) {
    const query = { domain, userId };
    return this.get<Record<string, ProfileAttribute<unknown>>>(
      ApiPaths.GET_USER_PROFILE_DATA,
      query,
      showLoader,
    );
  }

  getBasicUserData(domain: string, userId: string, showLoader = false) {
    return this.get<BasicUserData>(ApiPaths.GET_BASIC_USER_DATA, { domain, userId }, showLoader);
  }

  getAvailableCountries() {
    return this.get<{ value: string; text: string }[]>(ApiPaths.GET_AVAILABLE_COUNTRIES);
  }

  getUserDirectReports(domain: string, userId: string, showLoader = false) {
    return this.get<UserRow[]>(ApiPaths.GET_USER_DIRECT_REPORTS, { domain, userId }, showLoader);
  }

  updateUserProfile(target: UserActionRequest, attributes: object, ticketed = true) {
    // Only `domain` and `userId` of the target are used, for the URL. Its justification and
    // scheduled time aren't sent, so the change can't be postponed this way.
    const url = this.url(ApiPaths.UPDATE_USER_PROFILE_WITHOUT_REQUEST, target);
    return this.http.patch<ActionReply>(url, attributes, this.ticket(ticketed));
  }

  updateUserProfileRequest(target: UserActionRequest, attributes: object, ticketed = true) {
    const url = this.url(ApiPaths.UPDATE_USER_PROFILE_WITH_REQUEST);
    // The schedule comes from `profileRequest`: a filled `mainSchDateTime` sets
    // `scheduledOperation` to true. The attributes sit under `userData` here, whereas
    // `updateUserProfile` sends them as the whole body.
    const body = { ...profileRequest(target), userData: attributes };
    return this.http.post<ActionReply>(url, body, this.ticket(ticketed));
  }

  updateDirectReports(
    target: UserActionRequest,
    guidsToChange: DirectReportChange,
    ticketed = true,
  ) {
    const url = this.url(ApiPaths.UPDATE_DIRECT_REPORTS_WITHOUT_REQUEST, target);
    return this.http.patch<ActionReply>(url, guidsToChange, this.ticket(ticketed));
  }

  updateDirectReportsRequest(
    target: UserActionRequest,
    guidsToChange: DirectReportChange,
    ticketed = true,
  ) {
    const url = this.url(ApiPaths.UPDATE_DIRECT_REPORTS_WITH_REQUEST);
    // The shorthand makes the parameter's name a key of the body, so renaming `guidsToChange`
    // would change what the server receives.
    const body = { ...profileRequest(target), guidsToChange };
    return this.http.post<ActionReply>(url, body, this.ticket(ticketed));
  }

  getUsersByGuidData(entries: UserReference[]) {
    return this.http
      .post<UserRow[]>(this.url(ApiPaths.GET_USERS_BY_GUID), entries)
      .pipe(map(requireSuccessfulResponse));
  }

  getConnectors(user: PersonId) {
    // `createUrl` has already filled in the user, so `get` only has to prepend the base URL.
    // Unlike `getUserConnectors` of `ConnectorService`, this method doesn't itself check that
    // `response` is present.
    return this.get<AccountsReply>(this.createUrl(ApiPaths.GET_USER_CONNECTORS, user));
  }

  checkLW() {
    return this.http.get(this.url(ApiPaths.CHECK_LW_PERMISSIONS));
  }

  checkLM() {
    return this.http.get(this.url(ApiPaths.CHECK_LM_PERMISSIONS));
  }

  enableAccountWithoutRequest(target: UserActionRequest, ticketed = true) {
    const url = this.url(ApiPaths.ENABLE_ACCOUNT_WITHOUT_REQUEST, target);
    // When enabling, `enabledStateBody` sends 0 as `disableTypeEnum` and ignores the target's
    // `reasonId`. The scheduled time is still sent, but the justification isn't.
    return this.http.patch<ActionReply>(url, enabledStateBody(target, true), this.ticket(ticketed));
  }

  enableAccountWithRequest(target: UserActionRequest, ticketed = true) {
    const url = this.url(ApiPaths.ENABLE_ACCOUNT_WITH_REQUEST);
    const enabledStateRequestDto = enabledStateBody(target, true);
    // The schedule and the connectors are inside `enabledStateRequestDto`, because
    // `accountRequest` adds only the user and the justification. The variable's name is also the
    // key in the body.
    const body = { ...accountRequest(target), enabledStateRequestDto };
    return this.http.post<ActionReply>(url, body, this.ticket(ticketed));
  }

  disableAccountWithoutRequest(target: UserActionRequest, ticketed = true) {
    const url = this.url(ApiPaths.DISABLE_ACCOUNT_WITHOUT_REQUEST, target);
    // Here `disableTypeEnum` is the target's `reasonId`. If no reason was chosen, the value is
    // undefined and JSON serialization omits the field.
    const body = enabledStateBody(target, false);
    return this.http.patch<ActionReply>(url, body, this.ticket(ticketed));
  }

  disableAccountWithRequest(target: UserActionRequest, ticketed = true) {
    const url = this.url(ApiPaths.DISABLE_ACCOUNT_WITH_REQUEST);
    const enabledStateRequestDto = enabledStateBody(target, false);
    const body = { ...accountRequest(target), enabledStateRequestDto };
    return this.http.post<ActionReply>(url, body, this.ticket(ticketed));
  }

  deleteAccountWithoutRequest(target: UserActionRequest, ticketed = true) {
    const url = this.url(ApiPaths.DELETE_ACCOUNT_WITHOUT_REQUEST, target);
    // Angular's `delete` has no body parameter, so the body goes into the options, next to those
    // from `ticket`. It can carry two times: `mainSchDateTime` for disabling the account and
    // `secSchDateTime` for deleting it.
    return this.http.delete<ActionReply>(url, {
      body: deleteBody(target),
      ...this.ticket(ticketed),
    });
  }

  deleteAccountWithRequest(target: UserActionRequest, ticketed = true) {
    const url = this.url(ApiPaths.DELETE_ACCOUNT_WITH_REQUEST);
    const body = { ...accountRequest(target), deleteUserRequestDto: deleteBody(target) };
    return this.http.post<ActionReply>(url, body, this.ticket(ticketed));
  }

  /**
   * The additional time grows with the file: 50 rows add 50 × 200 = 10,000 ms, and an empty list
   * adds 0.
   */
  batchChangeAccountExpiration(body: { userList: ExpirationRow[] }) {
    const url = this.url(ApiPaths.BATCH_CHANGE_ACCOUNT_EXPIRATION);
    // Wait longer for the response. It lists the dates that couldn't be changed, and this list
    // can't be loaded later.
    const context = changeRequestContext().set(EXTRA_TIMEOUT, body.userList.length * TIME_FOR_ROW);
    // The reply doesn't pass through `requireSuccessfulResponse`, so callers have to read the
    // result codes of the reply and of its `users` themselves.
    return this.http
      .post<ActionReply & { users?: ExpirationRow[] }>(url, body, { context })
      .pipe(map(withoutNullEntries));
  }

  /** Reads the rows of a file without sending them, because the user reviews them first. */
  async batchCAEprocessFile(file: Blob) {
    const { rows, lines, rejectedLines } = await readRows(file);
    // Fields are matched by position: domain, user ID, then date. Further fields of a row are
    // dropped, and `resultCode` stays unset until the server has replied.
    const users = rows.map(([domain, userId, expirationIsoDateTime]): ExpirationRow => ({
      domain,
      userId,
      expirationIsoDateTime,
    }));
    return { users, lines, rejectedLines };
  }

  /**
   * Callers that pass only a path send no query values and show the loader. To load in the
   * background, pass false as the third argument.
   */
  private get<Reply>(path: string, query = {}, showLoader = true) {
    return this.http
      .get<Reply>(this.url(path), {
        params: toHttpParams(query),
        headers: loaderHeader(showLoader),
      })
      .pipe(map(requireSuccessfulResponse));
  }

  private url(path: string, user?: PersonId) {
    // Without a user, the path is used unchanged, so a path with placeholders needs the user here
    // or must be filled beforehand, as in `getConnectors`. A `UserActionRequest` can be passed
    // directly, because it has both `domain` and `userId`.
    return this.auth.baseUrl + (user ? this.createUrl(path, user) : path);
  }

  private ticket(ticketed: boolean) {
    return ticketOptions(ticketed, this.auth);
  }
}
