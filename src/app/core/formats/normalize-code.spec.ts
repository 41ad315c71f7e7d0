/*
 * Checks that `normalizeCode` removes spaces and converts digits of other scripts.
 */
import { expect, it } from 'vitest';
import { normalizeCode } from './normalize-code';

// 𝟘 directly follows 𝟗, so it's 10 places after the first zero, and 10 % 10 gives 0.
it.each([
  ['123 456', '123456'],
  ['٠١٢٩', '0129'],
  ['۴۵۶', '456'],
  ['１２３４', '1234'],
  ['G-०९ ab', 'G-09ab'],
  ['𝟗𝟘', '90'],
])('converts the code "%s" to "%s"', (typed, sent) => expect(normalizeCode(typed)).toBe(sent));
