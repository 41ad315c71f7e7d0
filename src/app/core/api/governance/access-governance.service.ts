import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { RecordChanges } from '../../events/record-changes';
import { longBody } from '../../http/long-body';
import { isReply, Refusal, refuseWithServerText } from '../../http/outcome';
import { asChange, loaderHeader } from '../../http/request-options';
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
  /** Why there is no result. */
  message?: string;
}

/** What was once granted may have been deleted since, and lists may have gaps. */
function readable(assignment: Assignment): Assignment {
  const { connectorAttributes, entitlement, request } = assignment;
  return {
    ...assignment,
    entitlement: entitlement ?? { name: '' },
    connectorAttributes: connectorAttributes?.filter(isReply),
    request: request && { ...request, workflows: request.workflows?.filter(isReply) },
  };
}

function readableList(reply: Reply<Assignment[]>) {
  return Array.isArray(reply?.result)
    ? { ...reply, result: reply.result.filter(isReply).map(readable) }
    : reply;
}

/** Reviews of who may do what, on a server of their own. */
@Service()
export class AccessGovernanceService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly changes = inject(RecordChanges);

  /** All that wait for the person, as they were last loaded. */
  assignments: Assignment[] | undefined = [];
  /** What the list hands to the page of many. */
  assignmentsToEdit: Assignment[] | undefined = [];

  constructor() {
    inject(SharedDataService).onClear(() => this.clearData());
    onLogout(() => this.clearData());
  }

  clearData() {
    this.assignments = undefined;
    this.assignmentsToEdit = undefined;
  }

  /** Takes what was decided off all lists. The server may still list what it has queued. */
  removeFromLists(decided: readonly Assignment[], isQueued = false) {
    this.assignments = this.assignments?.filter(
      ({ id }) => !decided.some((each) => each.id === id),
    );
    this.changes.publish({ rows: decided.map(assignmentRecordKey), isQueued });
  }

  getAssignments() {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_ASSIGNMENTS);
    return this.http.get<Reply<Assignment[]>>(url, { headers: loaderHeader(false) }).pipe(
      map(readableList),
      tap(({ result }) => (this.assignments = result)),
    );
  }

  getAssignment(id: number | string) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_ASSIGNMENTS, id);
    return this.http
      .get<Reply<Assignment>>(url)
      .pipe(map((reply) => (reply?.result ? { ...reply, result: readable(reply.result) } : reply)));
  }

  getCampaignAssignments(campaignId: number | string) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_CAMPAIGN_ASSIGNMENTS, campaignId);
    return this.http
      .get<Reply<Assignment[]>>(url)
      .pipe(map(readableList), catchError(refuseWithServerText));
  }

  /** The bare list. */
  getAttestationHistory(assignmentId: number | string) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_ATTESTATION_HISTORY, assignmentId);
    return this.http.get<Attestation[]>(url).pipe(catchError(refuseWithServerText));
  }

  postDecision(decision: AssignmentDecision) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_DECISION);
    return this.http
      .post<Reply<unknown>>(url, decision, { context: asChange() })
      .pipe(catchError(refuseWithServerText));
  }

  /** An outcome for each assignment. One is accepted when its `errorMessage` is null. */
  postMultiDecision(decision: AssignmentsDecision) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_MULTI_DECISION);
    return this.http
      .post<{ errorMessage: string | null }[]>(url, decision, { context: asChange() })
      .pipe(catchError(refuseWithServerText));
  }

  /** Nobody waits for it, nor is told where no answer comes. */
  changeAssignmentFlags(flags: AssignmentFlags & { idAssignment: number | string }) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_CHANGE_FLAGS);
    return this.http
      .post<unknown>(url, flags, { headers: loaderHeader(false) })
      .pipe(catchError(refuseWithServerText));
  }

  createEvidence(evidence: UploadedEvidence) {
    const url = this.url(ApiPaths.ACCESS_GOVERNANCE_EVIDENCE);
    return longBody(evidence).pipe(
      switchMap((sent) =>
        this.http.post<Reply<number | string>>(url, sent, {
          // No decision has gone out yet: whoever tries again does nothing twice.
          context: asChange(AppMessages.EVIDENCE_FAILED),
        }),
      ),
      catchError(refuseWithServerText),
    );
  }

  /** The ids in the order of the files. Fails when one of them isn't taken, so that no decision goes without it. */
  createEvidences(evidences: UploadedEvidence[]) {
    const uploads = evidences.map((evidence) =>
      this.createEvidence(evidence).pipe(
        map(({ result, message }) => {
          if (!result) throw new Refusal(message || AppMessages.EVIDENCE_FAILED);
          return result;
        }),
      ),
    );
    // Of no requests, `forkJoin` says nothing.
    return uploads.length ? forkJoin(uploads) : of([]);
  }

  private url(path: string, id?: number | string) {
    const item = id === undefined ? '' : `/${encodeURIComponent(id)}`;
    return this.auth.agBaseUrl + path + item;
  }
}
