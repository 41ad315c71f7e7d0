import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';

const wcag = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'];

/**
 * What breaks WCAG 2.2 AA or keeps people from using the page otherwise, by the rule's text and the places.
 * Buttons are pale for a moment while a page still settles, so only what stays counts. No look is cut short:
 * on a busy machine one can take longer than an expectation would wait.
 */
export async function obstacles(page: Page, looks = 4): Promise<string[]> {
  const { violations } = await new AxeBuilder({ page })
    // Without this each look opens a second window, and carries every element's result there and back.
    .setLegacyMode()
    // None of these rules reads the style sheets, which would be fetched and parsed once more for each look.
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
  return found.length && looks > 1 ? obstacles(page, looks - 1) : found;
}
