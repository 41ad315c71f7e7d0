/*
 * Pins down the limits of `isEmailAddress`: text may precede the address but not follow it, the
 * name and the domain need two characters each, and the ending has at most four letters.
 */
import { expect, it } from 'vitest';
import { isEmailAddress } from './register.page';

it.each([
  ['sam@nowhere.test', true],
  ['Sam <sam@nowhere.test', true],
  ['s@nowhere.test', false],
  ['sam@n.test', false],
  ['sam@nowhere.museum', false],
  ['sam@nowhere.test ', false],
  ['sam', false],
])('accepts "%s" as an email address: %s', (text, isOne) => {
  expect(isEmailAddress(text)).toBe(isOne);
});
