/*
 * Checks the rollover of months, the parsing of typed numbers and the rounding of the remaining
 * time.
 */
import { describe, expect, it } from 'vitest';
import { monthAfter, parseDaysAndHours, daysAndHoursUntil } from './expiration-date';

describe('an expiration date', () => {
  // February 31 doesn't exist and becomes March 3, as February 2027 has 28 days. The 59 seconds
  // are cut off.
  it('starts a month from now, which on January 31 is in March', () => {
    expect(monthAfter(new Date(2027, 0, 31, 14, 5, 59))).toEqual(new Date(2027, 2, 3, 14, 5));
  });

  it.each([
    ['1', '30', 2, 6],
    ['-3', '1.9', 0, 1],
    ['', null, 0, 0],
    ['1e12', 'x', 99_999, 0],
  ])(
    'entered as %j days and %j hours is in %i days and %i hours',
    (typedDays, typedHours, days, hours) => {
      expect(parseDaysAndHours(typedDays, typedHours)).toEqual({ days, hours });
    },
  );

  // From 9:00:40, the second case is 47 hours, 39 minutes and 20 seconds away, which rounds to 48
  // hours.
  it.each([
    [42 * 60, 1, 18],
    [47 * 60 + 40, 2, 0],
    [0, 0, 0],
    [-90, 0, 0],
  ])('in %i minutes is displayed as %i days and %i hours', (minutes, days, hours) => {
    const now = new Date(2027, 5, 1, 9, 0, 40);
    expect(daysAndHoursUntil(now, new Date(2027, 5, 1, 9, minutes))).toEqual({ days, hours });
  });
});
