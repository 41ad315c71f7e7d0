/*
 * Imports lists of assignments in the browser, from the upload through the column mapping to the
 * campaign form, with failed requests, steps back, a reload and duplicate column names on the way.
 * Each test works on the page first and then reads the recorded requests, so it checks what the
 * user sees as well as what the server was sent. A forced response has to be set before the press
 * that causes the request. The tests share nothing but the sign-in before each of them.
 */
import type { AssignmentImportColumnMapping } from '../../../src/app/campaigns/assignment-import';
import { expect, test } from '../../fixture';

test.beforeEach(({ signIn }) => signIn('owen.park'));

test('an imported list is mapped and becomes a campaign, also after a failed request', async ({
  page,
  forceResponse,
  sentRequests,
  answerDialog,
}) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const importName = page.getByRole('textbox', { name: 'Enter Campaign Import File Name' });
  const mailAddress = page.getByRole('textbox', { name: 'Definition of Email' });

  await page.goto('/ag/campaign/dashboard');
  await button('Create import mapping').click();
  await importName.fill('July');
  await button('Next').click();
  await answerDialog('Choose a file with assignments.');

  await page.getByLabel('Assignment file').setInputFiles({
    name: 'July.2026.CSV',
    mimeType: 'text/csv',
    buffer: Buffer.from('login,First,Last,Phone\n'),
  });
  await expect(page.getByText('4. Phone')).toBeVisible();
  // The upload doesn't depend on the list of earlier imports.
  await forceResponse({ path: '/AssignmentImport', method: 'GET', status: 500 });
  await forceResponse({
    path: '/AGProperty',
    status: 403,
    body: { message: 'Away for a moment.' },
  });
  await button('Next').click();
  await answerDialog('Away for a moment.');
  // Neither this retry, nor its second click, nor Back and Next later on may create another
  // import. The test ends with two POST requests: the refused one and a single accepted one.
  await button('Next').dblclick();
  await expect(mailAddress).toHaveValue('');

  await button('Add a column to Email').dblclick();
  await page.getByRole('radio', { name: 'Phone' }).click();
  await button('Home').click();
  await expect(page).toHaveURL('/mainmenu');
  // The field must be gone before the test goes back. Otherwise, the next check could pass on the
  // page that is being left, and wouldn't show that the mapping was restored.
  await expect(mailAddress).toBeHidden();
  await page.goBack();
  await expect(mailAddress).toHaveValue('{Phone}');
  // The name and the file are unchanged, so the existing import is used.
  await button('Back').click();
  await button('Next').click();
  await expect(mailAddress).toHaveValue('{Phone}');
  await button('Remove column 1 of Full name').dblclick();
  await button('Create').click();
  await answerDialog(/Do you want to create a campaign with this Campaign Import now/, 'Yes');

  await expect(page).toHaveURL(/\/ag\/campaign\/create$/);
  // Just the last extension is dropped, so "July.2026.CSV" becomes "July.2026". The names are
  // matched exactly, which keeps this button apart from the one of the uploaded file below.
  await expect(button('Remove July.2026')).toBeVisible();
  await expect(button('Import mapping: July')).toBeVisible();
  await page.goBack();
  await expect(importName).toHaveValue('');
  await expect(button('Remove July.2026.CSV')).toHaveCount(0);

  // The server refused the first import, which had no file.
  expect(await sentRequests('/AssignmentImport', 'POST')).toHaveLength(2);
  const mappings = await sentRequests<AssignmentImportColumnMapping>(
    '/AssignmentImportColumnMapping',
  );
  const definitions = mappings.map(({ body }) =>
    body.mappedProperties.map(({ definition }) => definition),
  );
  expect(definitions).toEqual([['{Phone}', '{Login}', ' {Last}']]);
});

test(
  'manually selected columns are kept when the import is corrected, and replacing a saved mapping needs confirmation',
  { tag: '@once' },
  async ({ page, sentRequests, answerDialog }) => {
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    const importName = page.getByRole('textbox', { name: 'Enter Campaign Import File Name' });
    const userId = page.getByRole('textbox', { name: 'Definition of User id' });

    await page.goto('/ag/campaign/assignment-import/create');
    await importName.fill('July');
    await page.getByLabel('Assignment file').setInputFiles({
      name: 'July.csv',
      mimeType: 'text/csv',
      buffer: Buffer.from('Login,First,Last,Email,Account\n'),
    });
    await expect(page.getByText('5. Account')).toBeVisible();
    await button('Next').click();
    // Nobody has chosen this column: it was filled in from the header "Login". The test needs such
    // a suggestion to tell it apart from the manual choice that follows.
    await expect(userId).toHaveValue('{Login}');
    // The text of the select covers its button.
    await button('Column 1 of User id, Login').click({ force: true });
    await page.getByRole('radio', { name: 'Account' }).click();
    await expect(userId).toHaveValue('{Account}');
    await page.goBack();
    // A changed name makes this a corrected import, which could bring the suggestion {Login} back.
    // The manual choice {Account} must win.
    await importName.fill('August');
    await button('Next').click();
    await expect(userId).toHaveValue('{Account}');
    await button('Create').click();
    await expect(page.getByText('Do you want to create a campaign with this')).toBeVisible();
    // Going back answers "No", and doesn't return to the finished import.
    await page.goBack();
    await expect(page).toHaveURL('/ag/campaign/dashboard');

    await page.goto('/ag/campaign/assignment-import');
    await page.getByRole('button', { name: 'August' }).click();
    // The saved mapping opens with the suggestion and not with {Account}, so saving now would
    // replace the user's choice. That is why a confirmation is expected.
    await expect(userId).toHaveValue('{Login}');
    await button('Save').click();
    await answerDialog('Save these columns?', 'Cancel');

    const mappings = await sentRequests<AssignmentImportColumnMapping>(
      '/AssignmentImportColumnMapping',
    );
    // "Cancel" must send nothing, so the one mapping is still that of "Create", with {Account}.
    expect(mappings).toHaveLength(1);
    expect(mappings[0].body.mappedProperties).toContainEqual(
      expect.objectContaining({ definition: '{Account}' }),
    );
  },
);

test(
  'an import continues after a lost response and a reload, and duplicate names are numbered',
  { tag: '@once' },
  async ({ forceResponse, page, sentRequests, answerDialog }) => {
    // A pattern is needed for the numbered name below. Playwright ignores "exact" for patterns, so
    // that one has its own ^ and $.
    const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
    const userId = page.getByRole('textbox', { name: 'Definition of User id' });

    await page.goto('/ag/campaign/assignment-import/create');
    await page
      .getByRole('textbox', { name: 'Enter Campaign Import File Name' })
      .fill('June accounts');
    await page.getByLabel('Assignment file').setInputFiles({
      name: 'June.csv',
      mimeType: 'text/csv',
      buffer: Buffer.from('Account,Mail,Mail\n'),
    });
    await expect(page.getByText('3. Mail')).toBeVisible();
    // The answer to the first "Next" gets lost. The second "Next" must go on with the import that
    // already exists, since a single POST request is expected at the end.
    await forceResponse({ path: '/AssignmentImport', method: 'POST', isLost: true });
    await button('Next').click();
    await answerDialog("We couldn't confirm");
    await button('Next').click();
    await button('Create').click();
    await answerDialog('Please map at least one column.');
    await button('Add a column to User id').click();
    // Both columns 2 and 3 are called Mail, so the list adds the position to the label. The
    // definition still uses the bare header, {Mail}.
    await page.getByRole('radio', { name: 'Mail (3)' }).click();
    await expect(userId).toHaveValue('{Mail}');
    await page.reload();
    await expect(userId).toHaveValue('{Mail}');
    await button('Create').click();
    await answerDialog(/Do you want to create a campaign with this Campaign Import now/, 'Yes');
    await expect(button(/^Import mapping: June accounts \(\d+\)$/)).toBeVisible();

    expect(await sentRequests('/AssignmentImport', 'POST')).toHaveLength(1);
    const [{ body }] = await sentRequests<AssignmentImportColumnMapping>(
      '/AssignmentImportColumnMapping',
    );
    // {Mail} alone would fit two columns. The mapping must therefore carry the id of exactly one
    // column as well.
    expect(body.mappedProperties).toContainEqual(
      expect.objectContaining({
        definition: '{Mail}',
        assignmentImportColumnsId: [expect.any(Number)],
      }),
    );
  },
);
