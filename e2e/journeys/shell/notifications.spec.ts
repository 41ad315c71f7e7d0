/*
 * Checks how notifications reach the user, as toasts, questions and rows of the notification page,
 * and what pressing, swiping, deleting and filtering do to them. Several tests push a message to
 * the test server while the page is open, and then act on what appears. Rows are addressed by
 * position, and a locator is resolved anew at each use, so "newest" means whichever row is first
 * at that moment: after a deletion it is the next one. Downloads and popups are awaited from
 * before the press that starts them.
 */
import { JobType } from '../../../src/app/core/constants/job-types.ts';
import { inboxOf } from '../../../stand-in/data/requests.ts';
import { announce } from '../../../stand-in/tickets.ts';
import { expect, test } from '../../fixture';

const report = { id: 4102, fileName: 'Berth access.csv' };
/**
 * Builds the body of a push for one user: the text to show, and the data that decides what
 * accepting it does. The callers pass the inner data field as a JSON string, not as an object.
 */
const push = (userId: string, title: string, body: string, data: object) => ({
  data: { userId, message: { notification: { title, body }, data } },
});

test('a completed decision shows a toast, updates the count and stays in the notifications', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  // Read before the approval, because the expected count is one less: 5 open requests must become
  // "Pending Requests 4".
  const count = inboxOf('nora.park').length;
  await page.goto('/approver/requests');
  const item = page.locator('app-row-actions').filter({ hasText: 'VPN Access' });
  await item.getByRole('button', { name: /^Actions for/ }).press('Enter');
  await page.getByRole('button', { name: 'Approve', exact: true }).last().click();
  await page.locator('app-approver-action-modal').getByRole('button', { name: 'Approve' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  const done = 'Your decision on "Add Privilege VPN Access" was carried out.';
  await expect(page.locator('ion-toast')).toContainText(done);
  await page.getByRole('button', { name: 'Home' }).click();
  const entry = page.getByRole('button', { name: `Pending Requests ${count - 1}` }).last();
  await expect(entry).toBeVisible();
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(page.locator('app-notification-tray app-row-actions').first()).toContainText(done);
});

test('a finished report can be downloaded from its toast and from the notifications', async ({
  page,
  request,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await request.post(
    '/__standin/push',
    push('anna.reed', 'Your report is ready', '', {
      notificationType: 'report',
      data: JSON.stringify(report),
    }),
  );
  await expect(page.getByText('Your report is ready')).toBeVisible();
  const pushed = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download' }).click();
  expect((await pushed).suggestedFilename()).toBe('Berth access.csv');

  await page.getByRole('button', { name: 'Notifications' }).click();
  const newest = page.locator('app-notification-tray app-row-actions').first();
  // The push itself adds no row on top here, so the first row is unchanged and the file is fetched
  // from the second download link.
  await expect(newest).toContainText('Your accounts are unlocked.');
  const kept = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Click to download' }).nth(1).click();
  expect((await kept).suggestedFilename()).toBe('Berth access.csv');
  const shown = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Click to download' }).first().click();
  await shown;

  await newest.getByRole('button', { name: 'Actions' }).focus();
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Delete' }).last().click();
  await expect(newest).toContainText('Group owners.pdf');
});

test("a double click downloads a report once, and an empty response isn't saved as a file", async ({
  forceResponse,
  page,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/notification-tray');
  const link = page.getByRole('button', { name: 'Click to download' }).nth(1);
  await forceResponse({ path: '/download/4102', body: '' });
  // Both clicks run in one go inside the page, before any answer can arrive, so the second one
  // meets a download that is still under way.
  await link.evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await answerDialog('Something went wrong.');
  expect(await sentRequests('/download/4102')).toHaveLength(1);
  const saved = page.waitForEvent('download');
  // The empty body was forced for one request only, so this press gets the real file and shows
  // that the link works again.
  await link.click();
  expect((await saved).suggestedFilename()).toBe('Berth access.csv');
});

test('a notification of a new request opens the request', async ({ page, request, signIn }) => {
  await signIn('nora.park');
  await page.goto('/mainmenu');
  const data = { notificationType: 'request', data: '{"id":1001}' };
  await request.post('/__standin/push', push('nora.park', 'New request', 'Open it?', data));
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/\/approver\/requests\/1001/);
});

test(
  "a notification of new requests opens the user's own requests, even from the administrator's view",
  { tag: '@once' },
  async ({ page, request, sentRequests, signIn }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    const admin = page.getByRole('button', { name: 'Admin' });
    await admin.click();
    // The push must not arrive before the administrator's view is on, or the switch back would
    // prove nothing.
    await expect(admin).toHaveAttribute('aria-pressed', 'true');
    const data = { notificationType: 'request', data: '3' };
    await request.post('/__standin/push', push('nora.park', 'New requests', 'Open them?', data));
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(admin).toHaveAttribute('aria-pressed', 'false');
    const lists = await sentRequests<{ asAdmin: boolean }>('/approver/requests', 'POST');
    // One entry for each time the list was loaded: the user's own requests at first, the
    // administrator's after "Admin", and the user's own again through the notification.
    expect(lists.map(({ body }) => body.asAdmin)).toEqual([false, true, false]);
  },
);

test('a notification waits until the user stops typing', async ({ page, request, signIn }) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  const search = page.getByRole('searchbox');
  // The pauses keep the typing going around the push, which is sent between the two words: three
  // letters at 300 ms take about 0.9 seconds.
  await search.pressSequentially('VPN', { delay: 300 });
  const data = { notificationType: 'request', data: '{"id":1001}' };
  await request.post('/__standin/push', push('nora.park', 'New request', 'Open it?', data));
  await search.pressSequentially(' Access', { delay: 300 });
  // A dialog that opened too early would take the focus and swallow letters, so the full text
  // shows that it waited.
  await expect(search).toHaveValue('VPN Access');
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/\/approver\/requests\/1001/);
});

test("notifications that fail to load aren't shown as none", async ({
  page,
  forceResponse,
  request,
  signIn,
}) => {
  await signIn('pia.ross');
  await forceResponse({ method: 'PUT', path: '', status: 500, times: 0 });
  await page.goto('/notification-tray');
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
  await request.post('/__standin/reset');
  // No press on "Try again" comes before this, so the page has to load again by itself once the
  // server answers.
  await expect(page.getByText('You are up-to-date with notifications.')).toBeVisible();
});

test('swiping a notification one way marks it as read, the other way deletes it', async ({
  page,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/notification-tray');
  const rows = page.locator('app-notification-tray app-row-actions');
  const newest = rows.first();
  // Playwright itself can only tap.
  const devTools = await page.context().newCDPSession(page);
  // Positions are fractions of the row's width: 0.2 to 0.95 moves right, 0.8 to 0.05 left. The
  // first two checks wait until the previous swipe has closed and both options exist, and the box
  // is measured only then.
  const swipe = async (from: number, to: number, end: 'touchEnd' | 'touchCancel' = 'touchEnd') => {
    await expect(newest.locator('ion-item-sliding')).not.toHaveClass(/active-slide/);
    await expect(newest.locator('ion-item-option')).toHaveCount(2);
    const { x, y, width } = (await newest.boundingBox())!;
    // Touch points are multiplied by the zoom of the page: at 1.1, a point 100 pixels from the
    // left is sent as 110.
    const zoom = await page.evaluate(() => visualViewport!.scale);
    // The touch that ends or cancels is sent without positions, which gives an empty list of
    // points, as no finger is left on the screen.
    const touch = (type: 'touchStart' | 'touchMove' | typeof end, ...positions: number[]) =>
      devTools.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: positions.map((position) => ({
          x: (x + width * position) * zoom,
          y: (y + 20) * zoom,
        })),
      });
    await touch('touchStart', from);
    // Twenty small moves make a drag out of a jump: from 0.8 to 0.05, each covers 0.0375 of the
    // width, so the first lands at 0.7625.
    for (let step = 1; step <= 20; step++)
      await touch('touchMove', from + ((to - from) * step) / 20);
    await expect(newest.locator('ion-item-sliding')).toHaveClass(/active-swipe/);
    await touch(end);
  };
  await expect(newest.getByRole('img', { name: 'Unread' })).toBeVisible();
  await swipe(0.2, 0.95);
  await expect(newest.getByRole('img', { name: 'Unread' })).toBeHidden();
  await swipe(0.8, 0.05);
  await expect(newest).toContainText('Group owners.pdf');
  await swipe(0.8, 0.05);
  await expect(newest).toContainText('Crane Crew North');

  // A swipe that is interrupted, as by a call, or that moves a zoomed page only shows "Delete".
  const remaining = await rows.count();
  await swipe(0.8, 0.05, 'touchCancel');
  await newest.getByRole('button', { name: 'Delete' }).click();
  await expect(rows).toHaveCount(remaining - 1);
  await devTools.send('Emulation.setPageScaleFactor', { pageScaleFactor: 1.1 });
  await swipe(0.8, 0.05);
  await newest.getByRole('button', { name: 'Delete' }).click();
  await expect(rows).toHaveCount(remaining - 2);
});

test('dragging the mouse across a notification shows "Delete", but doesn\'t delete it', async ({
  page,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/notification-tray');
  const newest = page.locator('app-notification-tray app-row-actions').first();
  // Scrolls the row into view before it is measured, since the mouse is moved by plain coordinates
  // afterwards.
  await newest.hover();
  const { x, y, width } = (await newest.boundingBox())!;
  await page.mouse.move(x + width * 0.8, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + width * 0.05, y + 20, { steps: 20 });
  await expect(newest.locator('ion-item-sliding')).toHaveClass(/active-swipe/);
  await page.mouse.up();
  await newest.getByRole('button', { name: 'Delete' }).click();
  await expect(newest).toContainText('Group owners.pdf');
});

test('rows ignore presses and swipes right after a new notification has moved them', async ({
  page,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/notification-tray');
  const rows = page.locator('app-notification-tray app-row-actions');
  await expect(rows.nth(1)).toContainText('Group owners.pdf');
  const { x, y } = (await rows.nth(1).boundingBox())!;
  // Creates a function that stays in the page and tells whether a point 60 pixels to the right of
  // and 30 below the second row's corner belongs to a row. The point is fixed, while the rows move
  // beneath it.
  const isRowHit = await page.evaluateHandle(
    ([left, top]) =>
      () =>
        !!document.elementFromPoint(left + 60, top + 30)?.closest('app-row-actions'),
    [x, y],
  );
  expect(await isRowHit.evaluate((isHit) => isHit())).toBe(true);
  // The promise is wrapped in an object, because a bare one would be awaited here. This way the
  // call returns as soon as the observer is in place, before the notification is sent.
  const move = await isRowHit.evaluateHandle((isHit) => {
    const list = document.querySelector('app-notification-tray ion-list')!;
    const isHitThen = new Promise<boolean>((resolve) => {
      // Observes the list from inside the page, as a query from the test could come too late to
      // catch the short time in which rows don't react.
      const observer = new MutationObserver(() => {
        if (list.querySelector('app-row-actions')?.textContent.includes('Tug Masters'))
          resolve(isHit());
      });
      observer.observe(list, { subtree: true, childList: true, characterData: true });
    });
    return { isHitThen };
  });
  announce('anna.reed', { jobType: JobType.CREATE_GROUP, title: 'Tug Masters', body: '' });
  expect(await move.evaluate(({ isHitThen }) => isHitThen)).toBe(false);
  await expect.poll(() => isRowHit.evaluate((isHit) => isHit())).toBe(true);
});

test('the category filter stays while notifications are deleted, and is cleared when the page is left', async ({
  page,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/notification-tray');
  const rows = page.locator('app-notification-tray app-row-actions');
  const filter = page.getByRole('button', { name: 'Filter' });
  const deleteFirst = async () => {
    await rows.first().getByRole('button', { name: 'Actions' }).press('Enter');
    await page.getByRole('button', { name: 'Delete' }).last().click();
  };
  await filter.click();
  await page.getByRole('radio', { name: 'Reports', exact: true }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  // A list of patterns also fixes the number and order of the rows, so no row of another category
  // may remain.
  await expect(rows).toHaveText([/Group owners\.pdf/, /Berth access\.csv/]);
  await deleteFirst();
  await expect(rows).toHaveText([/Berth access\.csv/]);
  await expect(filter).toHaveAttribute('aria-pressed', 'true');
  await deleteFirst();
  await expect(page.getByText('There are no notifications in this category.')).toBeVisible();
  await filter.click();
  // With no rows left to judge by, the dialog has to show that the choice itself was kept.
  await expect(page.getByRole('radio', { name: 'Reports', exact: true })).toBeChecked();
  await page.locator('app-dialog-frame').getByRole('button', { name: 'Cancel' }).click();

  await page.getByRole('button', { name: 'Home' }).click();
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(rows.first()).toContainText('Your accounts are unlocked.');
  await expect(filter).toHaveAttribute('aria-pressed', 'false');
});
