import { computed, signal, type WritableSignal } from '@angular/core';

export type Selection<Row> = ReturnType<typeof selection<Row>>;

/**
 * Stores the IDs of the selected rows of a list, without changing the records. A selected row that
 * is no longer listed is ignored. If it's listed again, it's still selected, unless `none` was
 * called. Pass `ids` from `savedDraft` to keep the selection when the user leaves the page.
 */
export function selection<Row, Id = unknown>(
  rows: () => readonly Row[],
  id: (row: Row) => Id,
  ids: WritableSignal<readonly Id[]> = signal([]),
) {
  const all = computed((): ReadonlySet<Id> => new Set(ids()));
  const has = (row: Row) => all().has(id(row));
  const selected = computed(() => rows().filter(has));
  const set = (wanted: readonly Row[]) => ids.set(wanted.map(id));

  return {
    has,
    selected,
    /** Selected rows in the order in which the user selected them. */
    inSelectionOrder: computed(() => {
      const places = new Map([...ids()].map((key, place) => [key, place]));
      return selected().toSorted((one, other) => places.get(id(one))! - places.get(id(other))!);
    }),
    count: computed(() => selected().length),
    isAll: computed(() => rows().length > 0 && selected().length === rows().length),

    toggle(row: Row, isSelected = !has(row)) {
      const others = ids().filter((each) => each !== id(row));
      ids.set(isSelected ? [...others, id(row)] : others);
    },
    /** Selects these rows and deselects all others. */
    set,
    all: () => set(rows()),
    none: () => set([]),
  };
}
