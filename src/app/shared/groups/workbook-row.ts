import { isNeverDate } from '../../core/formats/dates';

const listFields = /^(isSelected|showGroup|hasNamesake)$/;

/**
 * Returns a group or user as a row of a workbook. Contains all fields of the server, but not those
 * that lists have added. If a group never expires, its expiration date is empty. Otherwise, such
 * groups would look long expired.
 */
export function workbookRow(record: object) {
  const fields = Object.entries(record as Record<string, unknown>)
    .filter(([name]) => !listFields.test(name))
    .map(([name, value]) => {
      const isNever = name.startsWith('expirationDateTime') && isNeverDate(value as string);
      return [name, isNever ? '' : value] as const;
    });
  return Object.fromEntries(fields);
}
