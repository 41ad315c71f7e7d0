import { HttpClient } from '@angular/common/http';
import { inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { loader, queryOf } from '../../http/request-options';
import { AuthService } from '../../session/auth.service';
import { SharedDataService } from '../../cache/shared-data.service';
import { ApproverFilterMetadata } from './approver-filter';
import { ApproverSettings } from './approver-settings';
import { GrantorAgFilterMetadata } from './grantor-ag-filter';
import type { ApproverRequest, FulfilmentRequest } from './request-record';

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

/** Each kind has its own numbers: a work item has its request's, an assignment that of its task. */
export type RowKind = 'request' | 'workItem' | 'assignment';

/** How long the server may still list what it has queued a decision on. */
const QUEUE_TIME = 60_000;

/** What the pages that handle requests share. What templates read is a signal; replace it, don't change it. */
export class ApproverState {
  protected readonly http = inject(HttpClient);
  protected readonly auth = inject(AuthService);

  readonly approverFilterMetadata = signal<Readonly<ApproverFilterMetadata>>(
    new ApproverFilterMetadata(),
  );
  readonly grantorAgFilterMetadata = signal<Readonly<GrantorAgFilterMetadata>>(
    new GrantorAgFilterMetadata(),
  );
  private readonly unreadSettings = new ApproverSettings();
  /** Undefined until a page has read them again. */
  readonly approverSettings = signal<ApproverSettings | undefined>(this.unreadSettings);
  /** The inbox's list, for the pages that are opened from it. */
  approverListData: ApproverListResult | undefined;
  /** That of the old access reviews, with the size of the server's pages. */
  grantorAgListData: (Partial<FulfilmentListResult> & { pageSize?: number }) | undefined;
  /** Tells whoever went back to the work queue meanwhile that its list is from before. */
  readonly workItemDecided = new Subject<void>();
  /** Rows that are decided on, though the server or a list on screen may still have them. */
  private readonly requestIdsToHide = signal<
    readonly { kind: RowKind; id: number; until: number }[]
  >([]);

  constructor() {
    inject(SharedDataService).onClear(() => this.clearApproverData());
    onLogout(() => {
      this.clearApproverData();
      this.approverFilterMetadata.set(new ApproverFilterMetadata());
      this.grantorAgFilterMetadata.set(new GrantorAgFilterMetadata());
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
  protected hasSettings() {
    const settings = this.approverSettings();
    return !!settings && settings !== this.unreadSettings;
  }

  hideWhileQueued(kind: RowKind, ids: readonly number[]) {
    const until = Date.now() + QUEUE_TIME;
    this.requestIdsToHide.update((hidden) => [
      ...hidden.filter((each) => each.until > Date.now()),
      ...ids.map((id) => ({ kind, id, until })),
    ]);
  }

  isHidden(kind: RowKind, id: number) {
    return this.requestIdsToHide().some(
      (each) => each.kind === kind && each.id === id && each.until > Date.now(),
    );
  }

  /**
   * Keeps the list that a page of one work item or assignment came from true to what was done there. Without a
   * change the row leaves it.
   */
  changeKeptRow(isMeant: (row: FulfilmentRequest) => boolean, change?: Partial<FulfilmentRequest>) {
    const { allRequests = [], requestCount = 0 } = this.grantorAgListData ?? {};
    if (!allRequests.some(isMeant)) return;
    this.grantorAgListData = {
      ...this.grantorAgListData,
      allRequests: change
        ? allRequests.map((row) => (isMeant(row) ? { ...row, ...change } : row))
        : allRequests.filter((row) => !isMeant(row)),
      requestCount: change ? requestCount : Math.max(0, requestCount - 1),
    };
  }

  /** Gives the inbox a filter that differs from the present one in `changes`. */
  changeFilter(changes: Partial<ApproverFilterMetadata>) {
    const filter = new ApproverFilterMetadata();
    filter.initialize({ ...this.approverFilterMetadata(), ...changes });
    this.approverFilterMetadata.set(filter);
  }

  /** Without `showLoader` the overlay shows. */
  protected get<Reply>(path: string, query: Parameters<typeof queryOf>[0], showLoader?: boolean) {
    return this.http.get<Reply>(this.auth.baseUrl + path, {
      params: queryOf(query),
      headers: showLoader === undefined ? {} : loader(showLoader),
    });
  }
}
