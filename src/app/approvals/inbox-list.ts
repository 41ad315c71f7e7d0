import { computed, effect, inject, signal, untracked } from '@angular/core';
import { map, tap, type Observable } from 'rxjs';
import { ApproverFilterMetadata } from '../core/api/approver/approver-filter';
import type { RequestCategory } from '../core/api/approver/approver-state';
import { ApproverService } from '../core/api/approver/approver.service';
import { requestRecordKey, type ApproverRequest } from '../core/api/approver/request-record';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { AuthService } from '../core/session/auth.service';
import { pagedList, type Page } from '../shared/list/paged-list';
import { nameOfUser, targetName } from '../shared/requests/rows/request-kinds';

/**
 * Loads the requests that await a decision. The filter is shared by all pages that show this list.
 */
export class InboxList {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly utility = inject(UtilityService);

  readonly filter = this.approverService.approverFilterMetadata;
  /** Filter that the list was last loaded with. */
  private readonly query = signal<Readonly<ApproverFilterMetadata> | undefined>(undefined);
  readonly list = pagedList({
    query: this.query,
    load: (filter, pageNumber) => this.getApproverRequests(filter, pageNumber),
    id: (request) => request.id,
    text: (row) =>
      [row.typeFriendlyName, row.name, nameOfUser(row.submittingUser), targetName(row)].join(' '),
    recordKey: requestRecordKey,
    onRemoved: (request) => this.updateCategoryCount(request),
    isHidden: ({ id }) => this.approverService.isHidden('request', id),
    initialRows: () => this.cachedPage(),
    keepsScrollPosition: true,
  });
  /**
   * Categories to filter by. The first entry covers all requests, and the others come from the
   * server.
   */
  readonly categoryArray = signal<RequestCategory[]>([]);

  /** Whether the displayed rows were loaded with a search text or a filter. */
  readonly isFiltered = computed(() => !!this.query()?.isDataFiltered());
  readonly emptyText = computed(() =>
    this.isFiltered()
      ? 'You do not have any pending requests with the applied filters.'
      : 'Sorry, but you do not have any pending requests at this moment.',
  );

  private readonly isBulkPage: boolean;

  /**
   * `isBulkPage` is true on the page for bulk decisions, where an overlay is shown until the first
   * rows have loaded.
   */
  constructor(isBulkPage = false) {
    this.isBulkPage = isBulkPage;
    // Store the loaded rows, so that the pages opened from this list don't load them again.
    effect(() => {
      const requests = this.list.rows();
      const [, ...typeCount] = this.categoryArray();
      if (this.list.state() !== 'ready') return;
      const totalCount = this.list.total();
      this.approverService.approverListData = { requests, totalCount, typeCount };
      untracked(() => {
        // The menu shows the number of all pending requests, so only an unfiltered list updates
        // this number.
        if (!this.isFiltered() && !this.filter().isAdminMode)
          this.auth.openDistinctRequests.set(totalCount);
      });
    });
  }

  /** Shows the rows that another page has already loaded, instead of loading them again. */
  resume() {
    this.query.set(copyOf(this.filter()));
  }

  private cachedPage() {
    const cached = this.approverService.approverListData;
    if (!cached) return undefined;
    this.categoryArray.set(withAllCategory(cached.typeCount));
    return { ...cached, rows: cached.requests, pageSize: ApproverService.PAGE_SIZE };
  }

  /** Clears the list and loads it again, even if the filter is the same as before. */
  reloadFromScratch() {
    this.query.set(undefined);
    this.list.reload();
    this.load();
  }

  /**
   * Loads the list with the current filter and `changes`. If the filter stays the same, the current
   * rows remain visible during loading.
   */
  load(changes: Partial<ApproverFilterMetadata> = {}) {
    // Delete the cached rows. Otherwise, the approver could decide requests that don't match the
    // new filter.
    this.approverService.approverListData = undefined;
    this.approverService.changeFilter(changes);
    this.query.set(this.filter());
  }

  /** Loads the list with the filters in `changes`, and removes all other filters. */
  replaceFilters(changes: Partial<ApproverFilterMetadata>) {
    const filter = copyOf(this.filter());
    filter.resetFilterValues();
    this.load({ ...filter, ...changes });
  }

  private getApproverRequests(
    filter: ApproverFilterMetadata,
    pageNumber: number,
  ): Observable<Page<ApproverRequest>> {
    const showLoader = this.isBulkPage && !untracked(this.list.rows).length;
    return this.approverService
      .getDistinctRequestsV2(showLoader, copyOf(filter, { pageNumber }))
      .pipe(
        map(({ requests, totalCount, typeCount }) => {
          this.categoryArray.set(withAllCategory(typeCount ?? []));
          const maxPageNumber = Math.floor(totalCount / ApproverService.PAGE_SIZE) + 1;
          return { rows: [...requests], totalCount, maxPageNumber };
        }),
        tap({ error: (error) => showError(this.utility, error) }),
      );
  }

  /** Subtracts a removed request from the count of its category. */
  private updateCategoryCount(request: ApproverRequest) {
    const isSameType = ({ type, itemType }: RequestCategory) =>
      type === request.type && itemType === request.itemType;
    const [, ...categories] = this.categoryArray();
    const updatedCategories = categories.map((each) =>
      isSameType(each) ? { ...each, count: each.count - 1 } : each,
    );
    this.categoryArray.set(withAllCategory(updatedCategories.filter(({ count }) => count > 0)));
  }
}

function copyOf(filter: ApproverFilterMetadata, changes: Partial<ApproverFilterMetadata> = {}) {
  const copy = new ApproverFilterMetadata();
  copy.initialize({ ...filter, ...changes });
  return copy;
}

function withAllCategory(categories: RequestCategory[]): RequestCategory[] {
  const count = categories.reduce((sum, category) => sum + category.count, 0);
  return [{ type: null, itemType: null, friendlyTypeName: 'All Request', count }, ...categories];
}
