import { computed, signal } from '@angular/core';

export type Selection<Row> = ReturnType<typeof selection<Row>>;

/**
 * Which of a list's rows are chosen, by their ids: the records stay as they came. A row that isn't listed doesn't
 * count; it is chosen again when it comes back, until `none` is called.
 */
export function selection<Row>(rows: () => readonly Row[], id: (row: Row) => unknown) {
  const ids = signal<ReadonlySet<unknown>>(new Set());
  const has = (row: Row) => ids().has(id(row));
  const chosen = computed(() => rows().filter(has));
  const set = (wanted: readonly Row[]) => ids.set(new Set(wanted.map(id)));

  return {
    has,
    /** In the order of the list. */
    chosen,
    count: computed(() => chosen().length),
    isAll: computed(() => rows().length > 0 && chosen().length === rows().length),

    toggle(row: Row, isChosen = !has(row)) {
      const next = new Set(ids());
      if (isChosen) next.add(id(row));
      else next.delete(id(row));
      ids.set(next);
    },
    /** Chooses these and no others. */
    set,
    all: () => set(rows()),
    none: () => set([]),
  };
}
