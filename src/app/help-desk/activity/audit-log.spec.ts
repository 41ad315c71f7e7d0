import { expect, it } from 'vitest';
import type { AuditLogPage } from '../../core/api/users/hd.service';
import { auditRows, defaultRange, minutesInUtc } from './audit-log';

it('covers whole days in local time, from the beginning of last year until today', () => {
  const range = defaultRange(new Date(2026, 2, 15, 23, 30));
  expect(range).toEqual({ startDate: '2025-01-01', endDate: '2026-03-15' });
  const [first, last] = minutesInUtc(range).map((minute) => new Date(`${minute}Z`));
  expect([first, last]).toEqual([new Date(2025, 0, 1), new Date(2026, 2, 15, 23, 59)]);
});

it.each(['Http failure response', null, { returnCode: -9, results: [] }])(
  'does not treat %j as an empty log',
  (reply) => expect(() => auditRows(reply as AuditLogPage, 1)).toThrow(),
);

it('shows the other entries if one entry is missing', () => {
  const reply = { results: [null, { description: 'Unlocked' }] } as AuditLogPage;
  expect(auditRows(reply, 1)).toMatchObject([{ description: 'Unlocked' }]);
});
