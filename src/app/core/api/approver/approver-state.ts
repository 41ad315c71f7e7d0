import { HttpClient } from '@angular/common/http';
import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { onLogout } from '../../events/on-logout';
import {
  affects,
  RecordChanges,
  type RecordChange,
  type RecordKey,
} from '../../events/record-changes';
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
  /** How many match on all pages. */
  totalCount: number;
  typeCount: RequestCategory[];
}

export interface FulfilmentListResult {
  allRequests: FulfilmentRequest[];
  /** Users (types 0 and 5), categories (1), actions (11) and campaigns (12) to filter by. */
  distinctRequests: {
    type: number;
    items?: unknown[];
    requestTypeItems?: { requestTypeId: string; requestTypeName: string; count: number }[];
  }[];
  requestCount: number;
  uniqueCount: number;
  maxPageNumber: number;
}

/** The lists that menus open. */
const [INBOX, OLD_REVIEWS] = ['/approver/requests', '/ag/v2/assignments'];

/** How long the server may still list what it has queued a decision on. */
const QUEUE_TIME = 60_000;

/** What the pages that handle requests share. What templates read is a signal; replace it, don't change it. */
export class ApproverState {
  protected readonly http = inject(HttpClient);
  protected readonly auth = inject(AuthService);
  private readonly changes = inject(RecordChanges);
  private readonly storage = inject(StorageService);

  /** Opened from a menu, each list shows what waits for the person, and all of it. */
  readonly approverFilterMetadata = savedDraft(() => INBOX).field(
    'filter',
    (): Readonly<ApproverFilterMetadata> => new ApproverFilterMetadata(),
    { memoryOnly: true },
  );
  /** Which list the next one is of: the old access reviews ("ag"), or the work queue, to which the inbox leads. */
  readonly filteredList = signal<'grantor' | 'ag' | undefined>(undefined);
  readonly grantorAgFilterMetadata = savedDraft(() =>
    this.filteredList() === 'ag' ? OLD_REVIEWS : INBOX,
  ).field(
    'further filter',
    (): Readonly<GrantorAgFilterMetadata> =>
      copyOfFilter({ requestState: this.filteredList() ?? 'request' }),
    { memoryOnly: true },
  );
  private readonly unreadSettings = new ApproverSettings();
  /** Undefined until a page has read them again. */
  readonly approverSettings = signal<ApproverSettings | undefined>(this.unreadSettings);
  /** The inbox's list, for the pages that are opened from it. */
  approverListData: ApproverListResult | undefined;
  /** That of the old access reviews, with the size of the server's pages and the filter that it was loaded with. */
  grantorAgListData:
    | (Partial<FulfilmentListResult> & {
        pageSize?: number;
        filter?: Readonly<GrantorAgFilterMetadata>;
      })
    | undefined;
  /** Rows that are decided on, though the server or a list on screen may still have them. */
  private readonly requestIdsToHide = signal<readonly (RecordKey & { until: number })[]>([]);

  constructor() {
    this.changes.changed.pipe(takeUntilDestroyed()).subscribe((news) => this.takeOver(news));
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

  /** Lets the next page read the settings and the list again. */
  clearApproverData() {
    this.approverSettings.set(undefined);
    this.grantorAgListData = undefined;
  }

  /** Whether the settings are the server's. Until they are read, nothing is required and nothing allowed. */
  hasSettings() {
    const settings = this.approverSettings();
    return !!settings && settings !== this.unreadSettings;
  }

  /** For a decision that takes these off the person's lists. The server may still list what it has queued. */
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

  /** For what a page has changed in the record of its row. */
  changeRow(row: FulfilmentRequest, change: Partial<FulfilmentRequest>) {
    this.changes.publish({ rows: [requestRecordKey(row)], change });
  }

  /** Renews what pages have left for one another, so that none begins with rows that are decided on. */
  private takeOver(news: RecordChange) {
    const { approverListData: inbox, grantorAgListData: items } = this;
    if (inbox) {
      const requests = changedRows(inbox.requests, news);
      const totalCount = inbox.totalCount - (inbox.requests.length - requests.length);
      this.approverListData = { ...inbox, requests, totalCount };
    }
    if (items?.allRequests) {
      const { allRequests: rows, requestCount = rows.length } = items;
      const allRequests = changedRows(rows, news);
      const left = rows.length - allRequests.length;
      this.grantorAgListData = { ...items, allRequests, requestCount: requestCount - left };
    }
    if (news.change) return;
    if (news.isQueued) for (const { kind, id } of news.rows) this.hideWhileQueued(kind, [id]);
    const key = StorageKeys.APPROVER_DETAIL;
    const detail = this.storage.localGet<{ request?: ApproverRequest | FulfilmentRequest }>(key);
    if (detail?.request && affects(news, requestRecordKey(detail.request)))
      this.storage.localRemove(key);
    const decided = news.rows.filter(({ kind }) => kind === 'request').length;
    this.auth.openDistinctRequests.update((count) => count && Math.max(0, count - decided));
  }

  /** Gives the inbox a filter that differs from the present one in `changes`. */
  changeFilter(changes: Partial<ApproverFilterMetadata>) {
    const filter = new ApproverFilterMetadata();
    filter.initialize({ ...this.approverFilterMetadata(), ...changes });
    this.approverFilterMetadata.set(filter);
  }

  /** Without `showLoader` the overlay shows. */
  protected get<Reply>(
    path: string,
    query: Parameters<typeof toHttpParams>[0],
    showLoader?: boolean,
  ) {
    return this.http.get<Reply>(this.auth.baseUrl + path, {
      params: toHttpParams(query),
      headers: showLoader === undefined ? {} : loaderHeader(showLoader),
    });
  }
}

function changedRows<Row extends ApproverRequest | FulfilmentRequest>(
  rows: readonly Row[],
  news: RecordChange,
) {
  const isMeant = (row: Row) => affects(news, requestRecordKey(row));
  if (!news.change) return rows.filter((row) => !isMeant(row));
  return rows.map((row) => (isMeant(row) ? { ...row, ...news.change } : row));
}
