/*
 * Checks that refreshing a row finds the same row in the list it came from, falls back from the
 * in-process list to the request history, and otherwise hands the old row back. A fake API answers
 * from fixed arrays, so the rows in those arrays decide each case.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, it } from 'vitest';
import type { RequestStatusRow } from '../../core/api/approver/request-record';
import type { StatusFilter } from './status-filter';
import { refreshRow } from './status-rows';

const crane = { requestId: 9, objectName: 'Crane', statusDisplayText: 'In Process' };
/**
 * Shares the request ID with `crane` but not the object name, so a match by ID alone would fail
 * the test.
 */
const key = { ...crane, objectName: 'Crane Key' };
const denied = { ...crane, statusDisplayText: 'Denied' };

it.each([
  ['that its list still contains', 'reqHistory', [], [key, denied], 'Denied'],
  ['that is still in process', 'inProcess', [crane], [], 'In Process'],
  ['that has moved to the history', 'inProcess', [key], [key, denied], 'Denied'],
  ['that no list contains', 'inProcess', [], [key], 'In Process'],
] as const)(
  'finds the current status of a request %s',
  async (_, statusType, pending, history, status) => {
    const rows = (list: readonly RequestStatusRow[]) => () => of([...list]);
    const calls = {
      getInProcessRequests: rows(pending),
      getApproverRequestHistory: rows(history),
      getApproverAccessHistory: rows([]),
    };
    const list: StatusFilter = { statusType, isSubmitter: true, domain: 'D', userId: 'u' };
    const present = await firstValueFrom(refreshRow(calls, crane, list));
    expect(present).toMatchObject({ objectName: 'Crane', statusDisplayText: status });
  },
);
