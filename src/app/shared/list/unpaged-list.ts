import { computed, linkedSignal, type Signal } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { pagedList, type ListSource, type PagedList, type WithText } from './paged-list';

interface UnpagedListSource<Query, Row> extends Omit<ListSource<Query, Row>, 'load'> {
  load: (query: Query) => Observable<Row[]>;
  /**
   * Returns the searched, filtered and sorted rows as a new array. Runs again when a signal that it
   * reads changes.
   */
  arrange?: (rows: readonly Row[]) => Row[];
}

type UnpagedList<Row> = PagedList<Row> & { all: Signal<Row[]> };

/**
 * Creates a list that the server returns in a single response, so that the page itself can search
 * and sort the rows.
 */
export function unpagedList<Query, Row>(
  source: WithText<UnpagedListSource<Query, Row>>,
): WithText<UnpagedList<Row>>;
export function unpagedList<Query, Row>(source: UnpagedListSource<Query, Row>): UnpagedList<Row>;
export function unpagedList<Query, Row>({
  load,
  arrange,
  ...source
}: UnpagedListSource<Query, Row>) {
  const list = pagedList({
    ...source,
    load: (query) => load(query).pipe(map((rows) => ({ rows, maxPageNumber: 1 }))),
  });
  const rows = computed(() => arrange?.(list.rows()) ?? list.rows());
  const arrangements = linkedSignal<{ all: Row[]; rows: Row[] }, number>({
    source: () => ({ all: list.rows(), rows: rows() }),
    computation: ({ all }, before) => (before?.value ?? 0) + Number(before?.source.all === all),
  });

  return {
    ...list,
    /** All rows, before they are searched and filtered. */
    all: list.rows,
    rows,
    total: computed(() => rows().length),
    newContentCount: computed(() => list.newContentCount() + arrangements()),
  };
}
