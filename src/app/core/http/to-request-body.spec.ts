/*
 * Checks that writing in steps gives equivalent JSON, and that a short record is passed on as the
 * same object.
 */
import { firstValueFrom } from 'rxjs';
import { expect, it } from 'vitest';
import { toRequestBody } from './to-request-body';

// The emoji's two code units are at 249,999 and 250,000, so the first step ends between them. Each
// half is escaped separately, and parsing joins them again.
it('a record with a long text is written like JSON, even if a step ends within a character', async () => {
  const record = {
    id: 7,
    none: undefined,
    empty: null,
    list: [1, 'two'],
    'a "name"': 'line\n"quoted"',
    data: `${'x'.repeat(249_999)}😀${'\u0001\\"ë'.repeat(100_000)}`,
  };
  const body = await firstValueFrom(toRequestBody(record));
  expect(body).toBeInstanceOf(Blob);
  expect((body as Blob).type).toBe('application/json');
  expect(JSON.parse(await (body as Blob).text())).toEqual(JSON.parse(JSON.stringify(record)));
});

it('a short record is left to the framework', async () => {
  const record = { name: 'short' };
  expect(await firstValueFrom(toRequestBody(record))).toBe(record);
});
