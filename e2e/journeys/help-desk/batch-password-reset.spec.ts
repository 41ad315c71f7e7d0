import type { Page } from '@playwright/test';
import { knownPerson, people } from '../../../stand-in/data/people.ts';
import { expect, test } from '../../fixture';
import { GENERAL_ERROR, button } from '../../pages/controls';

const JOBS = '/hd/batch-password-reset';
const file = (...lines: string[]) => ({
  name: 'users.csv',
  mimeType: 'text/csv',
  buffer: Buffer.from(lines.join('\r\n')),
});

async function create(page: Page, name: string) {
  await page.getByLabel('Enter your job name:').fill(name);
  await button(page, 'Create').click();
}

/** Adds a user as another tab would, without notifying the open page. */
async function addInAnotherTab(page: Page, userName: string) {
  // The job's ID is the last part of the address, so this works only while the page of that job is
  // open. The name is passed as an argument because the function runs in the browser, where the
  // variables of the test don't exist.
  await page.evaluate(async (userName) => {
    const jobId = location.pathname.split('/').at(-1);
    const userList = [{ uniqueId: 0, userDomain: 'HARBOR', userName, userPassword: 'Quay-77' }];
    await fetch(`/vond/api/batch/passwordresetjob/${jobId}/upload`, {
      method: 'POST',
      headers: { authorization: `Bearer ${localStorage.getItem('accessToken')}` },
      body: JSON.stringify({ userList }),
    });
  }, userName);
}

test('an agent resets the passwords of the users in a file', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('gail.hunt');
  await page.goto(JOBS);
  await expect(page.getByText("You don't have batch password resets")).toBeVisible();
  await button(page, 'Add').click();
  await create(page, 'Pilots');
  await expect(page.getByRole('heading', { name: 'Add users to' })).toBeVisible();
  // The job exists by now. The check of the POST requests below allows only one, so this press
  // must not create a second job.
  await button(page, 'Create').click();
  const upload = async (...lines: string[]) => {
    await page.getByLabel('User file').setInputFiles(file('head', ...lines));
    await button(page, 'Upload').click();
  };
  // An empty cell means no password, and an empty row doesn't count as a line.
  await upload('HARBOR,hugo.ivy,Tide;42', 'HARBOR,jon.cane,Berth-7', 'HARBOR,jon.kane,', ',,');
  await answerDialog(/1 user was added.*\(no password\): 4\s+1 line was not accepted: 3/s);
  await expect(
    page.getByText('upload a file with only the heading row and those lines'),
  ).toBeVisible();
  expect(await sentRequests('/passwordresetjob', 'POST')).toHaveLength(1);
  // This file uses semicolons and has spaces around a cell, and has to be understood as well.
  await upload('HARBOR; jon.kane ;Berth-7');
  await answerDialog('1 user was added');

  await page.getByRole('link', { name: 'Pilots' }).click();
  await expect(page.getByText('Password:')).toHaveCount(2);
  await expect(page.locator('app-batch-detail')).not.toContainText('Tide');
  await button(page, 'Actions for HARBOR/jon.kane').press('Enter');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  await answerDialog(/HARBOR\/jon\.kane.*remove this user/s);
  await expect(page.getByText('Password:')).toHaveCount(1);
  await addInAnotherTab(page, 'iris.jung');
  // The page still lists one user while the server has two. Finishing now would include somebody
  // the agent hasn't seen, so the first press only refreshes the list and the second one finishes.
  await button(page, 'Done uploading').click();
  await answerDialog('The users in this job have changed.');
  await expect(page.getByText('Password:')).toHaveCount(2);
  await button(page, 'Done uploading').click();
  await answerDialog('Job is ready to be executed.');
  await button(page, 'Execute').click();
  await answerDialog('has started. Some systems may reject');

  await expect(page.getByRole('link', { name: /Pilots.*Users: 2/ })).toBeVisible();
  await expect.poll(() => knownPerson('hugo.ivy').password).toBe('Tide;42');
  // This user was deleted before the job ran, so the password must be the old one.
  expect(knownPerson('jon.kane').password).toBe('Harbor!2023');
});

test(
  'an agent sees which lines of a file were accepted and which were not',
  { tag: '@once' },
  async ({ page, signIn, forceResponse, sentRequests, answerDialog }) => {
    await signIn('mia.nash');
    await page.goto(`${JOBS}/create`);
    await create(page, 'night shift');
    await expect(page.getByText('This job name already exists.')).toBeVisible();
    await create(page, 'Day shift');
    const upload = async (...lines: string[]) => {
      await page.getByLabel('User file').setInputFiles(file(...lines));
      await button(page, 'Upload').click();
    };
    // These four bytes begin a ZIP archive, which is what an Excel workbook is. The page has to
    // notice this despite the name users.csv, and must send nothing.
    await upload('PK\x03\x04', 'a,b,c');
    await answerDialog('Save it as CSV UTF-8');
    expect(await sentRequests('/upload')).toEqual([]);
    await upload(
      'head',
      'HARBOR,hugo.ivy,a,b',
      'HARBOR,hugo.ivy,5€',
      'HARBOR;nobody;se,cret,x',
      '/,/,"ab"',
    );
    await answerDialog(
      /1 line was skipped .*: 2\s+1 line .*unsupported.*: 3\s+1 line .* quotes.*: 5\s+1 line .*: 4/,
    );
    expect(JSON.stringify((await sentRequests('/upload'))[0].body)).not.toContain('€');
    // A status of 502 leaves open whether the server did the work, while an empty body is reported
    // as a general error. In both cases the page keeps its notice, and "Upload" can be pressed
    // again without choosing the file anew.
    for (const [response, text] of [
      [{ status: 502 }, "We couldn't confirm"],
      [{ body: {} }, GENERAL_ERROR],
    ] as const) {
      await forceResponse({ path: '/upload', ...response });
      await button(page, 'Upload').click();
      await answerDialog(text);
      await expect(page.getByText("We couldn't confirm the upload.")).toBeVisible();
    }

    await forceResponse({ path: '/listMyJobs', status: 500 });
    await page.goto(JOBS);
    await answerDialog(GENERAL_ERROR);
    await expect(page.getByText("You don't have batch password resets")).toHaveCount(0);
    await button(page, 'Try again').click();
    await forceResponse({ path: '/users', body: { responseCode: -1, message: 'Not today.' } });
    await page.getByRole('link', { name: 'Day shift' }).click();
    await expect(page.getByRole('heading', { name: 'Day shift', level: 1 })).toBeVisible();
    await expect(page.getByText('Not today.')).toBeVisible();
    await expect(page.getByText('Upload new users')).toHaveCount(0);
    await button(page, 'Try again').click();

    // The wait has to begin before the click, or the event could be missed. It isn't awaited here,
    // because the click that opens the chooser comes after it.
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Upload new users').click();
    const withoutHeading = file('HARBOR,jon.kane,a', 'HARBOR,hugo.ivy,a', 'HARBOR,nobody,b');
    await (await chooser).setFiles(withoutHeading);
    await answerDialog(/1 line was skipped: 1\. .*three columns\.\s+1 line was not accepted: 3/);
    await expect(page.getByText('Hugo Ivy')).toBeVisible();
  },
);

test(
  'a long list requests data only for the users near the screen',
  { tag: '@once' },
  async ({ page, signIn, forceResponse, sentRequests }) => {
    const userList = people()
      .slice(0, 200)
      .map(({ userId }, uniqueId) => ({ uniqueId, userDomain: 'HARBOR', userName: userId }));
    await forceResponse({
      path: '/passwordresetjob/72/users',
      body: { responseCode: 0, userList },
    });
    await signIn('mia.nash');
    await page.goto(`${JOBS}/72`);
    await expect(page.getByText('Users: 200')).toBeVisible();
    // Waits until the network has been quiet for a while, so that late requests are counted too.
    await page.waitForLoadState('networkidle');
    const { length } = await sentRequests('/user-data');
    expect(length).toBeGreaterThan(0);
    // With one request for each row there would be 200.
    expect(length).toBeLessThan(40);
  },
);
