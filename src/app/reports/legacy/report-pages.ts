import { computed, DestroyRef, inject, signal } from '@angular/core';
import { map, Subscription } from 'rxjs';
import type {
  ReportDataRequest,
  ReportTable,
  ReportTableQuery,
} from '../../core/api/reports/legacy-report';
import { PgService } from '../../core/api/reports/pg.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { failureText } from '../../core/http/outcome';

const PAGE_SIZE = 20;

/**
 * Loads the rows of a report page by page. All loaded rows have the same filters and sort order.
 * Unlike `pagedList`, it loads only when `getPaginatedData` is called, and keeps the old rows until
 * the new ones have loaded.
 */
export function reportPages(
  settings: () => ReportTableQuery,
  requestFor: (query: ReportTableQuery) => ReportDataRequest,
) {
  const pgService = inject(PgService);
  const utility = inject(UtilityService);

  const wanted = computed(() => JSON.stringify(settings()));
  const shown = signal<{ table: ReportTable; pageNumber: number; of: string } | undefined>(
    undefined,
  );
  /** Filters and sort order of the pending request, as JSON. */
  const asked = signal<string | undefined>(undefined);
  const failure = signal('');
  let request = Subscription.EMPTY;
  inject(DestroyRef).onDestroy(() => request.unsubscribe());

  function getPaginatedData(isNext: boolean, showLoader: boolean) {
    const of = wanted();
    const before = isNext && shown()?.of === of ? shown() : undefined;
    const pageNumber = (before?.pageNumber ?? 0) + 1;
    request.unsubscribe();
    asked.set(of);
    failure.set('');
    request = pgService
      .getReportData(requestFor({ ...settings(), pageSize: PAGE_SIZE, pageNumber }), showLoader)
      .pipe(
        map(({ tables: [page] }) => {
          if (!Array.isArray(page.columns)) throw new Error('The answer has no table.');
          const rowData = [...(before?.table.rowData ?? []), ...(page.rowData ?? [])];
          return { ...(before?.table ?? page), rowData, maxPageNumber: page.maxPageNumber };
        }),
      )
      .subscribe({
        next: (table) => {
          shown.set({ table, pageNumber, of });
          asked.set(undefined);
        },
        error: (error: unknown) => {
          shown.set(before);
          asked.set(undefined);
          failure.set(failureText(error));
          showError(utility, error);
        },
      });
  }

  /**
   * Removes the rows but keeps the column headings. The next request starts with the first page.
   */
  function dropRows() {
    const table = shown()?.table;
    if (table) {
      request.unsubscribe();
      asked.set(undefined);
      shown.set({ table: { ...table, rowData: [], maxPageNumber: 1 }, pageNumber: 0, of: '' });
    } else if (asked()) getPaginatedData(false, false);
  }

  return {
    table: computed(() => shown()?.table),
    /** Number of the last loaded page. */
    pageNumber: computed(() => shown()?.pageNumber ?? 0),
    hasMore: computed(() => (shown()?.pageNumber ?? 1) < (shown()?.table.maxPageNumber ?? 1)),
    isLoading: computed(() => asked() !== undefined),
    /**
     * Whether the displayed rows are about to be replaced, because the filters or sort order have
     * changed.
     */
    isOutdated: computed(() => asked() !== undefined && asked() !== shown()?.of),
    /** Whether the filters or sort order have changed since the last request. */
    isBehind: computed(() => (asked() ?? shown()?.of ?? wanted()) !== wanted()),
    failure: failure.asReadonly(),
    getPaginatedData,
    dropRows,
  };
}
