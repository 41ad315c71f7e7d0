import { expect, type Page } from '@playwright/test';
import type { PageToOpen } from '../fixture';
import { button } from './controls';

/** Address of Tina Vale's workflows on the server. */
export const WORKFLOWS = '/workflow-participation/domain/HARBOR/user/tina.vale';

/** Stores the user that the lifecycle pages will change, as selected on a previous page. */
export const withTargetUser = (userId: string, more: object = {}) => ({
  stored: { targetLcmUser: { domain: 'HARBOR', userId, connectors: [4], ...more } },
});

/** Stores Tina Vale as the target user. An administrator changes them without a request. */
export const withTina = (more: object = {}) =>
  withTargetUser('tina.vale', { isAdmin: true, connectors: [4, 1], ...more });

/** Start of the change in `withRequestForTina`. */
export const LATER = '2031-05-01T08:00:00+00:00';

/** Stores Tina Vale as the target user of a request for a later change. */
export const withRequestForTina = withTina({
  isAdmin: false,
  justification: 'New post',
  mainSchDateTime: LATER,
});

/** Finds and selects a user on the page where each lifecycle action starts. */
export async function selectUser(page: Page, name: string) {
  await page.getByRole('textbox', { name: /user/i }).fill(name);
  await page.getByRole('button', { name }).click();
}

/**
 * Waits for a step of the action before pressing its button, because the next step has its button
 * in the same place.
 */
export async function pressInStep(page: Page, step: string, name: string) {
  await expect(page).toHaveURL(new RegExp(`/${step}$`));
  await button(page, name).click();
}

/**
 * Waits until a page is visible. Tests find a page a moment earlier, before it has set its fields.
 */
export async function waitForPage(page: Page, selector: string) {
  await expect(page.locator(selector)).not.toHaveClass(/ion-page-invisible/);
}

/** Finds the field for the number of days, hours or minutes until a change. */
export const delayField = (page: Page, unit: string) =>
  page.getByRole('textbox', { name: `${unit} to move` });

const stored = {
  targetLcmUser: {
    domain: 'HARBOR',
    userId: 'tina.vale',
    userGUID: '5c0e0000-0000-4000-8000-000000000021',
    connectors: [4],
  },
  transferUserSelectedRole: { id: 2001, displayName: 'Accountant', description: '' },
};

export default [
  'account-expiration/userselection',
  'enable/adminaction',
  'delete/user-action',
  'transfer/user-action',
  'disable/connectors',
  'rehire/password-action',
  'rehire/ou-action',
  'transfer/user-role-list',
  'transfer/summary-action',
  'move-ou',
  'update-profile',
  'direct-reports',
  'account-expiration',
  'batch-change-account-expiration',
  'workflow-participation',
  'remove-access',
].map((path) => ({ address: `/lcm/${path}`, userId: 'nora.park', stored })) satisfies PageToOpen[];
