/*
 * Opens approval requests by ID and checks how the page presents what each would change, such as
 * profile values, direct reports, workflows and accounts. The extended test signs in once and
 * stores the request for each page load, so no test has to go through the inbox. The last test
 * holds back one response at a time to check the order in which the blocks and the dates appear.
 */
import { accessibilityViolations } from '../../accessibility';
import { expect, holdRequest, test as base } from '../../fixture';

const test = base.extend<{ open: (id: number) => Promise<void> }>({
  open: async ({ page, signIn }, use) => {
    await signIn('nora.park');
    // Stores only the ID of the request, like a notification does.
    await page.addInitScript(() => {
      // The script runs before the page's own scripts on each load, so one test can open several
      // requests: for /approver/requests/1007 the last part of the path gives 1007.
      const id = Number(location.pathname.split('/').pop());
      sessionStorage.setItem('approverDetail', JSON.stringify({ request: { id } }));
    });
    await use(async (id) => {
      await page.goto(`/approver/requests/${id}`);
    });
  },
});

test('an approver sees the requested changes of a profile and of direct reports', async ({
  page,
  open,
}) => {
  await open(1007);
  await expect(page.getByRole('deletion')).toHaveText(['Tug Captain']);
  await expect(page.getByRole('insertion')).toHaveText(['Senior Tug Captain']);
  expect(await accessibilityViolations(page)).toEqual([]);

  await open(1008);
  await page.getByRole('button', { name: 'User Direct Reports' }).click();
  const people = page.locator('ion-modal').getByRole('listitem');
  // The seven entries are one removed, two added and four without a mark, so unchanged reports are
  // listed too.
  await expect(people).toHaveCount(7);
  await expect(people.filter({ hasText: 'Removed' })).toHaveText([/Walt Zane/]);
  await expect(people.filter({ hasText: 'Added' })).toHaveText([/Jon Kane/, /Kim Lane/]);
});

test(
  'an approver sees the affected workflows and accounts',
  { tag: '@once' },
  async ({ page, open }) => {
    await open(1009);
    await expect(page.getByRole('rowheader')).toHaveText(['Tug Dispatch', 'Tug Mate']);
    expect(await accessibilityViolations(page)).toEqual([]);

    await open(1006);
    await expect(page.getByText('harbor.test/Finance')).toBeVisible();

    await open(1010);
    await expect(page.getByRole('row', { name: /HARBOR tina.vale \w{3} 20, \d{4}/ })).toBeVisible();
  },
);

test('the dates are displayed only once the blocks above them have loaded', async ({
  page,
  open,
}) => {
  for (const [id, address, loaded] of [
    [1007, /\/profiledata/, 'Senior Tug Captain'],
    [1009, /\/workflow-detail/, 'Tug Mate'],
    [1011, /\/privilege-resource-data/, 'Top Level Resource:'],
  ] as const) {
    const block = holdRequest(page, address);
    await open(id);
    const dates = page.locator('app-request-schedule input').first();
    await expect(page.getByRole('heading', { name: 'Workflow:' })).toBeVisible();
    // Enabled shows that the dates themselves have loaded. They stay hidden because the block that
    // is still held would push them down.
    await expect(dates).toBeEnabled();
    await expect(dates).toBeHidden();
    await (await block).continue();
    await dates.waitFor();
    await expect(page.getByText(loaded)).toBeVisible();
  }
});
