/*
 * Checks what ended up in the production build, through the source files that the build statistics
 * name and through the text of the built files.
 */
import { expect, test } from '@playwright/test';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { folder, sourcesOf } from './build';

test('the build contains no code of the stand-in', () => {
  const sources = sourcesOf(/./);
  // Shows that the list has real sources, since an empty one would pass the next check.
  expect(sources).toContain('src/settings/production.ts');
  const played = /stand-in|settings\/development|memory-vault|\.fixture\.|^e2e\//;
  expect(sources.filter((source) => played.test(source))).toEqual([]);
});

test("no built file mentions the stand-in, its sample company or the captcha's check box", () => {
  const words = /__standin|stand-in|harborline|Harbor!|not a robot/i;
  const found = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .flatMap(({ parentPath, name }) => {
      // Latin-1 turns each byte into one character, so images and fonts can be searched like text.
      // The file name is searched too.
      const word = words.exec(name + readFileSync(join(parentPath, name), 'latin1'));
      return word ? [`${name}: ${word[0]}`] : [];
    });
  expect(found).toEqual([]);
});

test('the first load contains no code of other modules, and not all icons', () => {
  const sources = sourcesOf(/^main-/);
  expect(sources).toContain('src/app/signin/login.page.ts');
  // One file exports all icons. If the first load used it, it would include each icon that any page
  // uses: see first-icons.ts.
  const growing = /ionicons\/icons\/|^src\/app\/(?!(core|shared|shell|signin)\/).*\//;
  // `src/app/reports/list.ts` would match, but `src/app/core/menu.ts` and files directly in
  // `src/app` don't.
  expect(sources.filter((source) => growing.test(source))).toEqual([]);
});
