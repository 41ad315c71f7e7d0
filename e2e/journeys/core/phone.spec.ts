/*
 * Checks the application as it runs inside a phone app, with the native plugins simulated. A test
 * prepares the secure storage or replaces a plugin method, opens a page, sends events as the
 * system would, and compares the recorded plugin calls with what the page shows and what the
 * server received. Preparation comes before the step that uses it, since the app reads stored
 * values and registers itself while it starts. Where the two systems differ, `phone.system`
 * selects the expected result.
 */
import type { Page } from '@playwright/test';
import { factorsOf } from '../../../stand-in/data/factors.ts';
import { expect, holdRequest } from '../../fixture';
import { test } from '../../simulated-phone';
import { topmostButton } from '../../pages/controls';

const ACTION = 'PushNotifications.pushNotificationActionPerformed';
const RECEIVED = 'PushNotifications.pushNotificationReceived';
/**
 * The record is a JSON string inside the notification's data. `message('request', 2)` carries the
 * text `2`, a number of requests, while `message('request', { id: 1001 })` carries one particular
 * request.
 */
const message = (notificationType: string, record: object | number) => ({
  data: { notificationType, data: JSON.stringify(record) },
});

async function enterUserName(page: Page, email: string) {
  await page.getByRole('textbox', { name: 'Username or email' }).fill(email);
  await topmostButton(page, 'Next').click();
}

/**
 * Signing in takes two steps, because the password field is filled only after the name has been
 * submitted.
 */
async function signInWithPassword(page: Page, email: string) {
  await enterUserName(page, email);
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await topmostButton(page, 'Sign In').click();
}

test('the app sets up the splash screen and status bar, and reports a lost network', async ({
  page,
  phone,
  signIn,
}) => {
  await page.emulateMedia({ colorScheme: 'dark' });
  await signIn('nora.park');
  await page.goto('/mainmenu');
  await phone.waitForCall('SplashScreen.hide');
  await expect(page.getByRole('heading', { name: 'Main menu' })).toBeAttached();
  // In a browser, the switch appears together with this button.
  await expect(topmostButton(page, 'Notifications')).toBeVisible();
  await expect(page.locator('app-deployment-switch')).toHaveCount(0);
  // Only iOS is expected to follow the dark scheme here. On Android the body gets no theme
  // attribute, although the same scheme is emulated.
  if (phone.system === 'ios') {
    await phone.waitForCall('StatusBar.setOverlaysWebView', { overlay: true });
    await phone.waitForCall('StatusBar.setStyle', { style: 'DARK' });
  } else {
    await expect(page.locator('body')).not.toHaveAttribute('data-theme');
  }
  await page.emulateMedia({ colorScheme: 'light' });
  await phone.waitForCall('StatusBar.setStyle', { style: 'LIGHT' });

  // The network status of the web view itself doesn't count.
  await page.route('**/vond/**', (route) => route.abort());
  await phone.sendEvent('Network.networkStatusChange', { connected: false });
  await page.locator('app-main-menu').getByText('Change Password').click();
  await expect(page.getByText('Please check your connection and try again.')).toBeVisible();
});

test('a newer build is downloaded, offered and started', async ({ page, phone }) => {
  // The clock is replaced before the page opens, so that the timers of the app run on simulated
  // time.
  await page.clock.install();
  await page.goto('/login');
  await phone.waitForCall('LiveUpdate.ready');
  // The newer build appears only after the app has started, so it has to be found by a later
  // check.
  phone.plugins['LiveUpdate']['sync'] = () => ({ nextBundleId: 'newer' });
  // This skips three minutes (180,000 ms) and fires the timers that become due, without making the
  // test wait.
  await page.clock.fastForward(180_000);
  await topmostButton(page, 'Update').click();
  await phone.waitForCall('LiveUpdate.reload');
});

test('the phone is registered for its user, and reports crashes if the user is on the list', async ({
  page,
  phone,
  sentRequests,
  signIn,
}) => {
  await signIn('nora.park');
  await page.goto('/mainmenu');
  await phone.deliverPushToken();
  await phone.waitForCall('FCM.subscribeTo', { topic: 'QuillonPassgate' });
  // Matching against an array also checks its length, so the phone must be registered exactly
  // once. Further fields in the body are allowed.
  expect((await sentRequests('/documents/users', 'POST')).map(({ body }) => body)).toMatchObject([
    { firebaseToken: 'push-1', deviceUUID: 'device-1', platform: phone.system, model: 'A1' },
  ]);
  await phone.waitForCall('Bugsee.launch', { token: `for-${phone.system}` });
});

test("a phone still gets a token if the user doesn't allow notifications", async ({
  page,
  phone,
}) => {
  // The answer is replaced before the page opens, because the app asks for the permission while it
  // starts.
  phone.plugins['PushNotifications']['requestPermissions'] = () => ({ receive: 'denied' });
  await page.goto('/login');
  await phone.waitForCall('FCM.subscribeTo', { topic: 'QuillonPassgate' });
  // Refusing notifications must prevent the registration for them, but not the topic subscription
  // above. Checking after that subscription gives a wrong call time to show up.
  expect(phone.callsOf('PushNotifications.register')).toEqual([]);
});

test("the app still works if the phone can't register for notifications", async ({
  page,
  phone,
}) => {
  // The waiter starts before the page opens, since a console line can't be read afterwards.
  const logged = page.waitForEvent('console', (line) => line.text().includes('on registration'));
  await page.goto('/login');
  await phone.waitForCall('PushNotifications.register');
  await phone.sendEvent('PushNotifications.registrationError', { error: 'No entitlement' });
  expect((await logged).text()).toBe('Error on registration: {"error":"No entitlement"}');
  // The subscription still happens after the registration error, so one failed plugin doesn't stop
  // the rest of the setup.
  await phone.waitForCall('FCM.subscribeTo', { topic: 'QuillonPassgate' });
});

test('requests that arrive while the app is open are offered, or open after signing in', async ({
  page,
  phone,
  answerDialog,
  request,
}) => {
  test.slow();
  await page.goto('/login');
  // Nobody is signed in yet, so the app has to keep this notification. It then opens the list
  // after the sign-in instead of the main menu.
  await phone.sendEvent(RECEIVED, message('request', 3));
  await signInWithPassword(page, 'nora.park@harborline.test');
  await expect(page).toHaveURL('/approver/requests');
  await topmostButton(page, 'Home').click();
  await expect(page).toHaveURL('/mainmenu');

  await phone.sendEvent(RECEIVED, message('request', 2));
  await answerDialog(/You have 2 new requests\s*Do you want to see the requests now\?/, 'No');
  await expect(page).toHaveURL('/mainmenu');
  // The waiter exists before the event, and `commit` accepts the address as soon as the navigation
  // begins to apply, without waiting for the page to finish loading.
  const opened = page.waitForURL('/approver/requests/1001', { waitUntil: 'commit' });
  await phone.sendEvent(RECEIVED, message('request', { id: 1001 }));
  await answerDialog(/You have 1 new request\s*Do you want to see the request now\?/, 'Yes');
  await opened;

  // The session expires while the app is closed. A tap on a notification then starts the app.
  await page.goto('about:blank');
  // Both tokens expire, because a valid refresh token could silently renew the session and no
  // sign-in would be needed.
  for (const what of ['access', 'refresh'])
    await request.post('/__standin/expire', { data: { what } });
  await page.goto('/mainmenu');
  const notification = message('request', { id: 1002 });
  await phone.sendEvent(ACTION, { actionId: 'tap', notification });
  await answerDialog('Your session has expired, please re-authenticate.');
  await signInWithPassword(page, 'nora.park@harborline.test');
  // The tapped request has to survive the sign-in in between, so the user arrives at 1002 and not
  // at the main menu.
  await expect(page).toHaveURL('/approver/requests/1002');
});

test("notifications that arrive after a sign-out aren't answered or opened as the next user", async ({
  page,
  phone,
  answerDialog,
  sentRequests,
  signIn,
}) => {
  await signIn('nora.park', { stored: { firebaseToken: 'of-this-phone' } });
  await page.goto('/mainmenu');
  await phone.sendEvent(RECEIVED, { body: 'Hello' });
  await expect(page.locator('ion-toast')).toContainText('Hello');
  await page.goto('/logout');
  // Waiting for this call makes sure that the sign-out has reached the phone before the next
  // notification is answered.
  await phone.waitForCall('PushNotifications.removeAllDeliveredNotifications');
  const notification = message('request', { id: 1002 });
  await phone.sendEvent(ACTION, { actionId: 'approve', inputValue: 'Fine', notification });
  await answerDialog("This request wasn't decided, because you weren't signed in.");
  // This one arrives between two users. It must not be kept for whoever signs in next.
  await phone.sendEvent(RECEIVED, notification);
  await page.getByText('Login', { exact: true }).click();
  await signInWithPassword(page, 'otto.quinn@harborline.test');
  // Unlike after a first start, where a waiting notification opens the list, the next user lands
  // on the main menu.
  await expect(page).toHaveURL('/mainmenu');
  // Neither the approval that was attempted while signed out nor anything after the new sign-in
  // may have reached the server as a decision.
  expect(await sentRequests('/requestdecision')).toEqual([]);
});

test('notifications can be answered, opened and downloaded', async ({
  page,
  phone,
  sentRequests,
  signIn,
  answerDialog,
}) => {
  await signIn('nora.park');
  await page.goto('/mainmenu');
  const notification = message('request', { id: 1002 });
  // The text that the user types into the notification becomes the comment of the decision, as the
  // recorded body below shows.
  await phone.sendEvent(ACTION, { actionId: 'deny', inputValue: 'Not needed', notification });
  await answerDialog('Your request was successfully executed.');
  expect(await sentRequests('/1002/requestdecision')).toMatchObject([
    { query: { ticketed: 'true' }, body: { decision: 'deny', comment: 'Not needed' } },
  ]);
  // With an empty comment, this approval ends in the offer to open the request rather than in the
  // success message.
  await phone.sendEvent(ACTION, { actionId: 'approve', inputValue: '', notification });
  await answerDialog('You have 1 new request', 'No');

  // The file name tries to leave the folder. The app must drop the path, so that `../Berths.xlsx`
  // is stored as `Berths.xlsx` in its own data folder.
  await phone.sendEvent(RECEIVED, message('report', { id: 4102, fileName: '../Berths.xlsx' }));
  await topmostButton(page, 'Download').click();
  const file = { filePath: 'file:///data/Berths.xlsx', contentType: 'application/vnd.ms-excel' };
  await phone.waitForCall('FileOpener.open', file);
  const report = message('report', { id: 4102, fileName: 'Berths.pdf' });
  // A tap downloads and opens the report directly, whereas a report that arrives while the app is
  // open waits for the Download button. The content type follows the extension, here `.pdf`.
  await phone.sendEvent(ACTION, { actionId: 'tap', notification: report });
  await phone.waitForCall('FileOpener.open', { contentType: 'application/pdf' });

  // The kind of notification chooses the page: the same id, 1001, leads to the open request or to
  // its status in the history.
  for (const [kind, address] of [
    ['request', /\/approver\/requests\/1001/],
    ['request-history', /\/approver\/request-status\/1001/],
  ] as const) {
    const opened = page.waitForURL(address, { waitUntil: 'commit' });
    await phone.sendEvent(ACTION, { actionId: 'tap', notification: message(kind, { id: 1001 }) });
    await opened;
  }
});

test('tapping a notification starts the app and opens the request without another touch', async ({
  page,
  phone,
  signIn,
}) => {
  // Prevents work that waits for the first touch from starting by itself.
  await page.addInitScript(() => {
    // The original function is kept before the replacement below takes its place. Looked up later,
    // `window.setTimeout` would be the replacement, which would then call itself.
    const start = window.setTimeout.bind(window);
    // Timers of up to 1000 ms still run. A longer one, such as 1001 ms, gets the handle 0 and
    // never fires.
    const startShort = (action: () => void, time = 0) => (time > 1000 ? 0 : start(action, time));
    window.setTimeout = startShort as typeof setTimeout;
  });
  await signIn('nora.park');
  await page.goto('/mainmenu');
  const notification = message('request', { id: 1001 });
  await phone.sendEvent(ACTION, { actionId: 'tap', notification });
  await expect(page).toHaveURL('/approver/requests/1001');
});

test("exports can be opened or shared, and closing the share sheet isn't an error", async ({
  page,
  phone,
  signIn,
}) => {
  test.slow();
  const exportAs = async (way: string) => {
    // The previous menu has to be gone first. While it is closing, the next press could hit it
    // instead of the page.
    await expect(page.locator('ion-action-sheet, ion-popover')).toHaveCount(0);
    await topmostButton(page, 'Export').click();
    await topmostButton(page, way).click();
  };
  const name = 'file:///data/Quillon Approve Requests - All Requests';
  await signIn('nora.park');
  await page.goto('/approver/requests');

  // The on-screen keyboard needs the footer's space, and closes when the search is submitted.
  await page.getByRole('searchbox').click();
  // The footer with this button gives way while the search field has the focus.
  await expect(topmostButton(page, 'Export')).toBeHidden();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('searchbox')).not.toBeFocused();

  // The plugin rejects its promise when the user closes the share sheet. The app must treat this
  // as a choice, which the last expectation confirms by finding no error message.
  phone.plugins['Share']['share'] = () => Promise.reject(new Error('Share canceled'));
  await exportAs('More...');
  await phone.waitForCall('Share.share', { url: `${name}.pdf` });
  await exportAs('Reports (Excel)');
  const workbook = { filePath: `${name}.xlsx`, contentType: 'application/vnd.ms-excel' };
  await phone.waitForCall('FileOpener.open', workbook);
  await exportAs('Download PDF');
  await phone.waitForCall('FileOpener.open', { filePath: `${name}.pdf` });
  // The content follows the last comma of a data URL. Without a comma, `split` returns the whole
  // string as its only element, so plain Base64 works as well.
  const written = phone.callsOf('Filesystem.writeFile').map(({ data }) => data.split(',').at(-1)!);
  // The first two characters reveal the real format: `%P` begins a PDF, and `PK` a ZIP archive,
  // which an Excel workbook is. Their order matches the three exports above: shared PDF, workbook,
  // downloaded PDF.
  expect(written.map((data) => atob(data).slice(0, 2))).toEqual(['%P', 'PK', '%P']);
  await expect(page.getByText('Something went wrong')).toBeHidden();
});

test('reports are saved on the phone, including a legacy report with its preview', async ({
  page,
  phone,
  signIn,
  answerDialog,
}) => {
  test.slow();
  await signIn('owen.park');
  await page.goto('/reports/v2/list');
  await expect(page.getByRole('heading', { name: 'Accounts' })).toBeVisible();
  // The report is inside a collapsed group, so the groups are opened before it can be pressed.
  await topmostButton(page, 'Expand All').click();
  await topmostButton(page, 'Zero logins').click();
  await topmostButton(page, 'Generate report').click();
  await topmostButton(page, 'Generate Excel (XLSX)').click();
  await answerDialog('Your report is being generated.', 'Check notifications');
  await topmostButton(page, 'Click to download Zero logins.xlsx').click();
  await phone.waitForCall('FileOpener.open', {
    filePath: 'file:///data/Zero logins.xlsx',
    contentType: 'application/vnd.ms-excel',
  });

  await page.goto('/reports/v1/list');
  await topmostButton(page, 'Overdue').click();
  await topmostButton(page, 'Generate report').click();
  await expect(topmostButton(page, 'More...')).toBeVisible();
  // The request for all rows is held until the preview exists.
  const held = holdRequest(page, '**/reports/data');
  await topmostButton(page, 'More...').click();
  await page.getByRole('button', { name: /^Preview/ }).click();
  const name = 'file:///data/GOVERNANCE_SPRING_2021_OVERDUE';
  await phone.waitForCall('Share.share', { url: `${name}_preview.pdf` });
  // Releasing the request only after the preview was shared proves that the preview doesn't wait
  // for all rows.
  await (await held).continue();
  await topmostButton(page, 'Download').click();
  await phone.waitForCall('Share.share', { url: `${name}.pdf` });
  const written = phone.callsOf('Filesystem.writeFile').map(({ data }) => data.split(',').at(-1)!);
  // One workbook comes from the first report. The legacy report then adds two PDF files, first its
  // preview and then the full version.
  expect(written.map((data) => atob(data).slice(0, 2))).toEqual(['PK', '%P', '%P']);
});

test("biometrics and a PIN sign the phone's owner in, and signing out removes the notifications", async ({
  page,
  phone,
}) => {
  test.slow();
  await page.goto('/login');
  await signInWithPassword(page, 'anna.reed@harborline.test');
  await expect(page.getByText('Edit profile')).toBeAttached();
  await phone.waitForCall('Keyboard.hide');
  await phone.waitForCall('NativeBiometric.setData', { key: 'passgate' });
  await page.goto('/profile');
  await page.getByRole('switch', { name: 'Enable Biometric ID' }).click();
  // The PIN switch appears only after biometrics have been turned on, so this also confirms that
  // the first switch worked.
  await expect(page.getByRole('switch', { name: 'Enable PIN number' })).toBeVisible();
  await phone.sendEvent(RECEIVED, { body: 'Hello' });
  await expect(page.locator('ion-toast')).toContainText('Hello');

  await topmostButton(page, 'Home').click();
  // On Android, Logout is reached through the menu, while on iOS it is pressed directly.
  if (phone.system === 'android') await topmostButton(page, 'Menu').click();
  await topmostButton(page, 'Logout').click();
  await expect(page.getByText('You have successfully logged out')).toBeVisible();
  await phone.waitForCall('PushNotifications.removeAllDeliveredNotifications');
  await page.getByText('Login', { exact: true }).click();
  // The eight digits are two entries of four: 2580 as the new PIN, and 4711 as its repetition.
  // They differ, so the app reports a mismatch and starts over.
  for (const digit of '25804711') await topmostButton(page, digit).click();
  await expect(page.getByRole('alert')).toHaveText("Entries didn't match");
  // The keys stay in place, so that the user can type without looking.
  const place = (await topmostButton(page, '5').boundingBox())!;
  for (const digit of '2580') await topmostButton(page, digit).click();
  await expect(page.getByRole('heading', { name: 'Re-enter PIN code' })).toBeVisible();
  // A precision of -1 allows a difference of less than 5 pixels, so small shifts in the layout
  // pass but a moved row of keys doesn't.
  expect((await topmostButton(page, '5').boundingBox())!.y).toBeCloseTo(place.y, -1);
  for (const digit of '2580') await topmostButton(page, digit).click();
  await expect(page.getByText('Edit profile')).toBeAttached();
  await phone.waitForCall('NativeBiometric.verifyIdentity', { title: 'Log in' });
  // The PIN belongs in the phone's secure storage. The next check makes sure that the password
  // hasn't been left in the storage of the web view.
  expect(phone.vault.get('pin')).toBe('2580');
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toContain(
    'Harbor!2023',
  );
});

test(
  'a new PIN replaces the old one, even if the user goes back right after its last digit',
  { tag: '@once' },
  async ({ page, phone, signIn }) => {
    phone.vault.set('pin', '4711');
    await signIn('anna.reed', {
      stored: { enableBiometricId: 'harbor/anna.reed', pinEnabled: 'true' },
    });
    // Opening the main menu first gives the browser's history a page to which `goBack` can return.
    await page.goto('/mainmenu');
    await page.goto('/profile');
    const pin = page.getByRole('textbox', { name: 'PIN number' });
    await expect(pin).toHaveValue('4711');
    await pin.click();
    // The field already shows 4711. Typing must replace these four digits rather than add to them,
    // and the same applies to each further PIN.
    await page.keyboard.type('8899');
    // The user changes the PIN again, first in the focused field and then after another tap.
    await page.keyboard.type('1379');
    await expect(pin).toHaveValue('1379');
    await pin.click();
    await page.keyboard.type('2580');
    await page.goBack();
    // The last PIN must be saved although the user leaves at once. Saving may end after the
    // navigation, so the vault is polled.
    await expect.poll(() => phone.vault.get('pin')).toBe('2580');
  },
);

/**
 * The app keeps a sign-in as JSON under the key `passgate`. Tests that put this text into the
 * vault start with a phone that already knows its user.
 */
const signInOfAnna = { username: 'anna.reed@harborline.test', password: 'Harbor!2023' };
const ofAnna = JSON.stringify(signInOfAnna);

test('a stored password that is refused is tried only once', async ({
  forceResponse,
  page,
  phone,
  sentRequests,
}) => {
  phone.vault.set('passgate', ofAnna);
  // An init script runs on every load, so the reload below finds this entry again. The app
  // therefore can't avoid a second attempt merely by having removed it.
  await page.addInitScript(() => localStorage.setItem('enableBiometricId', 'harbor/anna.reed'));
  await forceResponse({ path: '/api/login', body: { result: { return_code: 3 } } });
  await page.goto('/login');
  await expect(page.getByRole('alert')).toHaveText('Username or Password is incorrect.');
  await page.reload();
  await expect(topmostButton(page, 'Next')).toBeVisible();
  // A second automatic attempt would be sent while the page starts. Counting before the network is
  // quiet could miss it.
  await page.waitForLoadState('networkidle');
  expect(await sentRequests('/login', 'POST')).toHaveLength(1);
});

test('a phone that stored biometrics without their owner still asks for the PIN', async ({
  page,
  phone,
}) => {
  phone.vault.set('passgate', ofAnna).set('pin', '2580');
  // The entry holds `true` instead of a person such as `harbor/anna.reed`. The app must still
  // recognize the stored PIN and ask for it, although nothing says that the PIN is enabled.
  await page.addInitScript(() => localStorage.setItem('enableBiometricId', 'true'));
  await page.goto('/login');
  await expect(page.getByText('Anna Reed')).toBeVisible();
  for (const digit of '2580') await topmostButton(page, digit).click();
  await expect(page).toHaveURL('/mainmenu');
});

test('after an automatic sign-in, password forms contain the name without the company', async ({
  page,
  phone,
}) => {
  // In the script, `\\` stands for one backslash, so the name is `harborline\HARBOR\anna.reed`.
  // The form must show only the part after the last backslash.
  const username = 'harborline\\HARBOR\\anna.reed';
  phone.vault.set('passgate', JSON.stringify({ ...signInOfAnna, username }));
  // With the PIN turned off, the phone signs in without any input, so the test never types a name
  // that the form could simply reuse.
  await page.addInitScript(() =>
    Object.assign(localStorage, { enableBiometricId: 'harbor/anna.reed', pinEnabled: 'false' }),
  );
  await page.goto('/login');
  await expect(page).toHaveURL('/mainmenu');
  await page.goto('/profile/security-questions');
  await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
  await expect(page.locator('app-login-name input')).toHaveValue('anna.reed');
});

test("after an expired session, a phone that signs its owner in still shows what wasn't done", async ({
  answerDialog,
  page,
  phone,
  request,
  signIn,
}) => {
  const expire = async () => {
    for (const what of ['access', 'refresh'])
      await request.post('/__standin/expire', { data: { what } });
  };
  // Only the name is exchanged, so the vault holds nora.park's address with the same password. The
  // stored owner below has to match this user.
  phone.vault.set('passgate', ofAnna.replace('anna.reed', 'nora.park'));
  await signIn('nora.park', {
    stored: { enableBiometricId: 'harbor/nora.park', pinEnabled: 'false' },
  });
  await page.goto('/approver/requests');
  await page.locator('app-approver-list-item', { hasText: 'VPN Access' }).locator('.open').click();
  await page.locator('app-approver-detail').getByRole('button', { name: 'Approve' }).click();
  const decision = page.locator('app-approver-action-modal');
  await decision.getByRole('textbox', { name: 'Comments' }).fill('As discussed');
  // The session ends while the dialog is open, so it is the approval itself that meets the expired
  // session.
  await expire();
  await decision.getByRole('button', { name: 'Approve' }).click();
  // The phone signs its owner in again by itself, but the approval isn't repeated. The user has to
  // be told that it is still open.
  await answerDialog(/^\s*Your last action wasn't completed\./);
  await expect(page).toHaveURL('/approver/requests/1001');

  // A request that is sent within a second after a press would count as caused by that press.
  await page.waitForTimeout(1000);
  await expire();
  const notification = { ...message('request', { id: 1002 }), body: 'VPN Access for Tina Vale' };
  // The sign-in page is visible only briefly, because the phone leaves it on its own. The waiter
  // therefore starts before the event and doesn't wait for the page to load.
  const expired = page.waitForURL('/login', { waitUntil: 'commit' });
  await phone.sendEvent(ACTION, { actionId: 'deny', inputValue: 'Not needed', notification });
  await expired;
  // The user returns to request 1001, which was open before, and not to 1002 from the
  // notification.
  await expect(page).toHaveURL('/approver/requests/1001');
  // The dialog repeats the text of the notification, so that the user knows which request is
  // meant.
  await answerDialog(/VPN Access for Tina Vale\s*This request wasn't decided/);
});

/**
 * Here the stored sign-in also names the person to whom it belongs, which lets the app tell the
 * owner from another user of the same phone.
 */
const ofOwner = JSON.stringify({ ...signInOfAnna, person: 'harbor/anna.reed' });
// Each pair holds the user who changes a password and the expected vault entry. For pia.ross,
// anna.reed's entry must stay exactly as it was.
for (const [userId, kept] of [
  ['anna.reed', ''],
  ['pia.ross', ofOwner],
]) {
  test(`changing a password deletes only the same user's stored password: ${userId}`, async ({
    page,
    phone,
    signIn,
  }) => {
    phone.vault.set('passgate', ofOwner);
    await signIn(userId);
    await page.goto('/pm/change/connectors');
    await topmostButton(page, 'Continue').click();
    await page.getByRole('textbox', { name: 'Old Password:' }).fill('Harbor!2023');
    await page.getByRole('textbox', { name: 'New Password:' }).fill('Blue-Whale-7');
    await page.getByRole('textbox', { name: 'Confirm:' }).fill('Blue-Whale-7');
    await topmostButton(page, 'Continue').click();
    await expect(page).toHaveURL('/pm/change/connectors-result');
    await expect.poll(() => phone.vault.get('passgate')).toBe(kept);
  });
}

test("the sign-in page hides Windows sign-in, and the captcha request names the phone's system", async ({
  page,
  phone,
  sentRequests,
}) => {
  await page.addInitScript(() => localStorage.setItem('baseUrl', `${location.origin}/vond`));
  await page.goto('/login');
  // Waiting for this button first means that the form is drawn. A check for something hidden would
  // also pass on an empty page.
  await expect(topmostButton(page, 'Next')).toBeVisible();
  await expect(topmostButton(page, 'Sign in with Windows')).toBeHidden();
  await enterUserName(page, 'anna.reed@harborline.test');
  await topmostButton(page, 'Forgot Password').click();
  await page.getByRole('checkbox', { name: "I'm not a robot" }).click();
  // The request follows the press with a delay, so the list is polled until it holds exactly one
  // entry with the right system.
  await expect
    .poll(() => sentRequests('/password-management/anon-token'))
    .toMatchObject([{ body: { isAndroid: phone.system === 'android' } }]);
});

test("the chat receives the phone's model and location", async ({ page, phone, signIn }) => {
  await signIn('anna.reed');
  // The test doesn't poll, because on a busy machine the chat takes longer to load than an
  // expectation waits.
  const request = page.waitForRequest(/\/bramble-user-data$/);
  await page.goto('/bramble/chat');
  const sent = (await request).postData();
  // The facts are searched for in the raw text of the body, so the check doesn't depend on how the
  // fields are named or nested.
  for (const fact of ['Acme/A1', `${phone.system}/17`, '59.9']) expect(sent).toContain(fact);
});

test('"What\'s New" and the trusted devices open on the oldest supported systems', async ({
  page,
  signIn,
}) => {
  // The stored version is what makes the news appear: the test presses nothing before it expects
  // their content on the main menu.
  await signIn('anna.reed', { stored: { appVersion: '1' } });
  await page.goto('/mainmenu');
  await expect(page.getByRole('button', { name: 'more about My Apps' })).toBeVisible();
  await page.goto('/profile/trusted-devices');
  await expect(page.getByText('Acme - A1')).toBeVisible();
});

test("a user's card has no tooltips on a phone, and opens the phone's mail app", async ({
  page,
  phone,
  signIn,
}) => {
  await signIn('anna.reed');
  await page.goto('/pm/change/connectors');
  await page.getByRole('main').getByRole('button', { name: 'Anna Reed' }).click();
  await page.getByRole('button', { name: 'Manager' }).click();
  // The help elements must exist before their tips are counted, because a count of 0 would also be
  // true before the card is drawn.
  await expect(page.locator('app-help-popover').first()).toBeAttached();
  await expect(page.locator('app-help-popover .tip')).toHaveCount(0);
  await expect(page.getByRole('link', { name: 'nora.park@harborline.test' })).toHaveAttribute(
    'href',
    phone.system === 'ios' ? /^ms-outlook:/ : /^mailto:/,
  );
});

test("enrollment links only to the phone's own app store", async ({ page, phone, signIn }) => {
  await signIn('cora.diaz');
  Object.assign(factorsOf('cora.diaz'), { required: [13], offered: [13] });
  await page.goto('/pm/enrollment');
  // A list of one pattern requires exactly one matching link, so a link to the other system's
  // store would fail the test.
  await expect(page.getByRole('link', { name: /^Download in/ })).toHaveText([
    phone.system === 'ios' ? /App Store/ : /Google Play/,
  ]);
});

test("an application opens in the app's browser window, and its stored password is filled in once", async ({
  page,
  context,
  phone,
  signIn,
  sentRequests,
}) => {
  await signIn('anna.reed');
  await page.goto('/sso/dashboard');
  // A second browser page plays the part of the app's browser window. The test moves it from
  // address to address and sends the plugin events that belong to each step.
  const site = await context.newPage();
  const tap = async (name: string) => {
    // The number of earlier calls is also the index of the next one. After two calls, the test
    // waits until there are three and returns the call at index 2.
    const before = phone.callsOf('InAppBrowser.open').length;
    await page.getByRole('button', { name, exact: true }).click();
    await expect.poll(() => phone.callsOf('InAppBrowser.open')).toHaveLength(before + 1);
    return phone.callsOf('InAppBrowser.open')[before];
  };
  await phone.useAsInAppBrowser(site);
  /**
   * Returns the scripts that fill in a form. Other scripts keep checking whether the user has used
   * the page.
   */
  const fills = () =>
    phone.callsOf('InAppBrowser.executeScript').filter(({ code }) => !code.includes('isTrusted'));
  /** Reports that a page has loaded, and waits for the script that Passgate runs in it. */
  const load = async () => {
    const before = fills().length;
    await phone.sendEvent('InAppBrowser.loadstop', { url: site.url() });
    await expect.poll(fills).toHaveLength(before + 1);
  };
  // Filling in the form also submits it, which loads a new page. The waiter for that load is
  // created before `load` reports the page to the app.
  const fill = () => Promise.all([site.waitForEvent('load'), load()]);
  /**
   * Waits until Passgate has stopped checking the page, after which it no longer fills in forms
   * there.
   */
  const waitUntilUnwatched = () =>
    expect(async () => {
      // The scripts are counted twice, one second apart. An equal count means that the checks have
      // stopped; otherwise the comparison starts again at once.
      const { length } = phone.callsOf('InAppBrowser.executeScript');
      await site.waitForTimeout(1000);
      expect(phone.callsOf('InAppBrowser.executeScript').length).toBe(length);
    }).toPass({ intervals: [0] });

  // A user who is already signed in to the site sees no form. After signing out there, the user
  // must not be signed in again.
  const signedIn = await tap('Time Sheets');
  await site.goto('data:text/html,Signed in');
  // The app runs its script on this page as well, although there is no form to fill in.
  await load();
  await waitUntilUnwatched();
  const signOut = async () => {
    // This returns to the sign-in address, as a site does after signing the user out. The form is
    // there again, but no login may be sent.
    await site.goto(signedIn['address']);
    await phone.sendEvent('InAppBrowser.loadstop', { url: site.url() });
    await site.waitForTimeout(1000);
    expect(await sentRequests('/time/login', 'POST')).toEqual([]);
    await phone.sendEvent('InAppBrowser.exit', {});
  };
  await signOut();
  // Some users sign out before the page has finished loading.
  await page.getByRole('button', { name: 'Close app' }).click();
  await tap('Time Sheets');
  await site.goto('data:text/html,<button>Sign out</button>');
  // No user is faster than the first check by Passgate, which takes a while on a busy machine.
  await expect.poll(() => site.evaluate(() => 'isUsed' in document)).toBe(true);
  await site.getByRole('button').click();
  // The press on the page counts as use by the user, after which the app has to stop watching it.
  await waitUntilUnwatched();
  await signOut();

  await page.getByRole('button', { name: 'Close app' }).click();
  const { address, options } = await tap('Time Sheets');
  expect(options).toContain(phone.system === 'ios' ? 'location=no' : 'hideurlbar=yes');
  // Some sites redirect to another page, which takes longer on a slow network.
  await site.goto('data:text/html,One moment');
  await load();
  await phone.sendEvent('InAppBrowser.loadstart', { url: address });
  // The pause imitates a slow redirect. The app has to keep waiting through it and still fill in
  // the form that comes afterwards.
  await site.waitForTimeout(2500);
  await site.goto(address);
  await fill();
  const [{ body }] = await sentRequests<string>('/time/login', 'POST');
  // The password contains a quotation mark and a backslash. It must arrive unchanged, although it
  // has to pass through the text of a script on its way.
  expect([...new URLSearchParams(body).values()]).toEqual(['anna.reed', 'Ti"me\\2023']);
  // On iOS the five calls match the five `loadstop` events so far: the signed-in page, two
  // sign-outs, the redirecting page and the form. On Android there are none.
  expect(phone.callsOf('InAppBrowser.insertCSS')).toHaveLength(phone.system === 'ios' ? 5 : 0);
  // After a refused password, the site shows the form again. One more wrong password could lock the
  // account.
  await site.goto(address);
  // The script still runs once after the reload, so the empty field below shows that it held back
  // the password, and not that it never ran.
  await load();
  await site.waitForTimeout(500);
  await expect(site.getByLabel('Password')).toHaveValue('');

  // If the user has followed a link, that page opens again. It belongs to another site, so its form
  // gets no password.
  await site.goto('data:text/html,<input id="user"><input id="pass">');
  await phone.sendEvent('InAppBrowser.loadstop', { url: site.url() });
  await phone.sendEvent('InAppBrowser.exit', {});
  // The window reopens at the page where it was closed, not at the application's own address.
  expect(await tap('Time Sheets')).toMatchObject({ address: site.url() });
  await phone.sendEvent('InAppBrowser.loadstop', { url: site.url() });
  await site.waitForTimeout(1000);
  await expect(site.locator('#pass')).toHaveValue('');
  // Back at the application's own address, the form is filled in again, so refusing the other site
  // hasn't turned the feature off.
  await site.goto(address);
  await fill();

  await site.goto((await tap('Old Intranet'))['address']);
  // A press that accepts cookies doesn't sign the user in.
  await expect.poll(() => site.evaluate(() => 'isUsed' in document)).toBe(true);
  await site.locator('body').click({ position: { x: 1, y: 1 } });
  await site.waitForTimeout(500);
  // This sign-in needs two submitted pages, so the form is filled in twice before the greeting
  // appears.
  await fill();
  await fill();
  await expect(site.getByText('Signed in as anna.reed.')).toBeVisible();

  await tap('Wiki');
  await phone.sendEvent('InAppBrowser.loadstop', { url: 'https://wiki.test/rules' });
  await phone.sendEvent('InAppBrowser.exit', {});
  // The last page is remembered for an application without a form too.
  expect(await tap('Wiki')).toMatchObject({ address: 'https://wiki.test/rules' });
  // The window can't load an address with a scheme of another app. The system is asked to open it
  // instead, with only the scheme: `folder?id=1` isn't passed on.
  await phone.sendEvent('InAppBrowser.loaderror', { url: 'boxopendirect://folder?id=1' });
  await phone.waitForCall('InAppBrowser.open', { address: 'boxopendirect://', target: '_system' });
});
