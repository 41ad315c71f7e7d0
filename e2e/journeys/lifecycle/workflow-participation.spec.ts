/*
 * Finds workflows by search, sorting and filter, exports them as a PDF, and removes the ones that
 * remain in view.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from '../../fixture';
import { button } from '../../pages/controls';
import { WORKFLOWS, withTina } from '../../pages/lifecycle';

test('a user is removed from workflows', async ({ page, signIn, sentRequests, answerDialog }) => {
  const names = page.getByRole('listitem').getByRole('heading');
  await signIn('nora.park', withTina());
  await page.goto('/lcm/workflow-participation');
  await page.getByRole('searchbox').fill('R&D');
  // The search text isn't part of the heading, so the match comes from other data of the workflow.
  await expect(names).toHaveText(['Écluse Keeper']);
  await page.getByRole('searchbox').fill('');
  await expect(names).toHaveCount(6);
  await button(page, 'Sort').click();
  await button(page, 'Filter').click();
  await page.getByRole('radio', { name: 'Role 2' }).check();
  await button(page, 'Done').click();
  await expect(names).toHaveText(['Écluse Keeper', 'Tug Mate']);

  await button(page, 'Export').click();
  const download = page.waitForEvent('download');
  await button(page, 'Download PDF').click();
  expect((await download).suggestedFilename()).toBe('HARBOR_tina.vale.pdf');
  // Decoding as latin1 turns each byte into one character, so the signature at the start of a
  // binary file can be compared as text.
  expect(await readFile(await (await download).path(), 'latin1')).toMatch(/^%PDF-/);

  await button(page, 'Edit').click();
  await button(page, 'Select All').click();
  await button(page, 'Remove').click();
  await answerDialog('Are you sure you want to remove 2 item(s)?', 'Ok');
  await answerDialog('Workflow(s) removed with success');
  await expect(page).toHaveURL('/mainmenu');
  // Select All covers just the two filtered workflows, so the other four must not appear in the
  // request.
  expect((await sentRequests(`${WORKFLOWS}/remove`))[0].body).toMatchObject({
    ...{ updateTime: '', isAdmin: true },
    workflows: [4, 5].map((workflowDetailID) => ({ workflowDetailID, isChecked: true })),
  });
});
