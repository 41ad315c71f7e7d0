import { effect, linkedSignal, signal } from '@angular/core';

/** About a screenful, and few enough to be drawn within a frame. */
const ROWS_PER_FRAME = 24;

/**
 * The beginning of a list, growing with each frame until it is all of it: drawing hundreds of tiles at once would
 * hold up the next key. Rows that are drawn already cost nothing. Call it while the component is being constructed.
 */
export function renderInSteps<Row>(rows: () => readonly Row[], id: (row: Row) => unknown) {
  const frames = signal(0);
  const renderedRows = linkedSignal<{ all: readonly Row[]; frame: number }, readonly Row[]>({
    source: () => ({ all: rows(), frame: frames() }),
    computation: ({ all }, previous) => {
      const renderedIds = new Set(previous?.value.map(id));
      let added = 0;
      const end = all.findIndex((row) => !renderedIds.has(id(row)) && ++added > ROWS_PER_FRAME);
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

/** Stand-ins for tiles that are on their way: so many rows of them, at about this width each. */
export function placeholders(rows: number, width: number) {
  return Array.from({ length: rows * Math.round(innerWidth / width) });
}
