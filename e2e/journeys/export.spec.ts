/*
 * Exports the inbox once per format and checks the file's suggested name and first bytes.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from '../fixture';

for (const [way, ending, firstBytes] of [
  ['Reports (Excel)', 'xlsx', 'PK'],
  ['Download PDF', 'pdf', '%PDF-'],
]) {
  test(`an approver takes the inbox along: ${way}`, async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    await page.getByRole('button', { name: 'Export' }).click();
    // Starts waiting before the click, or a quick download could be missed.
    const download = page.waitForEvent('download');
    await page.getByRole('button', { name: way }).click();

    const file = await download;
    expect(file.suggestedFilename()).toBe(`Quillon Approve Requests - All Requests.${ending}`);
    // Compares as many bytes as the signature has: 2 for `PK`, 5 for `%PDF-`.
    expect((await readFile(await file.path())).subarray(0, firstBytes.length).toString()).toBe(
      firstBytes,
    );
  });
}
