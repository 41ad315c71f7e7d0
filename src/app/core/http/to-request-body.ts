import { from, of, type Observable } from 'rxjs';
import { createYieldTimer } from '../export/yield-to-browser';

/** Number of characters that are converted in one step. */
const STEP = 250_000;

/**
 * Returns a record as the body of a request. If the record contains a large file, converts it to
 * JSON in steps. Otherwise, the framework would convert it in one step, which blocks the page for a
 * second.
 */
export function toRequestBody(record: object): Observable<object> {
  const isLong = Object.values(record).some(
    (value) => typeof value === 'string' && value.length > STEP,
  );
  return isLong ? from(writeInSteps(record)) : of(record);
}

async function writeInSteps(record: object) {
  const yieldIfDue = createYieldTimer();
  const parts: (Blob | string)[] = [];
  for (const [name, value] of Object.entries(record)) {
    if (value === undefined) continue;
    parts.push(`${parts.length ? ',' : '{'}${JSON.stringify(name)}:`);
    if (typeof value !== 'string') {
      parts.push(JSON.stringify(value));
      continue;
    }
    parts.push('"');
    for (let at = 0; at < value.length; at += STEP) {
      await yieldIfDue();
      parts.push(new Blob([JSON.stringify(value.slice(at, at + STEP)).slice(1, -1)]));
    }
    parts.push('"');
  }
  return new Blob([...parts, '}'], { type: 'application/json' });
}
