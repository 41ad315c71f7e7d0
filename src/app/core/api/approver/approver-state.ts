import { HttpClient } from '@angular/common/http';
import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import {
  affects,
  RecordChanges,
  withRecordChange,
  type RecordChange,
  type RecordKey,
} from '../../events/record-changes';
import { requireSuccessfulResponse } from '../../http/outcome';
import { loaderHeader, toHttpParams } from '../../http/request-options';
import { AuthService } from '../../session/auth.service';
import { SharedDataService } from '../../cache/shared-data.service';
import { savedDraft } from '../../storage/draft-store';
import { StorageService } from '../../storage/storage.service';
import { StorageKeys } from '../../constants/storage-keys';
import { ApproverFilterMetadata } from './approver-filter';
import { ApproverSettings } from './approver-settings';
import { copyOfFilter, GrantorAgFilterMetadata } from './grantor-ag-filter';
import { requestRecordKey, type ApproverRequest, type FulfilmentRequest } from './request-record';

export interface RequestCategory {
  type: number | null;
  itemType: number | null;
  friendlyTypeName: string;
  count: number;
}

export interface ApproverListResult {
  requests: readonly ApproverRequest[];
  /** Number of matching requests on all pages. */
  totalCount: number;
  typeCount: RequestCategory[];
}

export interface FulfilmentListResult {
  allRequests: FulfilmentRequest[];
  /**
   * Options of the list's filter. `type` is 0 or 5 for users, 1 for categories, 11 for actions, and
   * 12 for campaigns.
   */
  distinctRequests: {
    type: number;
    items?: unknown[];
    requestTypeItems?: { requestTypeId: string; requestTypeName: string; count: number }[];
  }[];
  requestCount: number;
  uniqueCount: number;
  maxPageNumber: number;
}

/**
 * URLs of the inbox and of the legacy access reviews. The filters of both lists are stored as
 * drafts under their URLs.
 */
const [INBOX, OLD_REVIEWS] = ['/approver/requests', '/ag/v2/assignments'];

/**
 * Time in ms for which lists hide a request after its decision was queued. The server may still
 * return the request until it has carried out the decision.
 */
const QUEUE_TIME = 60_000;

/**
 * Data that the pages for approvers and grantors share. To change the value of a signal, set a new
 * object or array. Templates don't notice changes within a value.
 */
export class ApproverState {
  protected readonly http = inject(HttpClient);
  protected readonly auth = inject(AuthService);
  private readonly changes = inject(RecordChanges);
  private readonly storage = inject(StorageService);

  /**
   * Filter of the inbox. It's a draft, and drafts are cleared when the user opens the page from the
   * menu.
   */
  readonly approverFilterMetadata = savedDraft(() => INBOX).field(
    'filter',
    (): Readonly<ApproverFilterMetadata> => new ApproverFilterMetadata(),
    { memoryOnly: true },
  );
  /**
   * The list that `grantorAgFilterMetadata` filters: the legacy access reviews ("ag") or the
   * grantors' work queue ("grantor").
   */
  readonly filteredList = signal<'grantor' | 'ag' | undefined>(undefined);
  /**
   * Filter of the list that `filteredList` names. Users open the work queue from the inbox, so its
   * filter is stored with the filter of the inbox.
   */
  readonly grantorAgFilterMetadata = savedDraft(() =>
    this.filteredList() === 'ag' ? OLD_REVIEWS : INBOX,
  ).field(
    'further filter',
    (): Readonly<GrantorAgFilterMetadata> =>
      copyOfFilter({ requestState: this.filteredList() ?? 'request' }),
    { memoryOnly: true },
  );
  private readonly unreadSettings = new ApproverSettings();
  /** Undefined after the settings have been cleared, until a page loads them again. */
  readonly approverSettings = signal<ApproverSettings | undefined>(this.unreadSettings);
  /** Requests in the inbox. The pages that the user opens from the inbox need this list, too. */
  approverListData: ApproverListResult | undefined;
  /**
   * Last loaded rows of the grantors' work queue or of the legacy access reviews ("Ag"), whichever
   * the user opened last. Includes the page size and the filter with which they were loaded.
   */
  grantorAgListData:
    | (Partial<FulfilmentListResult> & {
        pageSize?: number;
        filter?: Readonly<GrantorAgFilterMetadata>;
      })
    | undefined;
  /**
   * Requests that the user has decided on. Lists hide them, because the server may still return
   * them.
   */
  private readonly requestIdsToHide = signal<readonly (RecordKey & { until: number })[]>([]);

  constructor() {
    this.changes.changed
      .pipe(takeUntilDestroyed())
      .subscribe((recordChange) => this.updateStoredLists(recordChange));
    this.changes.outcomeUnknown
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.approverListData = this.grantorAgListData = undefined));
    const shared = inject(SharedDataService);
    shared.onClear(() => this.clearApproverData());
    shared.onMainMenu(() => (this.grantorAgListData = undefined));
    onLogout(() => {
      this.clearApproverData();
      this.approverListData = undefined;
      this.requestIdsToHide.set([]);
    });
  }

  /** Clears the settings and the legacy access reviews so that the next page loads them again. */
  clearApproverData() {
    this.approverSettings.set(undefined);
    this.grantorAgListData = undefined;
  }

  /** Returns whether the settings have been loaded. Until then, each setting is false. */
  hasSettings() {
    const settings = this.approverSettings();
    return !!settings && settings !== this.unreadSettings;
  }

  /**
   * Removes decided requests from all lists. Set `isQueued` if the server has only queued the
   * decision, because it may then still list the requests for a while.
   */
  removeFromLists(rows: readonly (ApproverRequest | FulfilmentRequest)[], isQueued: boolean) {
    this.changes.publish({ rows: rows.map(requestRecordKey), isQueued });
  }

  hideWhileQueued(kind: RecordKey['kind'], ids: readonly RecordKey['id'][]) {
    const until = Date.now() + QUEUE_TIME;
    this.requestIdsToHide.update((hidden) => [
      ...hidden.filter((each) => each.until > Date.now()),
      ...ids.map((id) => ({ kind, id, until })),
    ]);
  }

  isHidden(kind: RecordKey['kind'], id: RecordKey['id']) {
    return this.requestIdsToHide().some(
      (each) => each.kind === kind && each.id === id && each.until > Date.now(),
    );
  }

  /** Updates a request in all lists after a page has changed it. */
  changeRow(row: FulfilmentRequest, change: Partial<FulfilmentRequest>) {
    this.changes.publish({ rows: [requestRecordKey(row)], change });
  }

  /** Updates the stored lists so that no page starts with requests that are already decided. */
  private updateStoredLists(recordChange: RecordChange) {
    const { approverListData: inbox, grantorAgListData: items } = this;
    if (inbox) {
      const requests = withRecordChange(inbox.requests, recordChange, requestRecordKey);
      const totalCount = inbox.totalCount - (inbox.requests.length - requests.length);
      this.approverListData = { ...inbox, requests, totalCount };
    }
    if (items?.allRequests) {
      const { allRequests: rows, requestCount = rows.length } = items;
      const allRequests = withRecordChange(rows, recordChange, requestRecordKey);
      const left = rows.length - allRequests.length;
      this.grantorAgListData = { ...items, allRequests, requestCount: requestCount - left };
    }
    if (recordChange.change) return;
    if (recordChange.isQueued)
      for (const { kind, id } of recordChange.rows) this.hideWhileQueued(kind, [id]);
    const key = StorageKeys.APPROVER_DETAIL;
    const detail = this.storage.localGet<{ request?: ApproverRequest | FulfilmentRequest }>(key);
    if (detail?.request && affects(recordChange, requestRecordKey(detail.request)))
      this.storage.localRemove(key);
    const decided = recordChange.rows.filter(({ kind }) => kind === 'request').length;
    this.auth.openDistinctRequests.update((count) => count && Math.max(0, count - decided));
  }

  /** Sets a new inbox filter that differs from the current one only in `changes`. */
  changeFilter(changes: Partial<ApproverFilterMetadata>) {
    const filter = new ApproverFilterMetadata();
    filter.initialize({ ...this.approverFilterMetadata(), ...changes });
    this.approverFilterMetadata.set(filter);
  }

  /**
   * Sends a GET request, and throws an error if the server refuses it. If `showLoader` is omitted,
   * the loading overlay is displayed.
   */
  protected get<Reply>(
    path: string,
    query: Parameters<typeof toHttpParams>[0],
    showLoader?: boolean,
  ) {
    return this.http
      .get<Reply>(this.auth.baseUrl + path, {
        params: toHttpParams(query),
        headers: showLoader === undefined ? {} : loaderHeader(showLoader),
      })
      .pipe(
        // An empty response isn't always an error: it can mean that a work item is done.
        map((reply) => reply && requireSuccessfulResponse(reply)),
      );
  }
}
