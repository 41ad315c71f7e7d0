import { expect, it } from 'vitest';
import { workbookRow } from './workbook-row';

it('has an empty expiration date if the group never expires', () => {
  const day = '2027-05-01T00:00:00.000+00:00';
  const expiring = { name: 'Crew', expirationDateTime: day, expirationDateTimeLocal: day };
  const never = '1970-01-01T00:00:00.000+00:00';
  const permanent = { name: 'Crew', expirationDateTime: never, expirationDateTimeLocal: never };
  expect(workbookRow({ ...expiring, isSelected: true })).toEqual(expiring);
  expect(Object.values(workbookRow(permanent))).toEqual(['Crew', '', '']);
});
