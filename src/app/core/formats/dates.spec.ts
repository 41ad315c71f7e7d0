/*
 * Checks that `toPrintedText` keeps dates in Latin characters, and replaces those with Arabic,
 * Persian, Korean or Chinese characters with the English text.
 */
import { expect, it } from 'vitest';
import { toPrintedText } from './dates';

const moment = new Date(2026, 11, 28, 19, 20);

it.each([
  ['de', '28.12.2026, 19:20:00'],
  ['en-US', '12/28/2026, 7:20:00 PM'],
  ['ar-EG', 'English'],
  ['fa', 'English'],
  ['ko', 'English'],
  ['zh-TW', 'English'],
])('prints a date from a browser with the language %s as "%s"', (locale, printed) => {
  expect(toPrintedText(moment.toLocaleString(locale), 'English')).toBe(printed);
});
