// Draws all images that must be bitmaps: the logo, headings and placeholder portrait in exported
// documents, the icons of notifications and home screens, and the picture of the chat assistant.
// The images are committed to the repository. After a change here, run:
// CHROME_BIN=… node tools/document-pictures.ts
import { chromium } from '@playwright/test';
import { mkdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const root = join(import.meta.dirname, '..');
const read = (file: string) => readFileSync(join(root, file));
/**
 * The font goes into the style as a data URL, so the page, which is set from a string, has no font
 * file to load.
 */
const font = read(
  'node_modules/@fontsource-variable/public-sans/files/public-sans-latin-wght-normal.woff2',
).toString('base64');
const person = read('node_modules/@mdi/svg/svg/account.svg').toString();
const robot = read('node_modules/@mdi/svg/svg/robot-happy-outline.svg').toString();
const clock = read('node_modules/@mdi/svg/svg/clock-outline.svg').toString();
const fruit = read('node_modules/@mdi/svg/svg/food-apple.svg').toString();
const emblem = read('public/icon.svg').toString();
/**
 * Here the emblem has a sibling, so `svg:only-child` in the style doesn't match it and no grey
 * background appears behind it.
 */
const logo = `${emblem}<b>Passgate</b>`;
/**
 * The inline style overrides the padding and the blue that `i` gets in the style, so the emblem
 * reaches the edges and its surroundings stay transparent.
 */
const icon = `<i style="padding: 0; background: none">${emblem}</i>`;
/** Icon with a background up to its edges, because some systems crop icons to their own shape. */
const filled = (margin: string) =>
  `<i style="padding: ${margin}; background: #0081c6">${emblem}</i>`;

/**
 * Width and height are in CSS pixels, half the size of the bitmap: 96 for icon-192.png gives 192
 * pixels.
 */
const pictures: [file: string, width: number, height: number, content: string][] = [
  ['svg/reports/reports-logo.png', 800, 80, logo],
  ['svg/reports/lm-header.png', 600, 80, '<span>Lifecycle Management</span>'],
  ['svg/reports/ar-header.png', 600, 80, '<span>Workflow Approver</span>'],
  ['svg/reports/ag-header.png', 600, 80, '<span>Access Governance</span>'],
  ['svg/reports/gss-header.png', 600, 80, '<span>Group Self Service</span>'],
  ['svg/reports/pg-header.png', 600, 80, '<span>Reports</span>'],
  ['svg/user-management/clock.png', 36, 36, `<u>${clock}</u>`],
  ['svg/reports/sso-header.png', 600, 80, '<span>My Apps</span>'],
  ['ASSO.png', 60, 60, `<i style="background: #566072">${fruit}</i>`],
  ['svg/reports/wp-header.png', 600, 80, '<span>Workflow Participation</span>'],
  ['not-selected.png', 120, 120, person],
  ['Icon64.png', 32, 32, icon],
  ['icon-192.png', 96, 96, icon],
  ['icon-512.png', 256, 256, icon],
  ['icon-maskable.png', 256, 256, filled('12%')],
  ['touch-icon.png', 90, 90, filled('4%')],
  ['BrambleAvatar.png', 48, 48, `<i>${robot}</i>`],
];

/**
 * A lone svg directly in the body, the portrait, gets the grey colours. Inside `i` or `u`, the
 * more specific selectors replace them, so these rules depend on each other. The padding is
 * relative to the page's width: 12% of 256 is about 31 pixels on each side, and `border-box` keeps
 * it within the picture.
 */
const style = `
  @font-face { font-family: sans; font-weight: 100 900; src: url(data:font/woff2;base64,${font}) }
  body { display: flex; align-items: center; gap: .35em; height: 100vh; margin: 0;
    color: #1c2230; font: 52px sans }
  body > svg { height: 100% }
  svg:only-child { fill: #a3acb9; background: #edf0f4 }
  i { box-sizing: border-box; width: 100%; height: 100%; padding: 12%; background: #0075c9 }
  i svg:only-child { fill: #fff; background: none }
  u { flex: 1; line-height: 0 }
  u svg:only-child { fill: #000; background: none }
  b { font-weight: 700; letter-spacing: -.02em }
  span { margin-left: auto; color: #566072; font-size: 44px; font-weight: 500 }`;

/**
 * Without CHROME_BIN the path is undefined, and Playwright starts the browser that it has
 * installed itself.
 */
const browser = await chromium.launch({ executablePath: process.env.CHROME_BIN });
for (const [file, width, height, content] of pictures) {
  const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: 2 });
  await page.setContent(`<style>${style}</style>${content}`);
  // Fonts load asynchronously, even from a data URL. Without this wait, a heading could be drawn
  // in a fallback font.
  await page.evaluate(() => document.fonts.ready);
  const path = join(root, 'public/assets/images', file);
  mkdirSync(dirname(path), { recursive: true });
  // Without `omitBackground`, the parts that the content doesn't paint would be white instead of
  // transparent.
  await page.screenshot({ path, omitBackground: true });
  await page.close();
}
await browser.close();
