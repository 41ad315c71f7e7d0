/*
 * Checks how user agent texts turn into short system and browser names, and when a position
 * becomes part of the captured data.
 */
import { describe, expect, it } from 'vitest';
import type { PhoneShell } from '../device/phone-shell';
import { getCapturedData, parseUserAgent } from './captured-data';

const webKit = 'AppleWebKit/605.1.15 (KHTML, like Gecko)';

describe('the data about a device', () => {
  it.each([
    [
      `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${webKit} Chrome/120.0.0.0 Safari/537.36 Edg/120.0`,
      { system: 'Windows/10.0', browser: 'Edge/120.0' },
    ],
    [
      `Mozilla/5.0 (iPhone; CPU iPhone OS 17_1 like Mac OS X) ${webKit} Version/17.1 Mobile Safari/604.1`,
      { system: 'iOS/17.1', browser: 'Safari/17.1' },
    ],
    [
      'Mozilla/5.0 (Android 14; Mobile; rv:121.0) Gecko/121.0 Firefox/121.0',
      { system: 'Android/14', browser: 'Firefox/121.0' },
    ],
  ])('is parsed from "%s"', (text, names) => expect(parseUserAgent(text)).toEqual(names));

  it.each([
    [59.9, 10.7, { Latitude: 59.9, Longitude: 10.7 }],
    [59.9, undefined, {}],
    [0, 10.7, {}],
    [59.9, 0, {}],
  ])(
    'contains the position %d, %d only if both numbers are known and not zero',
    async (...args) => {
      const [latitude, longitude, place] = args;
      // With `isPhone` false, `device()` isn't called, so the fake needs no other member.
      const { Latitude, Longitude } = (await getCapturedData(
        { isPhone: false } as PhoneShell,
        latitude,
        longitude,
        'x',
      )) as Record<string, unknown>;
      // `toEqual` ignores undefined properties, so two missing values equal `{}`.
      expect({ Latitude, Longitude }).toEqual(place);
    },
  );
});
