import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { RecordChanges } from '../../events/record-changes';
import { toRequestBody } from '../../http/to-request-body';
import {
  Refusal,
  refuseWithServerText,
  requireResult,
  requireSuccessfulResponse,
} from '../../http/outcome';
import { changeRequestContext, loaderHeader } from '../../http/request-options';
import { withoutNullEntries } from '../../http/without-null-entries';
import { AuthService } from '../../session/auth.service';
import { SharedDataService } from '../../cache/shared-data.service';
import { ApiPaths } from '../../constants/api-paths';
import { AppMessages } from '../../constants/app-messages';
import {
  assignmentRecordKey,
  type Assignment,
  type AssignmentDecision,
  type AssignmentFlags,
  type AssignmentsDecision,
  type Attestation,
  type UploadedEvidence,
} from './assignment';

interface Reply<Result> {
  result?: Result;
  /** Error message if there is no result. */
  message?: string;
}

/** Adds an empty name if the reviewed access has been deleted since it was granted. */
function withEntitlement(assignment: Assignment): Assignment {
  return { ...assignment, entitlement: assignment.entitlement ?? { name: '' } };
}

/**
 * Client for access reviews, which run on a separate server. An assignment is the access of one
 * user that a reviewer or auditor must confirm or revoke.
 */
@Service()
export class AccessGovernanceService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly changes = inject(RecordChanges);

  /** Assignments that the signed-in user must decide on, as last loaded. */
  assignments: Assignment[] | undefined = [];
  /**
   * Assignments that the list passes to the bulk-decision page, so that this page doesn't load them
   * again. After a reload they are missing. The page then loads the assignments whose IDs are
   * stored in `bulkCandidates`.
   */
  assignmentsToEdit: Assignment[] | undefined = [];

  constructor() {
    inject(SharedDataService).onClear(() => this.clearData());
    onLogout(() => this.clearData());
  }

  clearData() {
    this.assignments = undefined;
    this.assignmentsToEdit = undefined;
  }

  /**
   * Removes decided assignments from all lists. Set `isQueued` if the server has only queued the
   * decision, because it may then still list the assignments for a while.
   */
  removeFromLists(decided: readonly Assignment[], isQueued = false) {
    this.assignments = this.assignments?.filter(
      ({ id }) => !decided.some((each) => each.id === id),
    );
    this.changes.publish({ rows: decided.map(assignmentRecordKey), isQueued });
  }

  getAssignments() {
    return this.get<Assignment[]>(ApiPaths.ACCESS_GOVERNANCE_ASSIGNMENTS, undefined, false).pipe(
      map((assignments) => assignments.map(withEntitlement)),
      tap((assignments) => (this.assignments = assignments)),
    );
  }

  getAssignment(id: number | string) {
    return this.get<Assignment>(ApiPaths.ACCESS_GOVERNANCE_ASSIGNMENTS, id).pipe(
      map(withEntitlement),
    );
  }

  getCampaignAssignments(campaignId: number | string) {
    const path = ApiPaths.ACCESS_GOVERNANCE_CAMPAIGN_ASSIGNMENTS;
    return this.get<Assignment[]>(path, campaignId).pipe(
      map((assignments) => assignments.map(withEntitlement)),
      catchError(refuseWithServerText),
    );
  }

  /**
   * Loads earlier decisions on the assignment. Unlike in other responses, there is no `result`
   * field: the response itself is the list.
   */
  getAttestationHistory(assignmentId: number | string) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_ATTESTATION_HISTORY, assignmentId);
    return this.http
      .get<Attestation[]>(url)
      .pipe(map(requireSuccessfulResponse), catchError(refuseWithServerText));
  }

  postDecision(decision: AssignmentDecision) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_DECISION);
    return this.http
      .post<Reply<unknown>>(url, decision, { context: changeRequestContext() })
      .pipe(catchError(refuseWithServerText));
  }

  /**
   * Sends one decision on several assignments. The response has an entry for each assignment.
   * `errorMessage` is null if the decision on this assignment was accepted.
   */
  postMultiDecision(decision: AssignmentsDecision) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_MULTI_DECISION);
    return this.http
      .post<{ errorMessage: string | null }[]>(url, decision, { context: changeRequestContext() })
      .pipe(catchError(refuseWithServerText));
  }

  /**
   * Saves whether the user has read or flagged the assignment. If the server doesn't respond, no
   * message is displayed.
   */
  changeAssignmentFlags(flags: AssignmentFlags & { idAssignment: number | string }) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_CHANGE_FLAGS);
    return this.http
      .post<unknown>(url, flags, { headers: loaderHeader(false) })
      .pipe(catchError(refuseWithServerText));
  }

  createEvidence(evidence: UploadedEvidence) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_EVIDENCE);
    return toRequestBody(evidence).pipe(
      switchMap((sent) =>
        this.http.post<Reply<number | string>>(url, sent, {
          // If there is no response, show that the upload failed. The default message says that the
          // change may have been made, but no decision has been sent yet.
          context: changeRequestContext(AppMessages.EVIDENCE_FAILED),
        }),
      ),
      catchError(refuseWithServerText),
    );
  }

  /**
   * Uploads files and returns their IDs in the same order. Fails if any upload fails, so that no
   * decision is sent without its evidence.
   */
  createEvidences(evidences: UploadedEvidence[]) {
    const uploads = evidences.map((evidence) =>
      this.createEvidence(evidence).pipe(
        map(({ result, message }) => {
          if (!result) throw new Refusal(message || AppMessages.EVIDENCE_FAILED);
          return result;
        }),
      ),
    );
    // `forkJoin` emits nothing for an empty array.
    return uploads.length ? forkJoin(uploads) : of([]);
  }

  private get<Result>(path: string, id?: number | string, showLoader = true) {
    return this.http
      .get<Reply<Result>>(this.url(path, id), { headers: loaderHeader(showLoader) })
      .pipe(map(requireResult), map(withoutNullEntries));
  }

  private url(path: string, id?: number | string) {
    const item = id === undefined ? '' : `/${encodeURIComponent(id)}`;
    return this.auth.agBaseUrl + path + item;
  }
}
