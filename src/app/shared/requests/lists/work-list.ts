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
import { holderOfItem, nameOfUser } from '../rows/request-kinds';

/** Request types that users can filter by, and the number of all requests. */
export type RowGroups = Pick<FulfilmentListResult, 'distinctRequests' | 'uniqueCount'>;

interface WorkListSource {
  load: (filter: GrantorAgFilterMetadata, showLoader: boolean) => Observable<FulfilmentListResult>;
  /** Adds the texts and colors that the row displays. */
  prepare: (row: FulfilmentRequest) => FulfilmentRequest;
  /**
   * How the page shares its rows with other pages through `grantorAgListData`.
   *
   * "readAndWrite" stores the loaded rows. The next page can then show them immediately, and so can
   * this page when the user returns.
   *
   * "read" shows the rows that the previous page has stored, if they match the filter. If not, a
   * loading indicator covers the page until the first rows have loaded.
   */
  sharedRows?: 'readAndWrite' | 'read';
  /** Returns further filters that apply only to this page, in addition to the stored filter. */
  extraFilter?: () => Partial<GrantorAgFilterMetadata>;
}

/**
 * Loads and filters the rows of the work queue or of the legacy access reviews. All pages that show
 * the same list share its filter.
 */
export class WorkList {
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);
  private readonly source: WorkListSource;

  readonly filter = this.approverService.grantorAgFilterMetadata;
  /** Filter with which the list was loaded. Undefined while the page isn't displayed. */
  private readonly query = signal<Readonly<GrantorAgFilterMetadata> | undefined>(undefined);
  readonly list = pagedList({
    query: this.query,
    load: (filter, pageNumber) => this.loadPage(filter, pageNumber),
    id: (row) => Object.values(requestRecordKey(row)).join('/'),
    text: (row) =>
      [
        row.name,
        row.agData?.projectName,
        nameOfUser(row.submittingUser),
        holderOfItem(row),
        row.targetGroup?.groupName,
      ].join(' '),
    recordKey: requestRecordKey,
    isHidden: (row) => {
      const { kind, id } = requestRecordKey(row);
      return this.approverService.isHidden(kind, id);
    },
    initialRows: () => this.readStoredRows(),
    keepsScrollPosition: true,
  });
  /**
   * Request types that users can filter by. They come from the unfiltered list if it has been
   * loaded, because a filtered list may not contain all types.
   */
  readonly groups = signal<RowGroups | undefined>(undefined);
  private areGroupsOutdated = false;

  /** Whether the displayed rows were loaded with a search text or a filter. */
  readonly isFiltered = computed(() => !!this.query()?.isDataFiltered());
  readonly emptyText = computed(() =>
    this.isFiltered()
      ? 'You do not have any pending requests with the applied filters.'
      : 'Sorry, but you do not have any pending requests at this moment.',
  );
  /**
   * Highest number of rows that the server has returned at once. The server doesn't return its page
   * size.
   */
  private pageSize = 1;

  constructor(source: WorkListSource) {
    this.source = source;
    if (source.sharedRows !== 'readAndWrite') return;
    // Store the rows whenever they change. Stop when the user leaves the page, because the rows may
    // then be decided on elsewhere.
    effect(() => {
      if (this.query()) this.storeRows();
    });
  }

  private storeRows() {
    const allRequests = this.list.rows();
    // Store the loaded rows even if further rows are still loading or have failed to load.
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
   * Switches to the stored filter of the work queue ("grantor") or of the legacy access reviews
   * ("ag").
   */
  selectFilter(list: 'grantor' | 'ag') {
    if (this.approverService.filteredList() === list) return;
    this.approverService.filteredList.set(list);
    this.approverService.grantorAgListData = undefined;
  }

  changeFilter(changes: Partial<GrantorAgFilterMetadata>) {
    this.filter.set(copyOfFilter(this.filter(), changes));
  }

  /** Shows the stored rows if they match the filter. Otherwise, loads the list. */
  resume() {
    this.query.set(copyOfFilter(this.filter(), this.source.extraFilter?.()));
  }

  /**
   * Loads the list again, and also the request types that users can filter by. The previous types
   * stay available until the new ones have loaded.
   */
  reload() {
    this.areGroupsOutdated = true;
    this.load();
  }

  /** Changes the filter and loads the list from its first page. */
  load(changes: Partial<GrantorAgFilterMetadata> = {}) {
    // Delete the stored rows. They match the previous filter, so the user could otherwise decide on
    // rows that the new filter excludes.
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
    // If the user leaves by opening a row, that row has just been marked as read. The effect that
    // stores the rows hasn't run since, so store them here.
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
