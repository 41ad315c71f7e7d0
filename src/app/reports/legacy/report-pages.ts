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
 * Loads the rows of a report page by page. Unlike `pagedList`, it loads only when
 * `getPaginatedData` is called. After the filters or the sort order have changed, that call loads
 * the first page. The old rows remain until the new ones have loaded.
 */
export function reportPages(
  settings: () => ReportTableQuery,
  requestFor: (query: ReportTableQuery) => ReportDataRequest,
) {
  const pgService = inject(PgService);
  const utility = inject(UtilityService);

  const currentSettings = computed(() => JSON.stringify(settings()));
  const loaded = signal<{ table: ReportTable; pageNumber: number; settings: string } | undefined>(
    undefined,
  );
  /** Filters and sort order of the pending request, as JSON. */
  const pendingSettings = signal<string | undefined>(undefined);
  const failure = signal('');
  let request = Subscription.EMPTY;
  inject(DestroyRef).onDestroy(() => request.unsubscribe());

  function getPaginatedData(isNext: boolean, showLoader: boolean) {
    const requestedSettings = currentSettings();
    const before = isNext && loaded()?.settings === requestedSettings ? loaded() : undefined;
    const pageNumber = (before?.pageNumber ?? 0) + 1;
    request.unsubscribe();
    pendingSettings.set(requestedSettings);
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
          loaded.set({ table, pageNumber, settings: requestedSettings });
          pendingSettings.set(undefined);
        },
        error: (error: unknown) => {
          loaded.set(before);
          pendingSettings.set(undefined);
          failure.set(failureText(error));
          showError(utility, error);
        },
      });
  }

  /** Removes the rows, but not the column headings. The next request loads the first page. */
  function dropRows() {
    const table = loaded()?.table;
    if (table) {
      request.unsubscribe();
      pendingSettings.set(undefined);
      loaded.set({
        table: { ...table, rowData: [], maxPageNumber: 1 },
        pageNumber: 0,
        settings: '',
      });
    } else if (pendingSettings()) getPaginatedData(false, false);
  }

  return {
    table: computed(() => loaded()?.table),
    /** Number of the last loaded page. */
    pageNumber: computed(() => loaded()?.pageNumber ?? 0),
    hasMore: computed(() => (loaded()?.pageNumber ?? 1) < (loaded()?.table.maxPageNumber ?? 1)),
    isLoading: computed(() => pendingSettings() !== undefined),
    /**
     * Whether the displayed rows are being replaced, because the filters or the sort order have
     * changed.
     */
    isOutdated: computed(
      () => pendingSettings() !== undefined && pendingSettings() !== loaded()?.settings,
    ),
    /** Whether the filters or sort order have changed since the last request. */
    isBehind: computed(
      () => (pendingSettings() ?? loaded()?.settings ?? currentSettings()) !== currentSettings(),
    ),
    failure: failure.asReadonly(),
    getPaginatedData,
    dropRows,
  };
}
