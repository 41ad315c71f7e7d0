import { computed, effect, inject, signal, untracked } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { FulfilmentListResult } from '../../../core/api/approver/approver-state';
import { ApproverService } from '../../../core/api/approver/approver.service';
import {
  copyOfFilter,
  isSameFilter,
  type GrantorAgFilterMetadata,
} from '../../../core/api/approver/grantor-ag-filter';
import {
  requestRecordKey,
  type FulfilmentRequest,
} from '../../../core/api/approver/request-record';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pagedList, type Page } from '../../list/paged-list';
import { showListError } from '../../list/show-list-error';

/** Request types that the filter offers, and the number of all requests. */
export type RowGroups = Pick<FulfilmentListResult, 'distinctRequests' | 'uniqueCount'>;

interface WorkListSource {
  load: (filter: GrantorAgFilterMetadata, showLoader: boolean) => Observable<FulfilmentListResult>;
  /** Returns the row with the texts and colors that are displayed. */
  prepare: (row: FulfilmentRequest) => FulfilmentRequest;
  /**
   * Whether the loaded rows are shared with other pages through `grantorAgListData`. "readAndWrite" stores
   * the rows for the next page, and also uses them when the user returns. "read" uses the rows of
   * the previous page if they were loaded with the same filter. Otherwise, a loading indicator
   * covers the page until the first rows have loaded.
   */
  sharedRows?: 'readAndWrite' | 'read';
  /** Returns additional filters that apply only to this page. */
  extraFilter?: () => Partial<GrantorAgFilterMetadata>;
}

/** List of the work queue or of the old access reviews, with the stored filter. */
export class WorkList {
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);
  private readonly source: WorkListSource;

  readonly filter = this.approverService.grantorAgFilterMetadata;
  /** Filter with which the list was loaded. */
  private readonly query = signal<Readonly<GrantorAgFilterMetadata> | undefined>(undefined);
  readonly list = pagedList({
    query: this.query,
    load: (filter, pageNumber) => this.loadPage(filter, pageNumber),
    id: (row) => Object.values(requestRecordKey(row)).join('/'),
    recordKey: requestRecordKey,
    isHidden: (row) => {
      const { kind, id } = requestRecordKey(row);
      return this.approverService.isHidden(kind, id);
    },
    initialRows: () => this.readStoredRows(),
    keepsScrollPosition: true,
  });
  /**
   * Request types from the least filtered list so far, because the filter must also offer types
   * that it currently hides.
   */
  readonly groups = signal<RowGroups | undefined>(undefined);
  private areGroupsOutdated = false;

  readonly isFiltered = computed(() => !!this.query()?.isDataFiltered());
  readonly emptyText = computed(() =>
    this.isFiltered()
      ? 'You do not have any pending requests with the applied filters.'
      : 'Sorry, but you do not have any pending requests at this moment.',
  );
  /** Length of the longest page so far, because the server doesn't return the page size. */
  private pageSize = 1;

  constructor(source: WorkListSource) {
    this.source = source;
    if (source.sharedRows !== 'readAndWrite') return;
    // Don't store the rows after the user has left the page, because they may have been decided on
    // since.
    effect(() => {
      if (this.query()) this.storeRows();
    });
  }

  private storeRows() {
    const allRequests = this.list.rows();
    // Also store the rows if the next page is still loading or has failed to load.
    if (this.list.state() !== 'ready' && !allRequests.length) return;
    this.approverService.grantorAgListData = {
      ...this.groups(),
      allRequests,
      requestCount: this.list.total(),
      pageSize: this.pageSize,
      filter: this.query(),
    };
  }

  /**
   * Switches to the stored filter of the work queue ("grantor") or of the old access reviews
   * ("ag").
   */
  useFilterOf(list: 'grantor' | 'ag') {
    if (this.approverService.filteredList() === list) return;
    this.approverService.filteredList.set(list);
    this.approverService.grantorAgListData = undefined;
  }

  changeFilter(changes: Partial<GrantorAgFilterMetadata>) {
    this.filter.set(copyOfFilter(this.filter(), changes));
  }

  /** Shows the rows that the previous page stored. If there are none, loads the list. */
  resume() {
    this.query.set(copyOfFilter(this.filter(), this.source.extraFilter?.()));
  }

  /**
   * Loads the rows and the request types of the filter again. The filter offers the previous types
   * until then.
   */
  reload() {
    this.areGroupsOutdated = true;
    this.load();
  }

  /** Changes the filter and loads the list from its first page. */
  load(changes: Partial<GrantorAgFilterMetadata> = {}) {
    // Rows of the former filter must not be decided on under the new one.
    this.approverService.grantorAgListData = undefined;
    this.changeFilter({ ...changes, pageNumber: 1 });
    this.resume();
  }

  /** Loads all rows that match the filter, for an export. The displayed list doesn't change. */
  loadAll() {
    return this.source.load(copyOfFilter(this.filter(), { pageNumber: -1 }), true);
  }

  /**
   * Stores the rows for other pages, and stops loading. Call this method when the user leaves the
   * page.
   */
  leave() {
    // Store the rows again. The opened row has just been marked as read, and the effect hasn't run
    // since.
    if (this.approverService.grantorAgListData) this.storeRows();
    this.query.set(undefined);
  }

  private readStoredRows() {
    const loaded = this.approverService.grantorAgListData;
    const isSame = isSameFilter(loaded?.filter, this.query()!);
    if (!this.source.sharedRows || !loaded || !isSame) return undefined;
    const { allRequests = [], distinctRequests = [], requestCount = 0, pageSize = 1 } = loaded;
    this.groups.set({ distinctRequests, uniqueCount: loaded.uniqueCount ?? requestCount });
    this.pageSize = pageSize;
    return { rows: allRequests.map(this.source.prepare), totalCount: requestCount, pageSize };
  }

  private loadPage(
    filter: GrantorAgFilterMetadata,
    pageNumber: number,
  ): Observable<Page<FulfilmentRequest>> {
    const showLoader = this.source.sharedRows === 'read' && !untracked(this.list.rows).length;
    return this.source.load(copyOfFilter(filter, { pageNumber }), showLoader).pipe(
      map(({ allRequests, distinctRequests, uniqueCount, requestCount, maxPageNumber }) => {
        const isWidest = pageNumber === 1 && !filter.isDataFiltered();
        if (isWidest || this.areGroupsOutdated || !untracked(this.groups)) {
          this.areGroupsOutdated = false;
          this.groups.set({
            distinctRequests: distinctRequests ?? [],
            uniqueCount,
          });
        }
        this.pageSize = Math.max(pageNumber === 1 ? 1 : this.pageSize, allRequests.length);
        return {
          rows: allRequests.map(this.source.prepare),
          totalCount: requestCount,
          maxPageNumber,
        };
      }),
      showListError(this.utility),
    );
  }
}
