/*
 * Sends a decision on a request to the server and tells the user how it went. `decide` takes the
 * approver from the access token and the request from the message, posts both through
 * `performActionRequests`, then publishes the change and shows a success alert. Without a readable
 * token, or if the session has expired by the time an error is caught, it ends in
 * `reportUndecided` instead. Other errors are shown with the message's text as context.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { RecordChanges } from '../events/record-changes';
import { backgroundContext } from '../events/action-context';
import { EventService, SessionEvent } from '../events/event.service';
import { showError } from '../feedback/show-error';
import { UtilityService } from '../feedback/utility.service';
import { fillPath } from '../http/fill-path';
import { throwIfRefused, type ActionReply } from '../http/outcome';
import { changeRequestContext, toHttpParams } from '../http/request-options';
import { decodeAccessToken, type DecodedUserData } from '../session/access-token';
import { AuthService } from '../session/auth.service';
import { ApiPaths } from '../constants/api-paths';
import { AppMessages } from '../constants/app-messages';
import type { PushMessage } from './push-provider';
import { recordOf, textsOf, type RequestRecord } from './push-message';

/** Sends decisions that the user has entered directly in a phone's notification. */
@Service()
export class PushDecisions {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);
  private readonly changes = inject(RecordChanges);
  private readonly events = inject(EventService);
  private readonly utility = inject(UtilityService);

  async decide(message: PushMessage, decision: string, comment: string) {
    const user = decodeAccessToken(this.auth.getJwtToken());
    if (!user) return this.reportUndecided(message);
    const record = recordOf(message);
    const context = contextOf(message);
    try {
      // `recordOf` returns undefined if the ID is missing, zero or not a number. Throwing inside
      // the `try` shows this like a failed request.
      if (!record) throw new Error('The message has no request.');
      // The typed comment replaces the description from the message, because
      // `performActionRequests` sends `description` as the comment.
      const request = { ...record, description: comment };
      const sent = this.performActionRequests(false, request, decision, false, user);
      const reply = throwIfRefused(await firstValueFrom(sent));
      // Reached only if neither the request nor `throwIfRefused` has thrown. An empty reply, or
      // one without a ticket ID, counts as not queued.
      this.changes.publish({
        rows: [{ kind: 'request', id: record.id }],
        isQueued: !!reply?.ticketId,
      });
    } catch (error) {
      // Check the session first, because it may have expired while the request was running. The
      // user then learns that the decision wasn't sent, instead of seeing a general error.
      if (this.events.sessionUpdate.value === SessionEvent.Expired)
        return this.reportUndecided(message);
      return showError(this.utility, error, AppMessages.SOMETHING_WENT_WRONG, context);
    }
    // Any decision other than exactly "approve" gets the header "Denied" and no confetti.
    const isApproved = decision === 'approve';
    return this.utility.displayGenericAlert({
      type: 'success',
      header: isApproved ? 'Approved' : 'Denied',
      message: `${context.subject}\n${AppMessages.SUCCESS_REQUEST_DECISION}`,
      hasConfetti: isApproved,
    });
  }

  /**
   * Reports that a decision wasn't sent because the user isn't signed in. The message stays open
   * when they sign in, which a phone may do by itself.
   */
  reportUndecided(message: PushMessage) {
    const text = "This request wasn't decided, because you weren't signed in.";
    return this.utility.displayErrorAlert(text, undefined, true, contextOf(message));
  }

  /**
   * Nothing is sent until the caller subscribes to the returned observable, and each further
   * subscription would post the decision again. The request ID goes into both the URL and the
   * body.
   */
  performActionRequests(
    cc: boolean,
    { id, description }: RequestRecord,
    decision: string,
    adminMode: boolean,
    approver: DecodedUserData,
    ticketed = true,
  ) {
    const body = {
      requestId: id,
      decision,
      comment: description,
      approverDomain: approver.UserPrimaryDomain,
      approverName: approver.UserId,
      adminMode,
      evidences: [],
      isSensitive: false,
    };
    const url = this.auth.baseUrl + this.createUrl(ApiPaths.ACTION_RESULT, id);
    return this.http.post<ActionReply | null>(url, body, {
      params: toHttpParams({ ticketed, fireBaseToken: this.auth.getFirebaseToken(), cc }),
      context: changeRequestContext(),
    });
  }

  createUrl(path: string, requestId: number | string) {
    return fillPath(path, { request_id: requestId });
  }
}

/**
 * Names the message in alerts by its body, else its title, else its ID, as in "Request 42".
 * `textsOf` returns an empty string for a missing body, so this needs `||`: with `??`, the title
 * would never be used.
 */
function contextOf(message: PushMessage) {
  const { title, body } = textsOf(message);
  return backgroundContext(body || title || `Request ${recordOf(message)?.id ?? ''}`);
}
