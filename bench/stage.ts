// Shared setup of all measurements: the stand-in with the last build, and a browser. To run one:
// npm run build && npm run bench bench/<name>.ts
import { chromium, type BrowserContextOptions, type Page } from '@playwright/test';
import { availableParallelism, loadavg } from 'node:os';
import { listen, standIn } from '../stand-in/server.ts';

export const server = await listen();
export const browser = await chromium.launch({ executablePath: process.env.CHROME_BIN });

/** Opens a page in a browser context without stored data. Closing the page deletes its data. */
export function newPage(options?: BrowserContextOptions) {
  return browser.newPage({ serviceWorkers: 'block', ...options });
}

/** Stores a session in the browser without opening the application. */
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

/**
 * Ends the measurement. Prints the load of the machine, because elapsed times mean little without
 * it.
 */
export async function finish() {
  console.log(`Load: ${loadavg()[0].toFixed(1)} on ${availableParallelism()} cores.`);
  await browser.close();
  standIn.close();
}
