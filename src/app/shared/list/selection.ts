import { computed, signal, type WritableSignal } from '@angular/core';

export type Selection<Row> = ReturnType<typeof selection<Row>>;

/**
 * Which of a list's rows are chosen, by their ids: the records stay as they came. A row that isn't listed doesn't
 * count; it is chosen again when it comes back, until `none` is called. With `ids` of `savedDraft` they outlast the page.
 */
export function selection<Row, Id = unknown>(
  rows: () => readonly Row[],
  id: (row: Row) => Id,
  ids: WritableSignal<readonly Id[]> = signal([]),
) {
  const all = computed((): ReadonlySet<Id> => new Set(ids()));
  const has = (row: Row) => all().has(id(row));
  const chosen = computed(() => rows().filter(has));
  const set = (wanted: readonly Row[]) => ids.set(wanted.map(id));

  return {
    has,
    /** In the order of the list. */
    chosen,
    /** In the order in which they were chosen. */
    inSelectionOrder: computed(() => {
      const places = new Map([...ids()].map((key, place) => [key, place]));
      return chosen().toSorted((one, other) => places.get(id(one))! - places.get(id(other))!);
    }),
    count: computed(() => chosen().length),
    isAll: computed(() => rows().length > 0 && chosen().length === rows().length),

    toggle(row: Row, isChosen = !has(row)) {
      const others = ids().filter((each) => each !== id(row));
      ids.set(isChosen ? [...others, id(row)] : others);
    },
    /** Chooses these and no others. */
    set,
    all: () => set(rows()),
    none: () => set([]),
  };
}
