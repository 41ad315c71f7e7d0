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

/** What the rows can be filtered by. */
export type RowGroups = Pick<FulfilmentListResult, 'distinctRequests' | 'uniqueCount'>;

interface WorkListSource {
  load: (filter: GrantorAgFilterMetadata, showLoader: boolean) => Observable<FulfilmentListResult>;
  /** The row with what it shows. */
  prepare: (row: FulfilmentRequest) => FulfilmentRequest;
  /**
   * "left" keeps the loaded rows in `grantorAgListData`, for the pages that open from this list and for the way back.
   * "taken" begins with such rows instead of loading, where they are the same, and else is covered until its first ones
   * are here.
   */
  memory?: 'left' | 'taken';
  /** By which this page alone narrows the filter further. */
  extraFilter?: () => Partial<GrantorAgFilterMetadata>;
}

/** The rows of the work queue or of the old access reviews, narrowed by the filter that these pages share. */
export class WorkList {
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);
  private readonly source: WorkListSource;

  readonly filter = this.approverService.grantorAgFilterMetadata;
  /** The filter as it was when the list was loaded. */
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
    initialRows: () => this.loadedRows(),
    keepsScrollPosition: true,
  });
  /** From the least filtered list so far: the filter must also offer what it hides now. */
  readonly groups = signal<RowGroups | undefined>(undefined);
  private areGroupsOld = false;

  readonly isFiltered = computed(() => !!this.query()?.isDataFiltered());
  readonly emptyText = computed(() =>
    this.isFiltered()
      ? 'You do not have any pending requests with the applied filters.'
      : 'Sorry, but you do not have any pending requests at this moment.',
  );
  /** The server doesn't tell it: the longest page so far. */
  private pageSize = 1;

  constructor(source: WorkListSource) {
    this.source = source;
    if (source.memory !== 'left') return;
    // Not once the page is left: its rows may have been decided on since.
    effect(() => {
      if (this.query()) this.keep();
    });
  }

  private keep() {
    const allRequests = this.list.rows();
    // The rows that are here count also while further ones are on their way, or have failed.
    if (this.list.state() !== 'ready' && !allRequests.length) return;
    this.approverService.grantorAgListData = {
      ...this.groups(),
      allRequests,
      requestCount: this.list.total(),
      pageSize: this.pageSize,
      filter: this.query(),
    };
  }

  /** For the work queue and the reviews, which have a filter each. */
  claimFilter(list: 'grantor' | 'ag') {
    if (this.approverService.filteredList() === list) return;
    this.approverService.filteredList.set(list);
    this.approverService.grantorAgListData = undefined;
  }

  changeFilter(changes: Partial<GrantorAgFilterMetadata>) {
    this.filter.set(copyOfFilter(this.filter(), changes));
  }

  /** Goes on with what the page before has left, or else loads. */
  resume() {
    this.query.set(copyOfFilter(this.filter(), this.source.extraFilter?.()));
  }

  /** Loads anew, also what the rows can be filtered by. That stays on offer until then. */
  reload() {
    this.areGroupsOld = true;
    this.load();
  }

  /** Loads from the first page on. */
  load(changes: Partial<GrantorAgFilterMetadata> = {}) {
    // Rows of the former filter must not be decided on under the new one.
    this.approverService.grantorAgListData = undefined;
    this.changeFilter({ ...changes, pageNumber: 1 });
    this.resume();
  }

  /** All that the filter lets through, for a file. The list stays as it is. */
  loadAll() {
    return this.source.load(copyOfFilter(this.filter(), { pageNumber: -1 }), true);
  }

  /** For the list that other pages go on from, when its page is left. */
  leave() {
    // The row that is being opened was marked as read this moment, and the effect hasn't run since.
    if (this.approverService.grantorAgListData) this.keep();
    this.query.set(undefined);
  }

  private loadedRows() {
    const loaded = this.approverService.grantorAgListData;
    const isSame = isSameFilter(loaded?.filter, this.query()!);
    if (!this.source.memory || !loaded || !isSame) return undefined;
    const { allRequests = [], distinctRequests = [], requestCount = 0, pageSize = 1 } = loaded;
    this.groups.set({ distinctRequests, uniqueCount: loaded.uniqueCount ?? requestCount });
    this.pageSize = pageSize;
    return { rows: allRequests.map(this.source.prepare), totalCount: requestCount, pageSize };
  }

  private loadPage(
    filter: GrantorAgFilterMetadata,
    pageNumber: number,
  ): Observable<Page<FulfilmentRequest>> {
    const showLoader = this.source.memory === 'taken' && !untracked(this.list.rows).length;
    return this.source.load(copyOfFilter(filter, { pageNumber }), showLoader).pipe(
      map(({ allRequests, distinctRequests, uniqueCount, requestCount, maxPageNumber }) => {
        const isWidest = pageNumber === 1 && !filter.isDataFiltered();
        if (isWidest || this.areGroupsOld || !untracked(this.groups)) {
          this.areGroupsOld = false;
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
