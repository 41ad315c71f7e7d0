/*
 * Checks how pages cope with three features of browsers: the password filling of Firefox, the text
 * search, and a right click whose release never arrives. The first test replaces two property
 * accessors before the page's scripts run, visits pages as five users, and looks for the mark that
 * one accessor leaves on a field. The second forces a response with 45 members and has the browser
 * search for each name. The last test is created once per row of a table, with a drag distance and
 * the selector that would match if the control had moved.
 */
import { factorsOf } from '../../../stand-in/data/factors.ts';
import { MfaProviderId as Id } from '../../../src/app/core/constants/mfa-providers';
import { expect, test } from '../../fixture';
import { button, exactField } from '../../pages/controls';
import { withTina } from '../../pages/lifecycle';

/**
 * Makes the browser behave like Firefox, which doesn't know `one-time-code`. Also marks each field
 * that ever has the type "password", because Firefox fills the user's own password into such fields.
 */
function simulateFirefox() {
  const fields = HTMLInputElement.prototype;
  // The native descriptors are read before they are replaced, so that the new accessors can still
  // call them. Spreading them below keeps the half of each property that isn't overridden.
  const [autocomplete, type] = ['autocomplete', 'type'].map((name) =>
    Object.getOwnPropertyDescriptor(fields, name)!,
  );
  Object.defineProperty(fields, 'autocomplete', {
    ...autocomplete,
    // A browser reports an unknown keyword as an empty string, so code that tests for support sees
    // '' for "one-time-code". Other values, such as "off", pass through unchanged.
    get(this: HTMLInputElement) {
      const value = autocomplete.get!.call(this) as string;
      return value === 'one-time-code' ? '' : value;
    },
  });
  Object.defineProperty(fields, 'type', {
    ...type,
    set(this: HTMLInputElement, value: string) {
      // The mark is never removed, so a field that is a password field only for a moment still
      // fails the check. In the document, it appears as the attribute data-was-password.
      if (value === 'password') this.dataset['wasPassword'] = 'true';
      type.set!.call(this, value);
    },
  });
}

test(
  "Firefox doesn't fill the user's own password into fields for other secrets",
  { tag: '@once' },
  async ({ page, signIn }) => {
    // Triples the time limit, since this test signs in five times and loads ten pages.
    test.slow();
    // An init script runs in each new document before the page's own scripts, so one call covers
    // all the pages below.
    await page.addInitScript(simulateFirefox);
    const expectMasked = async (...labels: string[]) => {
      for (const label of labels) {
        const field = exactField(page, label);
        // The dots must come from the style, not from the type "password". So both are checked:
        // the characters are hidden, and the field never had that type.
        await expect(field).toHaveCSS('-webkit-text-security', 'disc');
        await expect(field).not.toHaveAttribute('data-was-password');
      }
    };

    await signIn('olga.park');
    await page.goto('/grantor/list');
    await page
      .getByRole('button', { name: /Pier Login/ })
      .first()
      .click();
    await expectMasked('Password');
    // The button keeps its name in both states. The check after the second click also shows that
    // switching back didn't go through the type "password".
    await button(page, 'Show password').click();
    await expect(exactField(page, 'Password')).toHaveCSS('-webkit-text-security', 'none');
    await button(page, 'Show password').click();
    await expectMasked('Password');

    await signIn('anna.reed');
    await page.goto('/sso/edit/16?appId=16&hasCredentials=false');
    await expectMasked('Password');

    await signIn('gail.hunt');
    await page.goto('/hd/change/user-selector');
    await page.getByRole('textbox', { name: 'Enter managed user email' }).fill('jon.kane');
    await page.getByRole('button', { name: 'HARBOR\\jon.kane' }).click();
    await expectMasked('New Password:', 'Confirm:');

    await signIn('nora.park', withTina());
    await page.goto('/lcm/rehire/password-action');
    await expectMasked('Create a new password');

    await signIn('ben.cole');
    const [enrollment, verification] = ['/pm/enrollment', '/pm/unlock/mfa-selector'];
    const methods = [
      [enrollment, Id.QUILLON_QUESTIONS, 'Answer 1'],
      [enrollment, Id.IVR_PHONE, 'PIN'],
      [verification, Id.QUILLON_QUESTIONS, 'Answer 1: What is your favorite color?'],
      [verification, Id.RSA_OTP, 'Passcode:'],
      [verification, Id.RADIUS_OTP, 'Password:'],
    ] as const;
    for (const [url, id, label] of methods) {
      // Verification needs a method that the user has already set up, so the map gets one entry
      // for its id. For enrollment the map stays empty.
      const stored = new Map(url === verification ? [[id, {}]] : []);
      // Changes the user's record in place, which must happen before the page loads. With a single
      // method required and offered, the field for it can be expected without choosing a method
      // first.
      Object.assign(factorsOf('ben.cole'), { required: [id], offered: [id], stored });
      await page.goto(url);
      await expectMasked(label);
    }

    await page.goto('/profile/security-questions');
    // Firefox should fill in this password, because it's the user's own.
    await expect(exactField(page, 'Password')).toHaveAttribute('data-was-password');
    await exactField(page, 'Password').fill('Harbor!2023');
    await button(page, 'Confirm').click();
    await expectMasked('Answer 1', 'Answer 2', 'Answer 3');
  },
);

test("the browser's search finds every name in a list", async ({ page, signIn, forceResponse }) => {
  // Gives "Newcomer 10" to "Newcomer 54". With equal lengths, no name is part of another, whereas
  // a search for "Newcomer 1" would also succeed on "Newcomer 10".
  const names = Array.from({ length: 45 }, (_, at) => `Newcomer ${at + 10}`);
  const members = names.map((displayName, at) => ({
    ...{ domain: 'HARBOR', displayName },
    userId: `new${at}`,
  }));
  await forceResponse({ path: '/1003/groupmembers', body: { members, maxPageNumber: 1 } });
  const submittingUser = { domain: 'HARBOR', userId: 'otto.quinn' };
  const request = { id: 1003, type: 30, name: 'Crew', itemType: 6, read: true, submittingUser };
  await signIn('nora.park', { stored: { approverDetail: { request, isAdminMode: false } } });
  await page.goto('/approver/requests/1003');
  await expect(page.getByText(names[0])).toBeVisible();
  const missingNames = () =>
    page.evaluate((names) => {
      // TypeScript's own types for the window don't include this non-standard function.
      const browser = window as unknown as {
        find: (text: string, ...options: boolean[]) => boolean;
      };
      // The options: match case, don't search upward, and continue at the top after the end.
      return names.filter((name) => !browser.find(name, true, false, true));
    }, names);
  // The search finds only text that is in the document, so rows that were added only on scrolling
  // would be reported here. Polling gives the list time to complete, and a failure shows the names
  // that are missing.
  await expect.poll(missingNames).toEqual([]);
});

for (const [address, control, distance, followed] of [
  ['/profile', 'ion-toggle', 60, '.toggle-checked'],
  ['/approver/requests', 'app-row-actions', -200, '.item-sliding-active-slide'],
] as const) {
  test(
    `after a right click, ${control} doesn't follow the mouse`,
    { tag: '@once' },
    async ({ page, signIn }) => {
      await signIn('nora.park');
      await page.goto(address);
      const element = page.locator(control).nth(1);
      // A trial click only waits until the element could be clicked, so the box below is measured
      // after it has stopped moving.
      await element.click({ trial: true });
      const { x, y, width, height } = (await element.boundingBox())!;
      // Starts 25 pixels inside the right edge. For an element at x 0 with a width of 390, that is
      // 365, and the mouse then moves to 425 or 165.
      const [right, middle] = [x + width - 25, y + height / 2];
      await page.mouse.move(right, middle);
      // The press has no end, because the browser's menu would receive the release.
      await page.mouse.down({ button: 'right' });
      // Ten steps of 6 or 20 pixels look like a drag, which a single jump might not.
      await page.mouse.move(right + distance, middle, { steps: 10 });
      // The count is zero from the start, so without this pause the check would pass before a late
      // reaction could show.
      await page.waitForTimeout(200);
      await expect(page.locator(followed)).toHaveCount(0);
    },
  );
}
