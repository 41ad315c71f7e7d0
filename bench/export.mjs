// Measures how long the page stands still while it exports 10,000 requests:
//   npm run build && node tools/with-chromium.mjs node bench/export.mjs
import { chromium } from '@playwright/test';
import { once } from 'node:events';
import { crowd } from '../stand-in/data/crowd.ts';
import { standIn } from '../stand-in/server.ts';

const ALLOWED = 200;
const requests = manyRequests(10_000);

await once(standIn.listen(0), 'listening');
const server = `http://localhost:${standIn.address().port}`;
const browser = await chromium.launch({ executablePath: process.env.CHROME_BIN });
for (const way of ['Reports (Excel)', 'Download PDF']) {
  const { pause, seconds, name, size } = await exportAs(way);
  const result = pause > ALLOWED ? `TOO LONG, ${ALLOWED} ms are allowed` : 'fine';
  console.log(
    `${way}: longest pause ${pause} ms (${result}); ${seconds} s for ${name}, ${size} kB`,
  );
  if (pause > ALLOWED) process.exitCode = 1;
}
await browser.close();
standIn.close();

async function exportAs(way) {
  const context = await browser.newContext({ serviceWorkers: 'block' });
  const page = await context.newPage();
  await signIn(page);
  await page.goto(`${server}/approver/requests`);
  const button = page.getByRole('button', { name: 'Export' });
  await button.waitFor();
  await force({ path: '/api/approver/requests', body: { requests, totalCount: requests.length } });
  await button.click();
  await page.getByRole('button', { name: way }).waitFor();
  await page.evaluate(watchPauses);

  const start = Date.now();
  const finished = page.waitForEvent('download', { timeout: 0 });
  await page.getByRole('button', { name: way }).click();
  const download = await finished;
  const seconds = ((Date.now() - start) / 1000).toFixed(1);
  const pause = Math.round(await page.evaluate(() => window.longestPause));
  let bytes = 0;
  for await (const part of await download.createReadStream()) bytes += part.length;
  await context.close();
  return { pause, seconds, name: download.suggestedFilename(), size: Math.round(bytes / 1000) };
}

/** Runs in the page: something that wants to happen every few milliseconds notices when it can't. */
function watchPauses() {
  const { port1, port2 } = new MessageChannel();
  let last = performance.now();
  window.longestPause = 0;
  port1.onmessage = () => {
    const now = performance.now();
    window.longestPause = Math.max(window.longestPause, now - last);
    last = now;
    setTimeout(() => port2.postMessage(0), 4);
  };
  port2.postMessage(0);
}

async function signIn(page) {
  const authorization = `Basic ${btoa('HARBOR\\nora.park:Harbor!2023')}`;
  const reply = await fetch(`${server}/vond/api/token`, {
    method: 'POST',
    headers: { authorization },
  });
  const { access_token: accessToken, refresh_token: refreshToken } = await reply.json();
  await page.goto(`${server}/icon.svg`);
  await page.evaluate((stored) => Object.assign(localStorage, stored), {
    accessToken,
    refreshToken,
    baseUrl: `${server}/vond`,
    loggedIn: 'true',
  });
}

async function force(answer) {
  const body = JSON.stringify(answer);
  await fetch(`${server}/__standin/next`, { method: 'POST', body });
}

/** From and for five thousand people, whose pictures the document shows. */
function manyRequests(count) {
  const people = crowd().map((line) => {
    const displayName = line.split(' | ')[0];
    const userId = displayName.toLowerCase().replace(' ', '.');
    return { domain: 'HARBOR', userId, displayName, email: `${userId}@harborline.test` };
  });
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
