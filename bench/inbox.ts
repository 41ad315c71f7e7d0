// Measures the longest time for which the inbox blocks the page, with 2,000 requests.
import { manyRequests } from './many-requests.ts';
import { finish, force, newPage, server, signIn } from './stage.ts';
import { measure } from './tasks.ts';

const PAGE_SIZE = 20;
const requests = manyRequests(2100);
const page = await newPage({ viewport: { width: 1280, height: 800 } });

// Loading a hundred pages would take minutes. So the first response contains 2,000 rows, and each
// later one contains 20.
let sent = 0;
await page.route('**/api/approver/requests', (route) => {
  const rows = requests.slice(sent, (sent += sent ? PAGE_SIZE : 2000));
  return route.fulfill({ json: { requests: rows, totalCount: 1_000_000, typeCount: [] } });
});
await signIn(page, 'nora.park');
await page.goto(`${server}/approver/requests`);
await rowOf(0).waitFor();

await measure(page, 'A jump to the middle', async () => {
  await scrollTo(0.5);
  await rowOf(0).waitFor({ state: 'detached' });
});
await measure(page, 'A further page', async () => {
  await scrollTo(1);
  await rowOf(2000).waitFor();
});
await scrollTo(0.5);
await force({ path: '/requestdecision', body: { responseCode: 0 } });
await measure(page, 'A decision', async () => {
  const actions = page.getByRole('button', { name: /^Actions for/ }).nth(8);
  await actions.press('Enter');
  await page.waitForTimeout(600);
  await page.getByRole('button', { name: 'Approve', exact: true }).click();
  await page.locator('app-approver-action-modal').getByRole('button', { name: 'Approve' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
});
await measure(page, '"Details"', async () => {
  await page.getByRole('button', { name: 'Details' }).press('Enter');
  await page.getByText('REQUESTED BY').first().waitFor();
});
await finish();

function rowOf(index: number) {
  return page.getByText(`Privilege: Berth Planner ${index}`, { exact: true });
}

/** Scrolls to a position in the list. 0 is the top, and 1 is the end. */
async function scrollTo(share: number) {
  await page
    .locator('app-list-page .inner-scroll')
    .evaluate((scroller, by) => scroller.scrollTo(0, scroller.scrollHeight * by), share);
  await page.waitForTimeout(500);
}
