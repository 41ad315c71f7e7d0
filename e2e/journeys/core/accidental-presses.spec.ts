/*
 * Checks that a second press or a repeated Enter does no harm on a page or dialog that has just
 * appeared, while intentional input still works. Many tests remember the place of a button, press
 * there again after a pause, and then look at the page and the recorded requests. A trial click
 * waits until a button could be pressed, but doesn't press it, so it shows when the app accepts
 * input again. Checks that nothing has happened come after such a click or a fixed wait, because
 * they would pass too early otherwise.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../../fixture';
import { field, topmostButton } from '../../pages/controls';

/**
 * Pause between two presses, in ms. On an idle machine, the next page or message appears in this
 * time.
 */
const PAUSE = 500;

/**
 * Returns a function that presses the place where the button is now, even if something else is
 * there later.
 */
async function pressFunctionFor(page: Page, name: string) {
  // The place is measured once, here. For a button at x 100 with a width of 80, every later press
  // goes to x 140. A button that isn't visible has no box, and the test fails at this point.
  const { x, y, width, height } = (await topmostButton(page, name).boundingBox())!;
  // Unlike a click on a locator, a click of the mouse doesn't wait for anything and doesn't care
  // what it hits, just like a user's hand.
  return () => page.mouse.click(x + width / 2, y + height / 2);
}

/** Presses the button, and then the same place again. */
async function pressTwice(page: Page, name: string) {
  // The button may still be moving into place. The trial click waits until it stands still, so the
  // place measured next is the final one.
  await topmostButton(page, name).click({ trial: true });
  // This has to happen before the press, which may remove the button.
  const press = await pressFunctionFor(page, name);
  await topmostButton(page, name).click();
  await page.waitForTimeout(PAUSE);
  await press();
}

/** Changes that a second press once made on a page that the user hadn't seen yet. */
const cases: {
  /**
   * Completes the title of the test.
   */
  harm: string;
  who: string;
  address: string;
  /**
   * Fills in the first page up to the point where the button can be pressed.
   */
  begin: (page: Page) => Promise<void>;
  pressed: string;
  /**
   * Finds the button that would do the harm on the page that follows.
   */
  next: (page: Page) => Locator;
  /**
   * Part of the path of the request that the harm would cause.
   */
  sent: string;
}[] = [
  {
    harm: 'enables all accounts',
    who: 'nora.park',
    address: '/lcm/enable/userselection',
    begin: async (page) => {
      await field(page, 'user').fill('Victor Young');
      await page.getByRole('button', { name: 'Victor Young' }).click();
    },
    pressed: 'No',
    next: (page) => topmostButton(page, 'Continue'),
    sent: '/enabedstate',
  },
  {
    harm: 'unenrolls the caller',
    who: 'gail.hunt',
    address: '/hd/unenroll/user-selector',
    begin: async (page) => {
      await field(page, 'Enter managed user email').fill('hugo.ivy');
      await page.getByRole('button', { name: 'hugo.ivy' }).click();
      await field(page, 'Enter verification code').fill('1234');
    },
    pressed: 'Continue',
    next: (page) => topmostButton(page, 'Unenroll HARBOR/hugo.ivy'),
    sent: '/unenroll',
  },
  {
    harm: 'saves the campaign',
    who: 'owen.park',
    address: '/ag/campaign/create?id=302',
    begin: (page) => topmostButton(page, 'Name/Date').click(),
    pressed: 'Next',
    next: (page) => topmostButton(page, 'Done'),
    sent: '/CampaignTemplate',
  },
];
for (const { harm, who, address, begin, pressed, next, sent: path } of cases) {
  test(`a double click never ${harm}`, async ({ page, sentRequests, signIn }) => {
    await signIn(who);
    await page.goto(address);
    await begin(page);
    await pressTwice(page, pressed);
    // The button accepts presses again, and nothing covers it.
    await next(page).click({ trial: true });
    // Opening a page may read from the same path, so GET requests don't count. Any other method
    // would be a change.
    expect((await sentRequests(path)).filter(({ method }) => method !== 'GET')).toEqual([]);
  });
}

test('a second press on "Sign In" opens nothing in the main menu', async ({ page }) => {
  await page.goto('/login');
  await field(page, 'Username or email').fill('vera.west@harborline.test');
  await topmostButton(page, 'Next').click();
  await field(page, 'Password').fill('Harbor!2023');
  await pressTwice(page, 'Sign In');
  await expect(page.locator('app-main-menu').getByText('View My Account')).toBeAttached();
  expect(await page.evaluate(() => localStorage.getItem('menuEntry'))).toBeNull();
});

test('after a pause, a press where "Sign In" was opens the menu entry there', async ({
  forceResponse,
  page,
}) => {
  await page.goto('/login');
  await field(page, 'Username or email').fill('vera.west@harborline.test');
  await topmostButton(page, 'Next').click();
  await field(page, 'Password').fill('Harbor!2023');
  // The slow answer puts more than a second between the press on "Sign In" and the menu, so the
  // menu appears long after the press.
  await forceResponse({ path: '/api/login', delayMs: 1500 });
  await topmostButton(page, 'Sign In').click({ trial: true });
  const press = await pressFunctionFor(page, 'Sign In');
  await topmostButton(page, 'Sign In').click();
  await page.locator('app-main-menu').getByText('Change Password').click({ trial: true });
  // The wait is well above PAUSE. After it, a press in the old place is no longer taken for a
  // repeated one, even though the place is the same.
  await page.waitForTimeout(1200);
  await press();
  // Which entry lies under the press depends on the layout, so it is enough that the menu has been
  // left.
  await expect(page).not.toHaveURL('/mainmenu');
});

test('a row that appears under the last press opens at once if it is pressed in another place', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn('nora.park');
  await page.goto('/mainmenu');
  const entry = page.locator('app-main-menu').getByText('Pending Requests');
  await entry.click({ trial: true });
  const { x, y, height } = (await entry.boundingBox())!;
  const middle = y + height / 2;
  // This press and the next are at the same height but 145 pixels apart. The distance alone must
  // make the second one count, as there is no pause before it.
  await page.mouse.click(x + 150, middle);
  const rows = page.locator('app-approver-list-item').filter({ hasText: 'For:' });
  await rows.first().waitFor();
  await page.mouse.click(x + 5, middle);
  await expect(page).toHaveURL(/requests\/\d+$/);
});

test(
  "a row opens right after the mouse's Back button, without moving the mouse",
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    const row = page.locator('app-approver-list-item').filter({ hasText: 'VPN Access' });
    await row.click({ trial: true });
    const { x, y } = (await row.boundingBox())!;
    await page.mouse.click(x + 200, y + 20);
    await expect(page).toHaveURL(/requests\/\d+$/);
    await page.waitForTimeout(PAUSE);
    // Playwright itself doesn't know this button.
    const devTools = await page.context().newCDPSession(page);
    // The browser needs both events, in this order, for one press of the button.
    for (const type of ['mousePressed', 'mouseReleased'] as const)
      await devTools.send('Input.dispatchMouseEvent', {
        type,
        x: x + 200,
        y: y + 20,
        button: 'back',
        clickCount: 1,
      });
    await expect(page).toHaveURL('/approver/requests');
    await page.waitForTimeout(PAUSE);
    // The place is exactly that of the first press on the row. The Back button in between must
    // keep this press from being taken for a repetition.
    await page.mouse.click(x + 200, y + 20);
    await expect(page).toHaveURL(/requests\/\d+$/);
  },
);

test('a second press on "Add" removes nothing from the menu', async ({ page, signIn }) => {
  await signIn('anna.reed');
  await page.goto('/mainmenu');
  await pressTwice(page, 'Add');
  // By now, the page would show the effect of the second press.
  await topmostButton(page, 'Unselect All').click({ trial: true });
  await expect(topmostButton(page, 'Unselect All')).toBeVisible();
});

test('if an effect can be undone, all presses count except the second of a double click', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/mainmenu');
  await topmostButton(page, 'Edit').click();
  const marks = page.locator('app-main-menu').getByRole('button', { name: /^Remove / });
  await marks.first().waitFor();
  // The labels are read in advance, because the entries move up as soon as one is removed.
  const label = (index: number) => marks.nth(index).getAttribute('aria-label');
  const [first, second, third] = [(await label(0))!, (await label(1))!, (await label(2))!];
  const pressAgain = await pressFunctionFor(page, first);
  // The double click may remove one entry, so the second moves to the front. The press after the
  // pause is in the same place, but it counts and brings the third to the front.
  await topmostButton(page, first).dblclick();
  await page.waitForTimeout(PAUSE);
  await expect(marks.first()).toHaveAccessibleName(second);
  await pressAgain();
  await expect(marks.first()).toHaveAccessibleName(third);

  await page.goto('/approver/requests/edit?viewType=List&selectedView=Requestor');
  // Both presses count here: the first selects everything, and the second undoes it, which leaves
  // 0. The double click below counts once, so the 20 loaded rows stay selected.
  await pressTwice(page, 'Select All');
  await expect(page.getByRole('heading', { name: '0 Selected', exact: true })).toBeVisible();
  await page.waitForTimeout(PAUSE);
  await topmostButton(page, 'Select All').dblclick();
  await expect(page.getByRole('heading', { name: /^20 of \d+ Selected$/ })).toBeVisible();
});

test('"Done" closes a filter right after "Done" in the same place has closed a list', async ({
  page,
  signIn,
}) => {
  // On a phone, both dialogs fill the screen.
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn('olga.park');
  await page.goto('/ag/v2/assignments');
  await topmostButton(page, 'Filter').click();
  await page.locator('app-ag-filter-modal').getByText('Filter Actions').click();
  const list = page.locator('.select-modal');
  await list.getByRole('button', { name: 'Done' }).click({ trial: true });
  // The place is that of the list's button. Once the list has closed, the same place belongs to
  // the button of the filter, and the second press has to reach it.
  const press = await pressFunctionFor(page, 'Done');
  await press();
  await expect(list).toHaveCount(0);
  await page.waitForTimeout(PAUSE);
  await press();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('a second press on "Done" doesn\'t complete a work item', async ({ page, signIn }) => {
  await signIn('olga.park');
  await page.goto('/grantor/list');
  await page.getByRole('button', { name: /^Grant- Locker/ }).click();
  const openDialog = topmostButton(page, 'Done');
  await openDialog.click();
  const confirm = page.locator('ion-modal').getByRole('button', { name: 'Done' });
  await confirm.click({ trial: true });
  // The dialog was opened and cancelled just to learn where its "Done" appears. The click that
  // opens it again is given this place, 9 pixels in from the corner, so the next press falls on
  // both buttons.
  const { x, y } = (await confirm.boundingBox())!;
  await topmostButton(page, 'Cancel').click();
  await expect(confirm).toHaveCount(0);
  // In some windows, the row's menu has its "Done" where the dialog has its own.
  await openDialog.dispatchEvent('click', { detail: 1, clientX: x + 9, clientY: y + 9 });
  await expect(confirm).toBeVisible();
  await page.waitForTimeout(PAUSE);
  await page.mouse.click(x + 9, y + 9);
  await page.waitForTimeout(PAUSE);
  await expect(confirm).toBeVisible();
});

for (const way of ['press', 'Enter']) {
  test(`a second ${way} doesn't send a wrong password again`, async ({
    page,
    forceResponse,
    sentRequests,
    signIn,
  }) => {
    await signIn('nora.park');
    // The answer arrives 150 ms after the first press, well before the second one at 500 ms. So
    // the second press meets a form that is ready again and still holds the wrong password.
    await forceResponse({ path: '/api/token', delayMs: 150, times: 0 });
    await page.goto('/pm/enrollment');
    // Earlier steps may have asked for a token too, so the test counts what is added from here on.
    const before = (await sentRequests('/api/token')).length;
    await field(page, 'Password').fill('wrong');
    if (way === 'press') await pressTwice(page, 'Confirm');
    else {
      await page.keyboard.press('Enter');
      await page.waitForTimeout(PAUSE);
      await page.keyboard.press('Enter');
    }
    await expect(page.getByRole('alert')).toHaveText(/Your password is incorrect/);
    // By now, the request of the second press would have been sent.
    await page.waitForTimeout(PAUSE);
    expect((await sentRequests('/api/token')).length - before).toBe(1);

    // A different password must go through at once: the block is for repeating the same one.
    await field(page, 'Password').fill('Harbor!2023');
    await topmostButton(page, 'Confirm').click();
    await expect(field(page, 'Password')).toBeHidden();
  });
}

test("a second Enter on the sign-in page doesn't send a wrong password again", async ({
  page,
  forceResponse,
  sentRequests,
}) => {
  await page.goto('/login');
  await field(page, 'Username or email').fill('vera.west@harborline.test');
  await topmostButton(page, 'Next').click();
  await forceResponse({ path: '/api/login', delayMs: 150, times: 0 });
  await field(page, 'Password').fill('wrong');
  await page.keyboard.press('Enter');
  await page.waitForTimeout(PAUSE);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText(/incorrect/);
  await page.waitForTimeout(PAUSE);
  expect(await sentRequests('/api/login')).toHaveLength(1);
});

test('a press right after a page has loaded is ignored', async ({
  page,
  forceResponse,
  sentRequests,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/pm/unlock/mfa-selector');
  await field(page, 'Enter verification code').fill('1234');
  // The delay keeps "Continue" disabled for a while on the new page, so the test can catch the
  // moment when it becomes enabled.
  await forceResponse({ path: '/khconnectors', delayMs: 1500 });
  await topmostButton(page, 'Continue').click();
  await expect(page).toHaveURL('/pm/unlock/connectors');
  await expect(topmostButton(page, 'Continue')).toBeDisabled();
  // Runs in the browser, where it is checked on every frame. A check from outside would notice the
  // change later, and the press might then come too late to be ignored.
  const isEnabled = () => !document.querySelector('app-domain-selector ion-footer [disabled]');
  await page.waitForFunction(isEnabled);
  const press = await pressFunctionFor(page, 'Continue');
  await press();
  await topmostButton(page, 'Continue').click({ trial: true });
  expect(await sentRequests('/unlock-multi')).toEqual([]);
  // The same button works normally a moment later, so the press before was ignored because of its
  // time and not its place.
  await topmostButton(page, 'Continue').click();
  await expect.poll(() => sentRequests('/unlock-multi')).toHaveLength(1);
});

test('continuous presses do nothing on the next page until the user pauses', async ({
  page,
  sentRequests,
  signIn,
}) => {
  await signIn('anna.reed');
  // A busy machine may cause a pause by itself, and the next press then counts. Such an attempt is
  // repeated, because it can't show a fault.
  await expect(async () => {
    // An attempt that is repeated adds its own requests, so each one compares with the number at
    // its start.
    const { length } = await sentRequests('/unlock-multi');
    await page.goto('/pm/unlock/mfa-selector');
    await field(page, 'Enter verification code').fill('1234');
    await topmostButton(page, 'Continue').click({ trial: true });
    const press = await pressFunctionFor(page, 'Continue');
    // The promises are kept and awaited together after the loop, so a press that fails still makes
    // the attempt fail.
    const presses: Promise<void>[] = [];
    // The presses don't wait for the page to handle the previous one, because that would be a
    // pause.
    for (let seen = 0; seen < 10; seen += Number(page.url().endsWith('/pm/unlock/connectors'))) {
      // The loop ends after ten presses that found the new address, about two seconds of pressing
      // there. If the address changes with the third press, twelve are made in all.
      presses.push(press());
      await page.waitForTimeout(200);
    }
    await Promise.all(presses);
    await expect(page).toHaveURL('/pm/unlock/connectors');
    expect(await sentRequests('/unlock-multi')).toHaveLength(length);
    // Now the user does pause, and the next press in the same place must send exactly one request.
    await page.waitForTimeout(1200);
    await press();
    await expect.poll(() => sentRequests('/unlock-multi')).toHaveLength(length + 1);
  }).toPass();
});

test('"Next" can be pressed quickly through a wizard, but doesn\'t save on the last step', async ({
  page,
  sentRequests,
  signIn,
}) => {
  await signIn('owen.park');
  await page.goto('/ag/campaign/create?id=302');
  await topmostButton(page, 'Next').click({ trial: true });
  const press = await pressFunctionFor(page, 'Next');
  const step = page.locator('[aria-current=step]');
  // Presses, looks for the last step for up to 250 ms, and presses again without a break. Each
  // step before the last must accept such a quick press.
  await expect(async () => {
    await press();
    await expect(step).toHaveText('Result', { timeout: 250 });
  }).toPass({ intervals: [0] });
  // This one meets "Done", which has taken the place of "Next", and must not save.
  await press();
  // The button accepts presses again, and nothing is being saved.
  await topmostButton(page, 'Done').click({ trial: true });
  expect(await sentRequests('/CampaignTemplate', 'PATCH')).toEqual([]);
});

test('a second Enter on "Next" doesn\'t press "Cancel", which has just received the focus', async ({
  page,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/gss/groups/edit');
  await page.getByRole('button', { name: /^Crane Club/ }).click();
  // A button that has just appeared accepts no keys until it accepts presses.
  await topmostButton(page, 'Next').click({ trial: true });
  await topmostButton(page, 'Next').press('Enter');
  await page.waitForTimeout(PAUSE);
  await page.keyboard.press('Enter');
  await page.waitForTimeout(PAUSE);
  // "Cancel" would have left these pages. As "Members" is still there, the second Enter did
  // nothing.
  await expect(topmostButton(page, 'Members')).toBeVisible();
});

test('by keyboard, a list opens at the selected option, and a second press leaves it open', async ({
  page,
  signIn,
}) => {
  await signIn('owen.park');
  await page.goto('/ag/campaign/create');
  const type = page.getByRole('button', { name: /^Campaign Type/ });
  await type.press('Space');
  await page.waitForTimeout(PAUSE);
  await page.keyboard.press('Space');
  // The second press must neither choose an option nor close the list, and the focus stays on the
  // option that is selected now.
  await expect(page.getByRole('radio', { name: 'Identity Store (LCM)' })).toBeFocused();
  await page.keyboard.press('ArrowDown');
  // The arrow key lies between this press and the last one, so Space counts again and chooses the
  // next option.
  await page.keyboard.press('Space');
  await expect(type).toHaveAccessibleName(/Pre-configured Apps/);
});

test("a second Enter doesn't submit a security question that has just appeared", async ({
  page,
  signIn,
}) => {
  await signIn('ben.cole');
  await page.goto('/pm/unlock/mfa-selector');
  await page.getByRole('radio', { name: 'Quillon Questions' }).click();
  await topmostButton(page, 'Continue').click();
  await field(page, 'Answer 1:').fill('blue');
  await page.keyboard.press('Enter');
  await page.waitForTimeout(PAUSE);
  await page.keyboard.press('Enter');
  await expect(field(page, 'Answer 2:')).toBeVisible();
  await topmostButton(page, 'Continue').click({ trial: true });
  // An empty answer would bring up an error. The filter skips alerts without text, which may be on
  // the page all the time.
  await expect(page.getByRole('alert').filter({ hasText: /./ })).toHaveCount(0);
});

test("a second press next to a message doesn't close it", async ({ page, signIn }) => {
  await signIn('owen.park');
  await page.goto('/ag/campaign/create');
  await topmostButton(page, 'Next').click();
  const message = page.getByText('Select at least one privilege');
  await pressTwice(page, 'Next');
  // Once "OK" accepts presses, the second press has been handled, and the message must still be
  // open.
  await topmostButton(page, 'OK').click({ trial: true });
  await expect(message).toBeVisible();
  // A press in another place is intentional, and closes the message.
  await page.mouse.click(5, 300);
  await expect(message).toHaveCount(0);
});

test("a press meant for the page doesn't close a notification that has just appeared", async ({
  page,
  request,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/approver/requests');
  // Moves the pointer first, because the press may be the first one on the page.
  await page.getByRole('searchbox').hover();
  const notification = { title: 'New request', body: 'Open it?' };
  // The inner data is JSON within a string. Its id, 1001, is the one that appears in the address
  // after "Yes".
  const data = { notificationType: 'request', data: '{"id":1001}' };
  const message = { notification, data };
  await request.post('/__standin/push', { data: { userId: 'nora.park', message } });
  await page.getByText('Open it?').waitFor();
  await page.waitForTimeout(PAUSE);
  // The press falls beside the notification. It was meant for the page, so the notification has to
  // stay until "Yes" is pressed.
  await page.mouse.click(5, 300);
  await topmostButton(page, 'Yes').click();
  await expect(page).toHaveURL('/approver/requests/1001');
});

test('a new password is sent once, even if the results page loads slowly', async ({
  page,
  sentRequests,
  signIn,
}) => {
  // This promise holds back the script of the results page until the test calls "release".
  const { promise: isReleased, resolve: release } = Promise.withResolvers<void>();
  await page.route(/chunk-.*\.js$/, async (route) => {
    const response = await route.fetch();
    // The names of the scripts don't tell which page they contain, so the test searches their
    // text. All others are passed on without waiting.
    if ((await response.text()).includes('[`app-connectors-result`]')) await isReleased;
    await route.fulfill({ response });
  });
  await signIn('anna.reed');
  await page.goto('/pm/change/connectors');
  await topmostButton(page, 'Continue').click();
  await field(page, 'Old Password:').fill('Harbor!2023');
  await field(page, 'New Password:').fill('Blue-Whale-7');
  await field(page, 'Confirm:').fill('Blue-Whale-7');
  await page.keyboard.press('Enter');
  await expect.poll(() => sentRequests('/changepassword')).toHaveLength(1);
  await page.waitForTimeout(300);
  // The password has been sent, but the results page can't open yet. The form is still there, and
  // a second Enter must not send it again.
  await page.keyboard.press('Enter');
  await expect(topmostButton(page, 'Continue')).toBeDisabled();
  release();
  await expect(page).toHaveURL('/pm/change/connectors-result');
  expect(await sentRequests('/changepassword')).toHaveLength(1);
  // Some requests may still be in a handler when the test ends. Their errors would otherwise fail
  // a test that has passed.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('a second press leaves an action sheet open and selects nothing', async ({ page, signIn }) => {
  await signIn('owen.park');
  await page.goto('/reports/v2/list');
  await page.getByRole('heading', { name: 'Accounts' }).getByRole('button').click();
  await topmostButton(page, 'Zero logins').click();
  await pressTwice(page, 'Generate report');
  // The sheet is still open and nothing was chosen, or this button would be gone.
  await topmostButton(page, 'Generate CSV').click();
  await expect(page.getByText('Your report is being generated.')).toBeVisible();
});

test(
  'typing right after "Deny" fills in the comment, and a second Enter adds no line',
  { tag: '@once' },
  async ({ page, forceResponse, signIn, answerDialog }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    const comments = field(page, 'Comments');
    // The decision fails in each round, and the comment has to be kept. The second round therefore
    // continues the text of the first: "Not now" becomes "Not now, sorry".
    for (const [typed, comment] of [
      ['Not now', 'Not now'],
      [', sorry', 'Not now, sorry'],
    ]) {
      await page.getByRole('button', { name: /^Actions for .*Crane/ }).press('Enter');
      await topmostButton(page, 'Deny').click({ trial: true });
      // A keyboard user has pressed other keys since the last Enter.
      await topmostButton(page, 'Deny').press('Shift');
      await topmostButton(page, 'Deny').press('Enter');
      await expect(comments).toBeFocused();
      // This Enter follows the one on "Deny" directly. If it reached the comment, the text would
      // begin with a line break and the comparison below would fail.
      await page.keyboard.press('Enter');
      await page.keyboard.type(typed);
      await expect(comments).toHaveValue(comment);
      // With a failed request, the row stays in the list, and the next round can open the same
      // dialog.
      await forceResponse({ path: '/requestdecision', status: 500 });
      await topmostButton(page, 'Deny').click();
      await answerDialog('Something went wrong.');
    }
  },
);

test(
  'Enter in a search field works while rows are added to the list',
  { tag: '@once' },
  async ({ page, signIn }) => {
    await signIn('nora.park');
    await page.goto('/approver/requests');
    await page.getByRole('searchbox').focus();
    // The listener is on the document, so it hears the key just if nothing on the way has stopped
    // the event. The browser shows the dataset entry as the attribute checked at the end.
    await page.evaluate(() =>
      document.addEventListener('keyup', () => (document.body.dataset['isReleased'] = 'true')),
    );
    await page.keyboard.down('Enter');
    // The list must grow between pressing and releasing the key, because new content could make
    // the app ignore the key as too early.
    await page.locator('app-long-list').evaluate((list) => list.append('Another row'));
    await page.keyboard.up('Enter');
    await expect(page.locator('body')).toHaveAttribute('data-is-released', 'true');
  },
);
