import { Service } from '@angular/core';
import { Subject } from 'rxjs';

/** By what all lists know a record. Each kind has its own numbers. */
export interface RowName {
  kind: 'request' | 'workItem' | 'assignment' | 'review' | 'group';
  id: number | string;
}

export interface RowChange {
  rows: readonly RowName[];
  /** What is new about them. Without it they have left the person's lists, as after a decision. */
  change?: object;
}

/**
 * What became of records, wherever that happened: when an answer comes, the person may have gone back to a list
 * that was loaded before.
 */
@Service()
export class RowNews {
  readonly told = new Subject<RowChange>();
}

export function isAbout({ rows }: RowChange, { kind, id }: RowName) {
  return rows.some((row) => row.kind === kind && row.id === id);
}
