import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';

const wcag = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'];

/**
 * Returns the violations of WCAG 2.2 AA and other serious ones, each with its rule and the HTML of
 * the elements. Scans again while there are any, because buttons are pale for a moment while a page
 * renders. The number of scans is limited instead of the time. On a busy machine, one scan can take
 * longer than an expectation waits.
 */
export async function accessibilityViolations(page: Page, scans = 4): Promise<string[]> {
  const { violations } = await new AxeBuilder({ page })
    // By default, each scan opens a second window, and copies the result of every element there and
    // back.
    .setLegacyMode()
    // None of these rules reads style sheets. Preloading would fetch and parse them again for each
    // scan.
    .options({
      runOnly: [...wcag, 'best-practice'],
      resultTypes: ['violations'],
      preload: false,
    })
    .analyze();
  const found = violations
    .filter(
      ({ tags, impact }) =>
        tags.some((tag) => wcag.includes(tag)) || impact === 'serious' || impact === 'critical',
    )
    .map(({ help, nodes }) => `${help}: ${nodes.map((node) => node.html).join('\n')}`);
  return found.length && scans > 1 ? accessibilityViolations(page, scans - 1) : found;
}
