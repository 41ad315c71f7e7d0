// Measures how long the page stands still while it exports 10,000 requests:
//   npm run build && node tools/with-chromium.mjs node bench/export.mjs
import { chromium } from '@playwright/test';
import { once } from 'node:events';
import { crowd } from '../stand-in/data/crowd.ts';
import { standIn } from '../stand-in/server.ts';

/**
 * The limit applies to processor time in ms, not to elapsed time, so other work on the machine
 * affects the verdict less.
 */
const ALLOWED = 200;
const requests = manyRequests(10_000);

// Port 0 lets the system choose a free port. The number is known only once the server is
// listening, so the address is built after this wait.
await once(standIn.listen(0), 'listening');
const server = `http://localhost:${standIn.address().port}`;
const browser = await chromium.launch({ executablePath: process.env.CHROME_BIN });
for (const way of ['Reports (Excel)', 'Download PDF']) {
  const { pause, work, seconds, name, size } = await exportAs(way);
  console.log(`${way}: ${name}, ${size} kB in ${seconds} s`);
  console.log(`  The page worked at most ${work} ms without a break; ${ALLOWED} ms are allowed.`);
  console.log(`  By the clock that was ${pause} ms: more when the machine has other work.`);
  // Setting the exit code instead of exiting lets the other export run and the browser and server
  // close.
  if (work > ALLOWED) process.exitCode = 1;
}
await browser.close();
standIn.close();

async function exportAs(way) {
  // A new context for each export starts with empty storage and cache. Service workers are blocked
  // so that none can answer in place of the server.
  const context = await browser.newContext({ serviceWorkers: 'block' });
  const page = await context.newPage();
  await signIn(page);
  await page.goto(`${server}/approver/requests`);
  await page.getByRole('status', { name: '45 requests' }).waitFor();
  // The page has shown its ordinary 45 requests by now, so its first load can't use up this reply.
  // It's left for the request that the export makes.
  await force({ path: '/api/approver/requests', body: { requests, totalCount: requests.length } });
  await page.getByRole('button', { name: 'Export' }).click();
  const choice = page.getByRole('button', { name: way });
  await choice.waitFor();

  await browser.startTracing(page, {
    categories: ['toplevel', 'blink', 'disabled-by-default-devtools.timeline'],
  });
  const start = Date.now();
  // The wait begins before the click so that a quick download isn't missed. A timeout of 0 means
  // no time limit.
  const finished = page.waitForEvent('download', { timeout: 0 });
  await choice.click();
  const download = await finished;
  // Taken before tracing stops, because collecting the trace takes time that doesn't belong to the
  // export.
  const seconds = ((Date.now() - start) / 1000).toFixed(1);
  const tasks = tasksOfPage(JSON.parse(await browser.stopTracing()).traceEvents);

  // The file is read before the context closes, since Playwright deletes a context's downloads
  // with it.
  let bytes = 0;
  for await (const part of await download.createReadStream()) bytes += part.length;
  await context.close();
  return {
    seconds,
    name: download.suggestedFilename(),
    size: Math.round(bytes / 1000),
    work: longest(tasks.map(({ tdur }) => tdur)),
    pause: longest(tasks.map(({ dur }) => dur)),
  };
}

/**
 * What the page's own thread did in one go. `tdur` is the time that it had the processor, `dur` the whole.
 * Without the copies of whole replies that the browser makes only for whoever steers it, as this does.
 */
function tasksOfPage(events) {
  // The trace covers several processes. The frame whose address is on this server leads to the
  // page's process, and the thread's name then leads to its main thread.
  const { frames } = events.find(({ name }) => name === 'TracingStartedInBrowser').args.data;
  const { processId } = frames.find(({ url }) => url.startsWith(server));
  const thread = events.find(
    ({ name, pid, args }) =>
      name === 'thread_name' && pid === processId && args.name === 'CrRendererMain',
  );
  const own = events.filter(({ pid, tid }) => pid === processId && tid === thread.tid);
  const copies = own.filter(({ name }) => name === 'ResponseBodyLoader::DidFinishLoadingBody');
  return own
    .filter(({ name }) => name.endsWith('RunTask'))
    .map(({ ts, dur = 0, tdur = 0 }) => {
      // A copy belongs to the task in which it starts. For a task at 1000 lasting 500, a copy at
      // 1200 that took 200 leaves 300, while a copy at 1500 belongs to a later task.
      const within = copies.filter((copy) => copy.ts >= ts && copy.ts < ts + dur);
      const less = (of) => within.reduce((sum, copy) => sum + (copy[of] ?? 0), 0);
      return { dur: dur - less('dur'), tdur: tdur - less('tdur') };
    });
}

function longest(microseconds) {
  // Starting from 0 gives 0 for an empty list. Spreading a long trace into Math.max could exceed
  // the limit on arguments.
  const most = microseconds.reduce((one, other) => Math.max(one, other), 0);
  return Math.round(most / 1000);
}

async function signIn(page) {
  const authorization = `Basic ${btoa('HARBOR\\nora.park:Harbor!2023')}`;
  const reply = await fetch(`${server}/vond/api/token`, {
    method: 'POST',
    headers: { authorization },
  });
  const { access_token: accessToken, refresh_token: refreshToken } = await reply.json();
  // Local storage belongs to an origin, so a page of this server must be open before the tokens
  // are stored. The icon provides one without starting the application.
  await page.goto(`${server}/icon.svg`);
  await page.evaluate((stored) => Object.assign(localStorage, stored), {
    accessToken,
    refreshToken,
    baseUrl: `${server}/vond`,
    loggedIn: 'true',
  });
}

/**
 * Hands the server a reply to give for a path, so it must be called before the request that should
 * receive it.
 */
async function force(answer) {
  const body = JSON.stringify(answer);
  await fetch(`${server}/__standin/next`, { method: 'POST', body });
}

/** From and for a thousand people, whose pictures the document shows. */
function manyRequests(count) {
  const people = crowd()
    .slice(0, 1000)
    .map((line) => {
      const displayName = line.split(' | ')[0];
      // "Ada Abbott" becomes "ada.abbott", which also forms the email address.
      const userId = displayName.toLowerCase().replace(' ', '.');
      return { domain: 'HARBOR', userId, displayName, email: `${userId}@harborline.test` };
    });
  // Submit dates go back one minute per request, about a week in all. Because 7 and 1,000 have no
  // common factor, the target users also run through all thousand people: request 3 is from person
  // 3 for person 21.
  return Array.from({ length: count }, (_, at) => ({
    id: 10_000 + at,
    name: `Berth Planner ${at}`,
    description: 'Sees which ship lies where, and plans where the next ones go.',
    status: 0,
    submitDate: new Date(Date.now() - at * 60_000).toISOString(),
    type: 0,
    itemType: 0,
    typeFriendlyName: 'Add Privilege',
    submittingUser: people[at % people.length],
    targetUser: people[(at * 7) % people.length],
  }));
}
