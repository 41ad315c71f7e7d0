import { expect, it } from 'vitest';
import type { AuditLogPage } from '../../core/api/users/hd.service';
import { auditRows, defaultRange } from './audit-log';

it('looks from the beginning of last year to the day in UTC', () => {
  expect(defaultRange(new Date('2026-03-15T20:00-08:00'))).toEqual({
    startDate: '2025-01-01',
    endDate: '2026-03-16',
  });
});

it.each(['Http failure response', null, { returnCode: -9, results: [] }])(
  'does not take %j for a log without entries',
  (reply) => expect(() => auditRows(reply as AuditLogPage, 1)).toThrow(),
);

it('shows what else happened beside a gap in the log', () => {
  const reply = { results: [null, { description: 'Unlocked' }] } as AuditLogPage;
  expect(auditRows(reply, 1)).toMatchObject([{ description: 'Unlocked' }]);
});
