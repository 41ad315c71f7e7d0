import { expect, type Locator, type Page } from '@playwright/test';

/** Message that Passgate displays if the server gives no reason for a failure. */
export const GENERAL_ERROR = 'Something went wrong. Please try again later.';

/**
 * Finds a button by its exact name. A previous page keeps its buttons for a moment. If it has a
 * button of the same name, pass the element of the new page.
 */
export const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });

/**
 * Finds the last button of this name, because the previous page stays below the new one for a
 * moment.
 */
export const topmostButton = (page: Page, name: string) => button(page, name).last();

/** Finds a text field whose label contains the text. */
export const field = (page: Page, name: string) => page.getByRole('textbox', { name });

export const exactField = (page: Page, name: string) =>
  page.getByRole('textbox', { name, exact: true });

/** Finds a radio button whose label contains the text. */
export const radio = (page: Page, name: string) => page.getByRole('radio', { name });

/**
 * Presses "Continue" once there is only one, because the previous page keeps its button for a
 * moment.
 */
export async function pressContinue(page: Page) {
  await expect(button(page, 'Continue')).toHaveCount(1);
  await button(page, 'Continue').click();
}

/** Returns a value that the application has stored for this tab, or null. */
export const storedInTab = (page: Page, key: string) =>
  page.evaluate((key) => JSON.parse(sessionStorage.getItem(key) ?? 'null') as unknown, key);

/** Returns the GUID of the sample user with this number. */
export const guidOf = (number: number) =>
  `5c0e0000-0000-4000-8000-${String(number).padStart(12, '0')}`;
