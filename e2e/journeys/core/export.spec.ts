/*
 * Checks that an approver can export the inbox in two formats, and that signing out stops an
 * export that is still running. The finished exports are judged by their file name and first
 * bytes. The cancelled one is judged by a single list that collects both picture requests and
 * downloads, so its length shows that the export had started and that nothing followed the
 * sign-out.
 */
import { readFile } from 'node:fs/promises';
import { inboxOf } from '../../../stand-in/data/requests.ts';
import { expect, waitForSignOut, test } from '../../fixture';

for (const [way, ending, firstBytes] of [
  ['Reports (Excel)', 'xlsx', 'PK'],
  ['Download PDF', 'pdf', '%PDF-'],
]) {
  test(`an approver exports the inbox: ${way}`, async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    await page.getByRole('button', { name: 'Export' }).click();
    // The wait is set up before the click that causes the download, so a fast one isn't missed.
    const download = page.waitForEvent('download');
    await page.getByRole('button', { name: way }).click();

    const file = await download;
    expect(file.suggestedFilename()).toBe(`Quillon Approve Requests - All Requests.${ending}`);
    expect((await readFile(await file.path())).subarray(0, firstBytes.length).toString()).toBe(
      firstBytes,
    );
  });
}

test('signing out cancels an export, including its picture requests and its file', async ({
  page,
  signIn,
  forceResponse,
  isMobile,
}) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  const count = inboxOf('nora.park').length;
  // The inbox must have loaded before the response is replaced, so that the 30 invented requests
  // go to the export and not to this list.
  await expect(page.getByRole('status', { name: `${count} requests` })).toBeVisible();
  const requests = Array.from({ length: 30 }, (_, id) => ({
    id,
    submittingUser: { domain: 'HARBOR', userId: `exported.${id}` },
  }));
  await forceResponse({ path: '/api/approver/requests', body: { requests } });

  // The pictures never load, so that the export is still running at the sign-out.
  const asked: string[] = [];
  await page.route('**/users/exported.*/photo', (route) => void asked.push(route.request().url()));
  page.on('download', (file) => asked.push(file.suggestedFilename()));
  await page.getByRole('button', { name: 'Export' }).click();
  await page.getByRole('button', { name: 'Download PDF' }).click();
  // Of 30 pictures, only six are requested while none is answered. A seventh entry would mean that
  // the queue went on or that a file was saved.
  await expect.poll(() => asked).toHaveLength(6);

  if (isMobile) {
    await page.getByRole('button', { name: 'Home' }).click();
    await page.getByRole('button', { name: 'Menu', exact: true }).click();
  }
  await page.getByRole('button', { name: 'Logout' }).click();
  await expect(page.getByText('You have successfully logged out')).toBeVisible();
  await waitForSignOut(page);
  expect(asked).toHaveLength(6);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});
