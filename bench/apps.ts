// Measures the longest time for which My Apps blocks the page, with 500 applications.
import type { PortalRecord } from '../src/app/sso/sso-app.ts';
import { finish, newPage, server, signIn } from './stage.ts';
import { measure } from './tasks.ts';

/**
 * The mocked responses and the tile count that allAreDrawn waits for both use this number, so they
 * have to change together.
 */
const COUNT = 500;
const page = await newPage({ viewport: { width: 1280, height: 800 } });

// Repeats the user's own applications and their license figures until there are 500.
const many = <Row>(rows: Row[], copy: (row: Row, at: number) => Row) =>
  Array.from({ length: COUNT }, (_, at) => copy(rows[at % rows.length], at));
// Both routes are registered before the page is opened, so its first load already gets the
// enlarged lists.
await page.route(/sso\.svc\/portal/, async (route) => {
  const apps = (await (await route.fetch()).json()) as PortalRecord[];
  const plain = { Hidden: false, AutoSignOnEnabled: false };
  // The flags, Id and Name follow the spread of app and therefore override its values. The index
  // as Id keeps repeated applications distinct.
  const json = many(apps, (app, Id) => ({ ...app, ...plain, Id, Name: `${app.Name} ${Id}` }));
  await route.fulfill({ json });
});
await page.route(/sso\.svc\/getAppMetrics/, async (route) => {
  const metrics = (await (await route.fetch()).json()) as { Value: object }[];
  // Gives figure n the Id of application n. If the server sends 8 figures, row 9 repeats figure 1
  // but carries Id 9.
  await route.fulfill({ json: many(metrics, ({ Value }, Id) => ({ Value: { ...Value, Id } })) });
});
await signIn(page, 'nora.park');
await page.goto(`${server}/sso/dashboard`);
await allAreDrawn();

for (const view of ['Icons', 'Details', 'List']) {
  if (view !== 'Icons')
    await measure(page, `${view}: showing`, () => press(view).then(allAreDrawn));
  await measure(page, `${view}: scrolling`, async () => {
    await page.mouse.move(800, 400);
    for (const by of [...Array<number>(10).fill(400), 100_000, -100_000]) {
      await page.mouse.wheel(0, by);
      await page.waitForTimeout(100);
    }
  });
  await measure(page, `${view}: zooming`, async () => {
    for (let step = 0; step < 6; step++) await press(view);
  });
  await measure(page, `${view}: searching`, async () => {
    await page.locator('app-search-field input').pressSequentially('cra', { delay: 150 });
    // Three Backspaces remove the three letters of "cra". With a search text left over, the wait
    // for all 500 tiles could run into its timeout.
    for (let letter = 0; letter < 3; letter++)
      await page.keyboard.press('Backspace', { delay: 150 });
    await allAreDrawn();
  });
  await measure(page, `${view}: sorting`, async () => {
    await press('Sort').then(allAreDrawn);
    await press('Sort').then(allAreDrawn);
  });
}
await measure(page, 'Filter: opening', () => press('Filter'));
// The choice is made between two measurements, so "Done" is timed without it.
await page.locator('ion-radio', { hasText: 'Owned' }).click();
await measure(page, 'Filter: ordering by a figure', () => leavePanel('Done'));
await press('Tags');
await measure(page, 'Tags: canceling', () => leavePanel('Cancel'));

await page.goto(`${server}/sso/edit`);
await allAreDrawn();
await measure(page, 'Edit: selecting', () =>
  page.locator('app-icon-tile .open').first().press('Enter'),
);
// The first press leaves the tab, so the 500 tiles are awaited only after the second one brings
// them back.
await measure(page, 'Edit: to a tab and back', async () => {
  await press('Hide');
  await press('Hide').then(allAreDrawn);
});
await finish();

/**
 * Clicks a button in the header. A search by role would examine every tile on the page, and would
 * be measured too.
 */
async function press(name: string) {
  await page.locator('.my-apps ion-header button', { hasText: name }).click();
  // This pause falls within the measurement, so work that the click starts a little later is still
  // recorded.
  await page.waitForTimeout(200);
}

async function leavePanel(button: string) {
  await page.locator('.app-panel ion-button', { hasText: button }).click();
  await allAreDrawn();
}

async function allAreDrawn() {
  // The function runs in the browser and can't see COUNT, so it's passed as an argument. Polling
  // every 200 ms instead of on each frame keeps the query from adding much work of its own.
  await page.waitForFunction(
    (count) => document.querySelectorAll('app-icon-tile .open').length === count,
    COUNT,
    { polling: 200 },
  );
}
