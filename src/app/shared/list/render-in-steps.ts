import { effect, linkedSignal, signal } from '@angular/core';

/** About as many rows as fit on the screen, and few enough to render within one frame. */
const ROWS_PER_FRAME = 24;

/**
 * Returns the part of a list to render. With each frame, this part grows by `rowsPerFrame` rows
 * until it contains the entire list. Rendering hundreds of tiles or dozens of fields at once would
 * delay the response to the next key press. If the list changes, rows that are already rendered
 * stay, and only new rows are added step by step.
 *
 * Must be called in an injection context.
 */
export function renderInSteps<Row>(
  rows: () => readonly Row[],
  id: (row: Row) => unknown,
  rowsPerFrame = ROWS_PER_FRAME,
) {
  const frames = signal(0);
  const renderedRows = linkedSignal<{ all: readonly Row[]; frame: number }, readonly Row[]>({
    source: () => ({ all: rows(), frame: frames() }),
    computation: ({ all }, previous) => {
      const renderedIds = new Set(previous?.value.map(id));
      let added = 0;
      const end = all.findIndex((row) => !renderedIds.has(id(row)) && ++added > rowsPerFrame);
      return end < 0 ? all : all.slice(0, end);
    },
  });
  effect((onCleanup) => {
    if (renderedRows().length === rows().length) return;
    const frame = requestAnimationFrame(() => frames.update((count) => count + 1));
    onCleanup(() => cancelAnimationFrame(frame));
  });
  return renderedRows.asReadonly();
}
