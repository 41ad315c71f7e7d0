// What every measurement stands on: the stand-in with the last build, and a browser. Run one with
//   npm run build && npm run bench bench/<name>.ts
import { chromium, type BrowserContextOptions, type Page } from '@playwright/test';
import { availableParallelism, loadavg } from 'node:os';
import { listen, standIn } from '../stand-in/server.ts';

export const server = await listen();
export const browser = await chromium.launch({ executablePath: process.env.CHROME_BIN });

/** A page in a browser that has never been here. Closing it forgets everything. */
export function newPage(options?: BrowserContextOptions) {
  return browser.newPage({ serviceWorkers: 'block', ...options });
}

/** Leaves a session in the browser, without opening the application. */
export async function signIn(page: Page, userId: string) {
  const authorization = `Basic ${btoa(`HARBOR\\${userId}:Harbor!2023`)}`;
  const reply = await fetch(`${server}/vond/api/token`, {
    method: 'POST',
    headers: { authorization },
  });
  const tokens = (await reply.json()) as Record<string, string>;
  const payload = Buffer.from(tokens.access_token.split('.')[1], 'base64url').toString();
  await page.goto(`${server}/icon.svg`);
  await page.evaluate((stored) => Object.assign(localStorage, stored), {
    accessToken: tokens.access_token,
    refreshToken: tokens.refresh_token,
    ssoToken: (JSON.parse(payload) as Record<string, string>).SSO,
    baseUrl: `${server}/vond`,
    loggedIn: 'true',
  });
}

export async function force(answer: object) {
  await fetch(`${server}/__standin/next`, { method: 'POST', body: JSON.stringify(answer) });
}

/** The last line of every measurement. Times by the clock mean little without the load. */
export async function finish() {
  console.log(`Load: ${loadavg()[0].toFixed(1)} on ${availableParallelism()} cores.`);
  await browser.close();
  standIn.close();
}
