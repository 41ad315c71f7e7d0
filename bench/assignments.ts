// Measures the longest time for which the list of access reviews blocks the page, with 2,000
// assignments.
import { people } from '../stand-in/data/people.ts';
import { assignmentsOf, recordFor } from '../stand-in/data/assignments.ts';
import { finish, force, newPage, server, signIn } from './stage.ts';
import { measure } from './tasks.ts';

const [sample] = assignmentsOf('olga.park');
/**
 * One real assignment serves as the template. Its request and user are split off because each copy
 * gets its own version of them.
 */
const { request, user, ...record } = recordFor(sample, 'olga.park');
/**
 * With 1,000 people for 2,000 assignments, each person occurs twice: assignments 5 and 1005 have
 * the same user.
 */
const crowd = people().slice(-1000);
/**
 * The index makes ids and names unique and spaces the end dates one hour apart, so sorting by date
 * has a definite order. Assignments 0, 3, 6 and so on aren't auditor decisions.
 */
const assignments = Array.from({ length: 2000 }, (_, at) => {
  const { domain, userId, displayName, email } = crowd[at % crowd.length];
  return {
    ...record,
    id: 10_000 + at,
    isAuditorDecision: at % 3 > 0,
    entitlement: { name: `Berth Planner ${at}` },
    user: { ...user, domain, userId, name: displayName, email },
    request: { ...request, workflows: [] },
    campaign: { ...record.campaign, endDate: new Date(Date.now() + at * 3_600_000).toISOString() },
  };
});

const page = await newPage({ viewport: { width: 1280, height: 800 } });
await page.route('**/agsrv/Assignment', (route) =>
  route.fulfill({ json: { result: assignments } }),
);
// Prepares the reply for the flag that "A mark" sets later.
await force({ path: '/AssignmentFlagHistory', body: { result: 1 } });
await signIn(page, 'olga.park');
await page.goto(`${server}/mainmenu`);
await page.getByText('Access Governance', { exact: true }).first().click();
// Lets the work of opening the page die down, so it isn't counted in the first measurement.
await page.waitForTimeout(3000);

const list = page.locator('app-assignment-list');
const row = list.locator('app-assignment-list-item h2').first();
await measure(page, 'The list', async () => {
  await page.getByText('Review Campaigns', { exact: true }).first().click();
  await row.waitFor();
});
await measure(page, 'Quick scrolling', async () => {
  await row.hover();
  // A notch about every 16 ms is close to one per frame at 60 Hz. Together they scroll up to
  // 12,000 pixels.
  for (let notches = 0; notches < 100; notches++) {
    await page.mouse.wheel(0, 120);
    await page.waitForTimeout(16);
  }
});
await measure(page, 'A jump to the middle', () =>
  list
    .locator('.inner-scroll')
    .evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight / 2)),
);
// The text arrives in one step, not letter by letter. Ignoring case, it occurs in 1,111 of the
// names: 1, 10 to 19, 100 to 199 and 1000 to 1999.
await measure(page, 'A search', () => page.getByRole('searchbox').fill('planner 1'));
await measure(page, 'Another order', async () => {
  await page.getByRole('button', { name: 'Sort' }).click();
  await page.getByRole('button', { name: 'Oldest' }).click();
});
await measure(page, 'A mark', async () => {
  await list
    .getByRole('button', { name: /^Actions for/ })
    .nth(3)
    .press('Enter');
  await page.getByRole('button', { name: 'Flag', exact: true }).last().click();
});
await measure(page, '"Details"', () =>
  page.getByRole('button', { name: 'Details' }).press('Enter'),
);

/**
 * A locator is looked up only when it's used, so it can be defined before this list is on the
 * page.
 */
const many = page.locator('app-assignment-multi-decision-list');
await measure(page, 'Deciding many', async () => {
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Autumn Access' }).click();
  await many.locator('h2').first().waitFor();
});
await measure(page, 'The first pick', () => many.locator('h2 button').nth(2).click());
await measure(page, 'All picks', () => many.getByRole('button', { name: 'Select All' }).click());
await finish();
