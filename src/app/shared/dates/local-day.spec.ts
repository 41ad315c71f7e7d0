/*
 * Checks that the order depends on local days, not on times, and that a missing limit passes.
 */
import { expect, it } from 'vitest';
import { isInOrder } from './local-day';

/**
 * Month 7 is August. The text is in UTC, so its day can differ from the local one.
 */
const at = (day: number, hour: number) => new Date(2023, 7, day, hour, 30).toISOString();

it.each([
  [at(24, 0), at(23, 23), false],
  [at(23, 23), at(23, 0), true],
  [at(23, 23), '2023-08-23', true],
  ['2023-08-24', '2023-08-23', false],
  [at(24, 0), '', true],
])('from %s to %s is in order: %s', (from, to, isGood) => expect(isInOrder(from, to)).toBe(isGood));
