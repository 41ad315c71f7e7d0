// Measures accidental and ignored presses. When a new button appears, the user may still be
// pressing the previous one. This script counts how many of these presses reach the new button. It
// also counts how many intended presses are ignored. The results depend on tenths of a second, so
// run nothing else on the machine.
import type { Page } from '@playwright/test';
import { finish, force, newPage, server, signIn } from './stage.ts';

/** Times for which a button is visible before it's pressed, in ms. */
const WAITS = [400, 600, 800, 1000];
const WAYS = ['mouse', 'touch', 'Enter', 'Space'] as const;
type Way = (typeof WAYS)[number];
const isKey = (way: Way) => way === 'Enter' || way === 'Space';
/** Maximum delay of a press in ms. If a busy machine delays it longer, the result is unreliable. */
const MAX_DELAY = 80;

declare global {
  interface Window {
    /** Labels of the controls that received the last presses, and the time of the last press. */
    reached: string[];
    pressedAt: number;
  }
}

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last();
const field = (page: Page, name: string) => page.getByRole('textbox', { name }).last();

/**
 * Cases in which a second press once caused harm. `pressed` is the first button, and `next` is the
 * control that the second press must not reach.
 */
const harmfulPresses: {
  name: string;
  who?: string;
  address: string;
  begin: (page: Page) => Promise<unknown>;
  pressed: string;
  /** Text of the control, and its CSS selector. */
  next: [words: string, css?: string];
  isPhone?: boolean;
}[] = [
  ...[0, 1500].map((delayMs) => ({
    name: `"Continue" disables all accounts${delayMs ? ', whose list comes late' : ''}`,
    who: 'nora.park',
    address: '/lcm/disable/userselection',
    begin: async (page: Page) => {
      await chooseReason(page);
      if (delayMs) await force({ path: '/users/victor.young/connectors', delayMs });
    },
    pressed: 'Continue',
    next: ['Continue', 'app-user-selection-for:has(tbody) ion-button'] as [string, string],
  })),
  {
    name: '"Sign In" sends a wrong password again',
    address: '/login',
    begin: async (page) => {
      await enterUser(page, 'vera.west');
      await field(page, 'Password').fill('wrong');
      await force({ path: '/api/login', delayMs: 150 });
    },
    pressed: 'Sign In',
    next: ['Sign In', 'form:has([role=alert]:not(:empty)) ion-button'],
  },
  {
    name: '"Done" saves a campaign',
    who: 'owen.park',
    address: '/ag/campaign/create?id=302',
    begin: (page) => button(page, 'Name/Date').click(),
    pressed: 'Next',
    next: ['Done'],
  },
  {
    name: 'a question is answered, and a group deleted',
    who: 'nora.park',
    address: '/gss/groups',
    begin: async (page) => {
      await page.getByRole('button', { name: 'Crane Club' }).click();
      await button(page, 'Actions').click();
    },
    pressed: 'Delete Group',
    next: ['No', '.feedback-alert-modal ion-button'],
  },
  {
    name: 'the sign-in is given up, or goes another way',
    address: '/login',
    begin: (page) => enterUser(page, 'dan.eng'),
    pressed: 'Continue',
    next: ['Verify Push Notification'],
  },
  {
    name: '"Add" chooses a person',
    who: 'nora.park',
    address: '/lcm/direct-reports/userselection',
    begin: async (page) => {
      await choosePerson(page, 'Tina Vale');
      await button(page, 'No').click();
    },
    pressed: 'Add',
    next: ['Ada Adeyemi', 'app-gss-user-list *'],
    isPhone: true,
  },
  {
    name: '"OK" opens what lay below the message',
    who: 'nora.park',
    address: '/approver/requests',
    begin: async (page) => {
      await decide(page);
      await button(page, 'Approve').click();
    },
    pressed: 'OK',
    next: ['Role: Crane Operator', 'app-approver-list *'],
  },
];

/** Common tasks. They call `press` for each main button, whose presses are counted. */
const tasks: {
  who?: string;
  address: string;
  work: (page: Page, press: (name: string) => Promise<void>) => Promise<void>;
}[] = [
  {
    who: 'nora.park',
    address: '/approver/requests',
    work: async (page, press) => {
      for (let done = 0; done < 3; done++) {
        await decide(page);
        await press('Approve');
        await press('OK');
      }
    },
  },
  {
    who: 'nora.park',
    address: '/lcm/disable/userselection',
    work: async (page, press) => {
      await chooseReason(page, press);
      await press('Continue');
      await page.locator('app-user-selection-for tbody').waitFor();
      await button(page, 'Clear All').click();
      await page.getByRole('cell', { name: 'VICTOR_YOUNG' }).click();
      await press('Continue');
      await press('OK');
    },
  },
  {
    address: '/login',
    work: async (page, press) => {
      await field(page, 'Username or email').fill('vera.west@harborline.test');
      await press('Next');
      await field(page, 'Password').fill('Harbor!2023');
      await press('Sign In');
    },
  },
  {
    who: 'anna.reed',
    address: '/gss/create',
    work: async (page, press) => {
      await page.getByLabel('Group Name:').fill('Tug Crew');
      await page.getByLabel('Justification:').fill('A new tug');
      await button(page, /^Group Type:/).click();
      await page.getByText('Global Security Group', { exact: true }).click();
      for (const step of ['owners', 'members', 'memberships', 'final-result']) {
        await press('Next');
        await page.waitForURL(`**/${step}`);
        if (step === 'owners') await button(page, 'Ada Abbott').click();
      }
      await press('Create');
      await press('OK');
    },
  },
  {
    who: 'anna.reed',
    address: '/pm/change/connectors',
    work: async (page, press) => {
      await press('Continue');
      await field(page, 'Old Password:').fill('Harbor!2023');
      await field(page, 'New Password:').fill('Blue-Whale-7');
      await field(page, 'Confirm:').fill('Blue-Whale-7');
      await press('Continue');
      await page.waitForURL('**/connectors-result');
      await press('Continue');
    },
  },
];

async function enterUser(page: Page, userId: string) {
  await field(page, 'Username or email').fill(`${userId}@harborline.test`);
  await button(page, 'Next').click();
}

async function choosePerson(page: Page, name: string) {
  await page.getByRole('textbox', { name: /user/i }).fill(name);
  await page.getByRole('button', { name }).click();
}

async function chooseReason(page: Page, press = (name: string) => button(page, name).click()) {
  await choosePerson(page, 'Victor Young');
  await press('No');
  await button(page, 'Select Action').click();
  await page.getByRole('radio', { name: 'Layoff' }).click();
  await button(page, 'Layoff').waitFor();
}

async function decide(page: Page) {
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  // After "OK" was pressed with a key, the focus returns to the list.
  await page.waitForTimeout(1200);
  await page
    .getByRole('button', { name: /^Actions for/ })
    .first()
    .press('Enter');
  await button(page, 'Approve').click();
  await page.locator('app-approver-action-modal').waitFor();
}

async function open(way: Way, address: string, who?: string, isPhone = way === 'touch') {
  await fetch(`${server}/__standin/reset`, { method: 'POST' });
  const size = isPhone ? { width: 390, height: 800 } : { width: 1280, height: 800 };
  const page = await newPage({
    viewport: size,
    hasTouch: way === 'touch',
    isMobile: way === 'touch',
  });
  page.setDefaultTimeout(15_000);
  await page.addInitScript(() => {
    window.reached = [];
    const presses = ['click', 'keydown'];
    const note = ({ timeStamp }: Event) => (window.pressedAt = timeStamp);
    for (const type of presses) addEventListener(type, note, { capture: true });
    const reach = (press: Event) => {
      const controls = 'a, button, input, label, .ion-focusable, .feedback-alert-modal';
      const control = (press.target as Element).closest(controls);
      // The Space key triggers a click event, which is counted instead. All keys except Enter and
      // Space press nothing.
      const isOther = press instanceof KeyboardEvent && press.key !== 'Enter';
      if (press.isTrusted && control && !isOther) window.reached.push(control.textContent.trim());
    };
    for (const type of presses) addEventListener(type, reach);
  });
  if (who) await signIn(page, who);
  await page.goto(server + address);
  return page;
}

/**
 * Waits until the control has been visible in the same place, and could be pressed, for `wait` ms.
 * Returns its center, and when it appeared there.
 */
function waitUntilStable(page: Page, wait: number, words: string, css = 'ion-button, button') {
  const wanted = { wait, words, css };
  return page.evaluate(async ({ wait, words, css }) => {
    const layers = 'ion-modal, ion-action-sheet, app-loading-overlay, .ion-page';
    let since = 0;
    let before = '';
    for (let frames = 0; frames < 1500; frames++) {
      await new Promise(requestAnimationFrame);
      const now = performance.now();
      const element = [...document.querySelectorAll(css)]
        .filter((each) => each.textContent.trim() === words && each.checkVisibility())
        .at(-1);
      const { x, y, width, height } = element?.getBoundingClientRect() ?? new DOMRect();
      const spot = [x + width / 2, y + height / 2] as const;
      const layer = document.elementFromPoint(...spot)?.closest(layers);
      const isFree = layer === element?.closest(layers) && !element?.matches('[disabled]');
      const place = element && isFree ? spot.join() : '';
      if (!place || place !== before) since = now;
      else if (now - since >= wait) {
        window.reached = [];
        return { spot, since };
      }
      before = place;
    }
    throw new Error(`"${words}" never appears.`);
  }, wanted);
}

async function press(page: Page, way: Way, [x, y]: readonly [number, number]) {
  if (way === 'mouse') await page.mouse.click(x, y);
  else if (way === 'touch') await page.touchscreen.tap(x, y);
  else await page.keyboard.press(way);
  return page.evaluate(() => ({ reached: window.reached, at: window.pressedAt }));
}

/**
 * Returns whether a second press reaches a control that has been visible for `wait` ms. Undefined
 * if the machine was too slow.
 */
async function isReached(harm: (typeof harmfulPresses)[number], way: Way, wait: number) {
  const page = await open(way, harm.address, harm.who, harm.isPhone);
  await harm.begin(page);
  const { spot } = await waitUntilStable(page, 1200, harm.pressed);
  if (isKey(way)) await button(page, harm.pressed).focus();
  await press(page, way, spot);
  const { since } = await waitUntilStable(page, wait, ...harm.next);
  const { reached, at } = await press(page, way, spot);
  await page.close();
  return at - since > wait + MAX_DELAY ? undefined : reached.length > 0;
}

/** Returns the number of presses in a task, how many were ignored, and how many came too late. */
async function countLost({ who, address, work }: (typeof tasks)[number], way: Way, wait: number) {
  const page = await open(way, address, who);
  let [all, lost, late] = [0, 0, 0];
  await work(page, async (name) => {
    const { spot, since } = await waitUntilStable(page, wait, name);
    // In a message dialog, Enter presses "OK" wherever the focus is.
    if (way === 'Space' || (way === 'Enter' && name !== 'OK')) {
      await button(page, name).focus();
      // Keyboard users reach the button with Tab, which presses nothing.
      for (const key of ['Shift+Tab', 'Tab']) await page.keyboard.press(key);
    }
    const { reached, at } = await press(page, way, spot);
    all++;
    if (at - since > wait + MAX_DELAY) late++;
    if (reached.some((words) => words.endsWith(name))) return;
    lost++;
    await page.waitForTimeout(1200);
    await press(page, way, spot);
  });
  await page.close();
  return { all, lost, late };
}

/** Runs a measurement up to five times, because a busy machine may be too slow. */
async function retry<Result>(run: () => Promise<Result | undefined>) {
  for (let tries = 0; tries < 5; tries++) {
    const result = await run().catch((error: unknown) => void console.error(String(error)));
    if (result !== undefined) return result;
  }
  return undefined;
}

/**
 * Ways to press, from the command line. Default: all. Example:
 * npm run bench bench/presses.ts mouse Enter
 */
const named = process.argv.slice(2);
const ways = WAYS.filter((way) => !named.length || named.includes(way));
const printRow = (cells: string[]) => console.log(`| ${cells.join(' | ')} |`);
printRow(['', ...WAITS.map((wait) => `${wait / 1000} s`)]);
printRow(['---', ...WAITS.map(() => '---')]);
for (const way of ways) {
  const cells: string[] = [];
  for (const wait of WAITS) {
    const results: (boolean | undefined)[] = [];
    for (const harm of harmfulPresses) {
      const result = await retry(() => isReached(harm, way, wait));
      if (result) console.error(`${way}, ${wait} ms: ${harm.name}`);
      results.push(result);
    }
    const known = results.filter((result) => result !== undefined);
    cells.push(`${known.filter(Boolean).length} of ${known.length}`);
  }
  printRow([`came through, by ${way}`, ...cells]);
}
for (const way of ways) {
  const cells: string[] = [];
  for (const wait of WAITS) {
    const sum = { all: 0, lost: 0, late: 0 };
    for (const task of tasks) {
      const result = await retry(() => countLost(task, way, wait));
      if (result?.lost) console.error(`${way}, ${wait} ms: ${result.lost} lost at ${task.address}`);
      for (const key of ['all', 'lost', 'late'] as const) sum[key] += result?.[key] ?? 0;
    }
    cells.push(`${sum.lost} of ${sum.all}${sum.late ? ` (${sum.late} late)` : ''}`);
  }
  printRow([`lost, by ${way}`, ...cells]);
}
await finish();
