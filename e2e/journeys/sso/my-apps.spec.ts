/*
 * Drives the single sign-on pages in a browser and checks what the user sees, which windows open
 * and which requests are sent. All tests except the one for the extension's functions sign in
 * first, go to an address below /sso and then press buttons by their exact names. A forced
 * response is set up before the press or page load whose request it is meant for. The number of
 * open applications, displayed on buttons such as "2 Apps", carries over from step to step within
 * a test, so launches and checks can't be reordered freely.
 */
import type { Page } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import { accessibilityViolations } from '../../accessibility';
import { expect, test } from '../../fixture';
import { GENERAL_ERROR, button } from '../../pages/controls';

/**
 * Covers both containers that can hold the list. Hidden names are left out, so the number and
 * order of the matches are those of the list the user sees.
 */
const names = (page: Page) => page.locator('.apps .name:visible, .app-rows .name:visible');
const search = (page: Page) => page.getByRole('searchbox');
const back = (page: Page) => page.getByRole('banner').getByRole('button', { name: 'Back' }).click();

/**
 * Each click waits for its button to appear and fails if several buttons have that exact name. One
 * call can therefore lead through several pages or dialogs.
 */
async function press(page: Page, ...buttons: string[]) {
  for (const name of buttons) await button(page, name).click();
}

/**
 * Opens an application in a new window, closes the window again and returns its address. The
 * opened page must have a heading that contains the application's name.
 */
async function launch(page: Page, name: string) {
  // The wait has to begin before the press, because the window could otherwise open before
  // anything listens for it.
  const [opened] = await Promise.all([page.context().waitForEvent('page'), press(page, name)]);
  await expect(opened.getByRole('heading', { name })).toBeVisible();
  // The opened page must have no reference to the window it came from, because it could use that
  // to send the window to another address.
  expect(await opened.evaluate(() => opener as unknown)).toBeNull();
  const address = opened.url();
  await opened.close();
  return address;
}

/**
 * Waits until the list is gone, because the edit page has buttons with the same application names.
 * A press that came too early would launch the application instead of selecting it.
 */
async function openEditPage(page: Page) {
  await press(page, 'Edit');
  await expect(page.locator('app-sso-app-list')).toBeHidden();
}

test('a user finds applications, opens them signed in and sorts them by use', async ({
  page,
  signIn,
  sentRequests,
}) => {
  await signIn('anna.reed');
  await page.goto('/sso/dashboard');
  // A list passed to toHaveText fixes the number and the order of the names, not only their
  // presence.
  await expect(names(page)).toHaveText([
    'Travel',
    'Payroll',
    'Old Intranet',
    'Printer Portal',
    'Script Link',
    'Shared Mail',
    'Time Sheets',
    'Wiki',
    'Notes',
  ]);
  expect((await sentRequests('/portal')).map(({ url }) => url.split('?')[1])).toEqual([
    'access_token=sso-anna.reed/1=',
  ]);

  // Neither of the two names contains "hr", so the search has to look at more than the name.
  await search(page).fill('hr');
  await expect(names(page)).toHaveText(['Payroll', 'Notes']);
  expect(await launch(page, 'Payroll')).toContain('/OpenIDConnect/Launch?');
  // The launch empties the search field. Otherwise Travel, which "hr" doesn't find, couldn't be
  // pressed next.
  await expect(search(page)).toHaveValue('');
  expect(await launch(page, 'Travel')).toContain('/SAMLLaunch?linkId=13&');
  // `launch` has closed both windows, yet the applications still count as open. They are displayed
  // in the order of the full list, although Payroll was launched first.
  await press(page, '2 Apps');
  await expect(names(page)).toHaveText(['Travel', 'Payroll']);
  expect(await accessibilityViolations(page)).toEqual([]);
  // Two buttons have this name here, and a click needs a single match. Once one application is
  // left, the plain press below works, and closing the last one brings back all nine.
  await button(page, 'Close app').first().click();
  await expect(names(page)).toHaveCount(1);
  await press(page, 'Close app');
  await expect(names(page)).toHaveCount(9);

  // The summary appears while the mouse button is held down, so the button is released only after
  // the text has been checked.
  await button(page, 'Notes').hover();
  await page.mouse.down();
  await expect(page.locator('app-icons-summary li')).toHaveText(['No credentials', 'Personal app']);
  await page.mouse.up();
  // A single Escape may not close the popover, so the key is pressed again until none is left.
  // Each try gets one second.
  await expect(async () => {
    await page.keyboard.press('Escape');
    await expect(page.locator('ion-popover')).toHaveCount(0, { timeout: 1000 });
  }).toPass();

  await press(page, 'Details', 'Filter');
  await page.getByRole('radio', { name: 'Owned' }).click();
  await page.locator('ion-select').click();
  await page.getByRole('radio', { name: 'Count' }).click();
  await press(page, 'Done');
  // The figures run from the highest down, with N/A after the numbers. toContainText accepts
  // further elements in between, so this checks the order and not the number of rows.
  await expect(page.locator('.figure b')).toContainText(['30', '30', '25', '5', 'N/A']);
  expect(await accessibilityViolations(page)).toEqual([]);
  await press(page, 'List', 'Tags', 'My Tags');
  await page.getByRole('radio', { name: 'blue' }).click();
  await press(page, 'Done');
  await expect(names(page)).toHaveText(['Travel', 'Wiki']);
  expect(await accessibilityViolations(page)).toEqual([]);

  await press(page, 'Export');
  const [file] = await Promise.all([page.waitForEvent('download'), press(page, 'Download PDF')]);
  expect(file.suggestedFilename()).toBe('sso_apps.pdf');
  // A PDF file can contain bytes that aren't valid UTF-8. With latin1 each byte becomes one
  // character, so the title can be searched for in the raw file.
  expect(await readFile(await file.path(), 'latin1')).toContain('SSO Applications');

  // One step back leaves the filtered view with all its choices, and the next one leaves the
  // dashboard.
  await back(page);
  await expect(names(page)).toHaveCount(9);
  await back(page);
  await expect(page).toHaveURL('/mainmenu');
  // A plus sign in a query means a space, so the search text is "time s", which finds Time Sheets
  // whatever the case of the letters.
  await page.goto('/sso/dashboard?text=time+s');
  await expect(page.locator('.app-rows .name')).toHaveText(['Time Sheets']);
});

test('a user stores a password, and tags, hides and adds applications', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('anna.reed');
  await page.goto('/sso/dashboard');
  // Notes has no credentials yet, so pressing it leads to the form for them instead of a new
  // window.
  await press(page, 'Notes');
  const username = page.getByRole('textbox', { name: 'Username' });
  await username.fill('anna');
  // In Chinese or Japanese text input, Enter only confirms a word. Safari marks this key
  // press only with the key code 229.
  for (const composing of [{ isComposing: true }, { keyCode: 229 }])
    await username.dispatchEvent('keydown', { key: 'Enter', ...composing });
  await page.getByRole('textbox', { name: 'Password' }).fill('Zoë"1');
  await press(page, 'Account', 'Done');
  await answerDialog('Okay, got it username and password saved.');
  // toMatchObject ignores additional properties, but the list must have exactly one entry. The
  // Enter keys above must therefore not have saved anything, and the accented letter and the
  // quotation mark must arrive unchanged.
  expect(await sentRequests('/updateInstanceCredentials')).toMatchObject([
    { body: { ssoInstanceID: 16, targetUser: 'anna', targetPassword: 'Zoë"1' } },
  ]);
  await expect(page.getByRole('img', { name: 'No credentials' })).toHaveCount(0);

  await openEditPage(page);
  await press(page, 'Wiki', 'Travel', 'Account');
  const password = page.getByRole('textbox', { name: 'Password' });
  await expect(password).toHaveValue('Quay-11');
  await press(page, 'Show password');
  // The first button must not reveal the password yet, so the field still has the type "password",
  // whichever of the two places it is in. The next button differs only in its capital P, which the
  // exact match tells apart.
  await expect(password.or(page.locator('app-show-password input'))).toHaveAttribute(
    'type',
    'password',
  );
  await press(page, 'Show Password');
  await expect(password).toHaveAttribute('type', 'text');
  // A password that the page has loaded must not end up in the browser's storage, where it would
  // outlast the form.
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toContain(
    'Quay',
  );

  await press(page, 'Tags', 'Remove blue');
  await page.getByRole('textbox', { name: 'Add Tags' }).fill('trips,new');
  expect(await accessibilityViolations(page)).toEqual([]);
  await press(page, 'Save Tag Changes');
  await answerDialog('Application Tags are updated successfully.');
  // Two applications are selected, and each gets a request of its own with its complete list of
  // tags.
  const tags = (await sentRequests<{ tags: string }>('/updateInstanceTags')).map(
    ({ body }) => body.tags,
  );
  // Sorted, because the order of the two requests doesn't matter. Blue is gone from both and the
  // new tags are in both, while red, which only one application has, is kept there.
  expect(tags.sort()).toEqual(['green,trips,new', 'green,trips,new,red']);
  await press(page, 'Hide', 'Done');
  await answerDialog('Done! Hidden options saved.');
  // Nine applications less the selected Wiki and Travel leave seven.
  await expect(names(page)).toHaveCount(7);

  await press(page, 'Add');
  // The user already has Wiki and Payroll, so each leads to a question about its name, one after
  // the other. Wiki counts as taken although it has just been hidden. Chart Maker is added without
  // a question.
  for (const name of ['Wiki', 'Chart Maker', 'Payroll'])
    await page.getByRole('checkbox', { name }).click();
  await press(page, 'Done');
  // In a JavaScript replacement text, "$&" inserts the matched text, and "&" separates values in a
  // query. The name has to come through unchanged all the same.
  await page.getByRole('textbox', { name: 'App name' }).fill('Q&A $& Wiki');
  await press(page, 'Use this app name');
  await expect(page.getByRole('textbox', { name: 'App name' })).toHaveValue('Payroll');
  await press(page, 'Do not add this app');
  await answerDialog('Congratulations, your application(s) was added!');
  await expect(names(page)).toContainText(['Chart Maker', 'Q&A $& Wiki']);
  // Seven visible applications and two added ones make nine, because Payroll was declined.
  await expect(names(page)).toHaveCount(9);
});

test(
  'adding an application asks for another name if the user has one of that name',
  { tag: '@once' },
  async ({ forceResponse, page, signIn, sentRequests }) => {
    const name = page.getByRole('textbox', { name: 'App name' });
    // Ends with "Done", so the caller has to answer the question that follows if a name is taken.
    const add = async (...apps: string[]) => {
      await press(page, 'Add');
      for (const app of apps) await page.getByRole('checkbox', { name: app }).click();
      await press(page, 'Done');
    };
    await signIn('anna.reed');
    await page.goto('/sso/dashboard');
    await add('Wiki');
    // Gives the second Wiki the name of another application in lower case, which prepares the
    // conflict further down.
    await name.fill('chart maker');
    await press(page, 'Use this app name');
    await expect(names(page)).toContainText(['chart maker']);
    // The server doesn't mark the application as installed, because upper and lower case differ.
    await forceResponse({ path: '/sso.svc/portal', delayMs: 1000 });
    // Chart Maker conflicts with "chart maker" only if case is ignored, while Meeting Rooms is
    // free. The delayed list leaves time for the late click below.
    await add('Chart Maker', 'Meeting Rooms');
    // What the user selects after "Done" isn't added.
    await page.getByRole('checkbox', { name: 'Payroll' }).dispatchEvent('click');
    await expect(name).toHaveValue('Chart Maker');
    await name.fill('Charts');
    await press(page, 'Use this app name');
    await expect(names(page)).toContainText(['Charts', 'Meeting Rooms']);
    const added = await sentRequests<{ appList: { AppName: string }[] }>('/addPersonalApps');
    // Meeting Rooms comes before Charts although it was selected second, because it didn't have to
    // wait for a new name. Payroll must be missing.
    expect(added.flatMap(({ body }) => body.appList.map(({ AppName }) => AppName))).toEqual([
      'chart maker',
      'Meeting Rooms',
      'Charts',
    ]);
  },
);

test(
  '"Remove" and "Done" ask before they remove an application, and offer to save the typed password',
  { tag: '@once' },
  async ({ forceResponse, page, signIn, sentRequests, answerDialog }) => {
    await signIn('anna.reed');
    await page.goto('/sso/edit?appId=11&hasCredentials=false');
    const username = page.getByRole('textbox', { name: 'Username' });
    await username.fill('anna');
    // This application isn't one the user added, so its removal is refused, and the refusal must
    // not discard the typed name.
    await press(page, 'Remove');
    await answerDialog('You can remove only applications you added yourself.');
    await expect(username).toHaveValue('anna');

    await page.goto('/sso/dashboard');
    await press(page, 'Notes');
    await username.fill('anna');
    await page.getByRole('textbox', { name: 'Password' }).fill('Harbor-7');
    // Notes is a personal application, so it can be removed. The unsaved password is dealt with
    // first, and the removal itself isn't sent before "Done" is confirmed.
    await press(page, 'Remove');
    await answerDialog('Save your changes to Notes?', 'Save');
    await answerDialog('Okay, got it username and password saved.');
    expect(await sentRequests('/updateInstanceCredentials')).toMatchObject([
      { body: { targetUser: 'anna', targetPassword: 'Harbor-7' } },
    ]);
    await press(page, 'Done');
    await answerDialog('Remove Notes?', 'Cancel');
    expect(await sentRequests('/removeInstance')).toEqual([]);

    // The success message is displayed before the next dialog opens.
    await press(page, 'Account');
    await page.getByRole('textbox', { name: 'Password' }).fill('Harbor-8');
    await press(page, 'Tags');
    await answerDialog('Save your changes to Notes?', 'Save');
    await answerDialog('Okay, got it username and password saved.');
    await expect(page.getByRole('textbox', { name: 'Add Tags' })).toBeVisible();
    await page.keyboard.press('Escape');

    // The user isn't asked about changes that are already being saved.
    await press(page, 'Account');
    // Emptying the username also empties the password field. Typing a different username brings
    // the saved password back, so the user doesn't have to enter it again.
    await page.getByRole('textbox', { name: 'Username' }).fill('');
    await expect(page.getByRole('textbox', { name: 'Password' })).toHaveValue('');
    await page.getByRole('textbox', { name: 'Username' }).fill('reed');
    await expect(page.getByRole('textbox', { name: 'Password' })).toHaveValue('Harbor-8');
    // The delay keeps the save running while "Home" is pressed. The main menu must open without a
    // question, and the success message still appears there.
    await forceResponse({ path: '/updateInstanceCredentials', delayMs: 1500 });
    await press(page, 'Done', 'Home');
    await expect(page).toHaveURL('/mainmenu');
    await answerDialog('Okay, got it username and password saved.');
    await expect(page.locator('ion-modal')).toHaveCount(0);
    await page.goto('/sso/edit');
    await press(page, 'Notes', 'Remove', 'Done');
    await answerDialog('Remove Notes?', 'Remove');
    await answerDialog('Done! Applications removed.');
    // The cancelled removal sent nothing, so the confirmed one is the only request of the whole
    // test.
    expect(await sentRequests('/removeInstance')).toHaveLength(1);
  },
);

test(
  'a typed application password survives signing in again, but not as another user',
  { tag: '@once' },
  async ({ page, request, signIn, answerDialog }) => {
    const wiki = () => page.getByRole('group', { name: 'Wiki' });
    const signInAgain = async (userId: string) => {
      await page
        .getByRole('textbox', { name: 'Username or email' })
        .fill(`${userId}@harborline.test`);
      await press(page, 'Next');
      await page.getByRole('textbox', { name: 'Password' }).fill('Harbor!2023');
      await press(page, 'Sign In');
    };
    // Both tokens have to expire, because a valid refresh token could renew the session unnoticed.
    // Pressing "Done" then brings up the message about the expired session.
    const lapse = async () => {
      for (const what of ['access', 'refresh'])
        await request.post('/__standin/expire', { data: { what } });
      await press(page, 'Done');
      await answerDialog('Your session has expired');
    };
    await signIn('anna.reed');
    await page.goto('/sso/edit');
    await press(page, 'Wiki', 'Account');
    // Waits for the stored password, so that the text typed next is a change to a form that has
    // finished loading.
    await expect(wiki().getByRole('textbox', { name: 'Password' })).toHaveValue('Quay-11');
    await wiki().getByRole('textbox', { name: 'Password' }).fill('Quay-12');
    await lapse();
    await signInAgain('anna.reed');
    await expect(wiki().getByRole('textbox', { name: 'Password' })).toHaveValue('Quay-12');

    // The typed password is still unsaved when the session ends for the second time, so there is
    // something that could wrongly be offered to the next user.
    await lapse();
    await signInAgain('nora.park');
    await expect(page).toHaveURL('/mainmenu');
    // The question would appear as soon as the page is displayed.
    await page.waitForTimeout(1500);
    await expect(page.locator('ion-modal')).toHaveCount(0);
  },
);

test(
  "a web form opens through the browser extension, and failed launches aren't counted as open",
  { tag: '@once' },
  async ({ page, signIn, forceResponse, answerDialog }) => {
    const logged: string[] = [];
    page.on('console', (line) => logged.push(line.text()));
    await signIn('anna.reed');
    await page.goto('/sso/dashboard');
    // The handle refers to the list inside the page, so events that arrive later can still be read
    // through it. Loading another page would lose the list and the listener.
    const heard = await page.evaluateHandle(() => {
      const details: string[] = [];
      document.addEventListener('triggerInstanceLaunchWithCredentials', (event) =>
        details.push((event as CustomEvent<string>).detail),
      );
      return details;
    });
    // Presses an application that can't be opened and answers the message. The counter must still
    // be at zero afterwards, so this fits only as long as nothing has been launched.
    async function fails(name: string, text = GENERAL_ERROR) {
      await press(page, name);
      await answerDialog(text);
      await expect(button(page, '0 Apps')).toBeVisible();
    }

    await fails('Script Link');
    // This entry would exist if a script behind the link had run.
    expect(await page.evaluate(() => localStorage.getItem('hacked'))).toBeNull();
    await fails('Time Sheets', 'Install the browser extension to open Time Sheets.');
    // A failed request, an empty answer and an incomplete one must all end in the general message.
    // The last two arrive without an error status, so the content has to be checked as well.
    for (const answer of [
      { status: 500 },
      { body: {} },
      { body: { d: { nsi: '0', Signature: { HrefBytes: [1] } } } },
    ]) {
      await forceResponse({ path: '/gfsEncrypt', ...answer });
      await fails('Time Sheets');
    }
    // The value for the extension ends in "-anna.reed", as the check further down shows. It must
    // not have been written to the console during the failed launches.
    expect(logged.join()).not.toMatch(/-anna\.reed/);

    // The page recognises the extension by an element with this id. Without it, the same button
    // asked the user to install the extension.
    await page.evaluate(() => {
      document.body.append(
        Object.assign(document.createElement('div'), { id: 'QuillonPluginInstalled' }),
      );
    });
    await press(page, 'Time Sheets');
    // The earlier attempts caused one event in total, so this press adds the second, which has the
    // index 1. An event for each failed answer would make the list longer.
    await expect.poll(() => heard.jsonValue()).toHaveLength(2);
    expect(JSON.parse((await heard.jsonValue())[1])).toMatchObject({
      data: {
        ntkylf: expect.stringMatching(/-anna\.reed$/),
        Signature: { Href: expect.stringMatching(/\/sites\/time\/login$/) },
      },
    });
    await expect(button(page, '1 Apps')).toBeVisible();
    // This application opens in a window of its own although the extension is present, and it
    // raises the counter from one to two.
    expect(await launch(page, 'Old Intranet')).toMatch(/\/sites\/intranet\/login$/);

    // A browser that blocks a window returns null from `window.open`. `void` keeps the assigned
    // function from becoming the result, which has to be passed back from the page.
    await page.evaluate(() => void (window.open = () => null));
    await press(page, 'Wiki');
    await answerDialog(/Your browser has blocked a new window\. Allow pop-ups for localhost:\d+/);
    // Still two, for Time Sheets and Old Intranet. The blocked Wiki isn't counted.
    await expect(button(page, '2 Apps')).toBeVisible();
  },
);

test(
  'automatic sign-on runs once per browser session, and loading errors are reported',
  { tag: '@once' },
  async ({ page, context, signIn, forceResponse, sentRequests, answerDialog }) => {
    await signIn('ben.cole');
    // One service fails and another answers with something that isn't JSON. "Try again" must still
    // recover, and the automatic sign-on then opens its window.
    await forceResponse({ path: '/IsTokenAlive', status: 500 });
    await forceResponse({ path: '/getAppMetrics', body: '<html>' });
    await page.goto('/sso/dashboard');
    const [news] = await Promise.all([context.waitForEvent('page'), press(page, 'Try again')]);
    await expect(news).toHaveTitle('Auto News');
    await news.close();

    await forceResponse({ path: '/getApplicationsForAdd', body: null });
    await press(page, 'Add');
    await answerDialog(GENERAL_ERROR);
    await press(page, 'Try again');
    await page.getByRole('checkbox', { name: 'Wiki' }).click();
    await forceResponse({ path: '/addPersonalApps', status: 500 });
    await press(page, 'Done');
    await answerDialog(GENERAL_ERROR);
    // The selection survives the failed request, so pressing "Done" again is enough to add Wiki.
    await press(page, 'Done');
    await expect(names(page)).toHaveText(['Auto News', 'Wiki']);
    await page.goto('/sso/dashboard');
    await expect(button(page, '1 Apps')).toBeVisible();
    // Loading the dashboard again still displays one open application but must not request its
    // page a second time.
    expect(await sentRequests('/sites/news')).toHaveLength(1);
    // Without this cookie, Passgate assumes that the browser was restarted, and signs on again.
    await context.clearCookies({ name: 'run' });
    await Promise.all([context.waitForEvent('page'), page.reload()]);
    // The new window can be reported before its request is recorded, so the number is polled.
    await expect.poll(async () => (await sentRequests('/sites/news')).length).toBe(2);

    await forceResponse({ path: '/portal', body: null });
    await page.reload();
    await press(page, 'Try again');
    await expect(names(page)).toHaveText(['Auto News', 'Wiki']);
    // A window opened by mistake would have requested its page by now.
    expect(await sentRequests('/sites/news')).toHaveLength(2);

    // If the service refuses a token, the session ends, and no other error is displayed.
    await forceResponse({ path: '/getApplicationsForAdd', status: 400 });
    await page.goto('/sso/add');
    await expect(page).toHaveURL(/login/);
    // A list with one entry also requires that exactly one dialog is open.
    await expect(page.locator('ion-modal')).toHaveText([/Please Re-authenticate/]);
  },
);

test(
  'the browser extension finds its functions on the page',
  { tag: '@once' },
  async ({ page, context }) => {
    await page.goto('/login');
    // The page stores this value after it has looked for the extension. Waiting for it makes sure
    // that its scripts have run before the functions are called.
    await page.waitForFunction(() => sessionStorage.getItem('isExtensionInstalled') === '0');
    // Listens on the whole context, because the request belongs to a new window. It is awaited
    // only at the end, so the click can't come before the listener.
    const opened = context.waitForEvent('request', (request) => request.url().includes('Launch'));
    const heard = await page.evaluate(() => {
      const bridge = window as unknown as Record<string, (...values: string[]) => unknown>;
      const heard: unknown[] = [];
      for (const name of [
        'AttachSsoClickEvents',
        'InstanceLaunch',
        'InstanceLaunchWithCredentials',
      ])
        document.addEventListener(`trigger${name}`, (event) =>
          heard.push((event as CustomEvent).detail ?? name),
        );
      // An event without details is recorded by its name. The link has to be in the page before it
      // is clicked, and its id 13 and the stored token "a/b" reappear in the address as
      // "linkId=13" and "a%2Fb".
      const item = document.body.appendChild(document.createElement('a'));
      item.className = 'ssoItemNoExt';
      Object.assign(item.dataset, { id: '13', isoidcauthangular: '', issaml2auth: '' });
      sessionStorage.setItem('currentUser', '{"token":"a/b"}');
      bridge['AttachClientEvents']();
      bridge['InstanceLaunch']('1', '14', 'key', 'target', 'back', 'token');
      bridge['InstanceLaunchWithCredentials']('3');
      item.click();
      return heard;
    });
    // The list is returned directly after the click, so the events must be sent during the calls.
    // InstanceLaunch leaves out its sixth value, and InstanceLaunchWithCredentials with "3" sends
    // no event.
    expect(heard).toEqual([
      'AttachSsoClickEvents',
      '{"authType":"1","dataId":"14","dataKey":"key","dataTarget":"target","dataCallback":"back"}',
    ]);
    expect((await opened).url()).toMatch(/\/SAML\/SAMLLaunch\?linkId=13&token=a%2Fb$/);
  },
);

test(
  "pressing a tile that has just moved doesn't open it",
  { tag: '@once' },
  async ({ page, signIn, forceResponse }) => {
    await signIn('anna.reed');
    await page.goto('/sso/dashboard');
    await expect(names(page).first()).toHaveText('Travel');
    await openEditPage(page);
    await press(page, 'Travel', 'Hide');
    // Keeps the old list with Travel on the page for a while, so that the position of Payroll can
    // be measured before the tiles move.
    await forceResponse({ path: '/portal', delayMs: 4000 });
    await press(page, 'Done');
    await press(page, 'OK');
    await expect(names(page).first()).toHaveText('Travel');
    // Presses the place where "Payroll" was until now.
    await page.evaluate(() => {
      const [, payroll] = document.querySelectorAll('app-sso-app-list .open');
      const { x, y } = payroll.getBoundingClientRect();
      // Runs as soon as the page changes and does nothing while Travel is still first. Once Travel
      // has gone, it clicks the old position at once, which a click from the test would be too
      // slow to do.
      const watch = new MutationObserver(() => {
        if (document.querySelector('app-sso-app-list .name')?.textContent === 'Travel') return;
        watch.disconnect();
        document
          .elementFromPoint(x + 20, y + 5)
          ?.closest('button')
          ?.click();
        document.title = 'Pressed';
      });
      watch.observe(document.body, { subtree: true, childList: true });
    });
    await expect(page).toHaveTitle('Pressed');
    // Gives a wrongly opened window time to appear. The launch at the end shows that tiles react
    // to presses again after this wait.
    await page.waitForTimeout(600);
    await expect(button(page, '0 Apps')).toBeVisible();
    expect(page.context().pages()).toHaveLength(1);
    await launch(page, 'Payroll');
  },
);
