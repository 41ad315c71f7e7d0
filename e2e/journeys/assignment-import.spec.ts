/*
 * Takes one list from the upload through the column mapping to the campaign form, as a user would
 * in the browser. The test forces a failed request, leaves the mapping page and comes back, and
 * expects the mapping to be as it was each time. At the end, it compares the recorded requests
 * with what was done on the screen, because a repeated import would not show there.
 */
import type { AssignmentImportColumnMapping } from '../../src/app/campaigns/assignment-import';
import { expect, test } from '../fixture';

test.beforeEach(({ signIn }) => signIn('owen.park'));

test('a list from a file is mapped and becomes a campaign, also after a failure on the way', async ({
  page,
  force,
  sent,
  told,
}) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const importName = page.getByRole('textbox', { name: 'Enter Campaign Import File Name' });
  const mailAddress = page.getByRole('textbox', { name: 'Definition of Email' });

  await page.goto('/ag/campaign/dashboard');
  await button('Create').first().click();
  await importName.fill('July');
  await button('Next').click();
  await told('Choose a file with assignments.');

  await page.getByLabel('File of assignments').setInputFiles({
    name: 'July.2026.CSV',
    mimeType: 'text/csv',
    buffer: Buffer.from('login,First,Last,Phone\n'),
  });
  await expect(page.getByText('4. Phone')).toBeVisible();
  await force({ path: '/AGProperty', status: 403, body: { message: 'Away for a moment.' } });
  await button('Next').click();
  await told('Away for a moment.');
  // The retry is a double click, but the import may be created just once: with the refused
  // attempt, the test counts two POST requests at the end.
  await button('Next').dblclick();
  await expect(mailAddress).toHaveValue('');

  await button('Add a column to Email').dblclick();
  await page.getByRole('radio', { name: 'Phone' }).click();
  await button('Home').click();
  await expect(page).toHaveURL('/mainmenu');
  await page.goBack();
  await expect(mailAddress).toHaveValue('{Phone}');
  // The same name and file are the import that is there.
  await button('Back').click();
  await button('Next').click();
  await expect(mailAddress).toHaveValue('{Phone}');
  await button('Remove column 1 of Full name').dblclick();
  await button('Create').click();
  await told(/Do you want to create a campaign with this Campaign Import now/, 'Yes');

  await expect(page).toHaveURL(/\/ag\/campaign\/create$/);
  await expect(button('Remove July.2026')).toBeVisible();
  await expect(button('Import mapping: July')).toBeVisible();
  await page.goBack();
  await expect(importName).toHaveValue('');
  await expect(button('Remove July.2026.CSV')).toHaveCount(0);

  // The one without a file was refused.
  expect(await sent('/AssignmentImport', 'POST')).toHaveLength(2);
  const mappings = await sent<AssignmentImportColumnMapping>('/AssignmentImportColumnMapping');
  const definitions = mappings.map(({ body }) =>
    body.mappedProperties.map(({ definition }) => definition),
  );
  // Phone was added to Email by hand, and {Login} comes from the header "login". Full name lost
  // its first column, so {Last} remains with the space before it.
  expect(definitions).toEqual([['{Phone}', '{Login}', ' {Last}']]);
});
