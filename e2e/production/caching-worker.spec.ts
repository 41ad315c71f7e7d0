import { expect, test, type Page } from '@playwright/test';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { contentTypes } from '../../stand-in/app-files.ts';
import { folder, sourcesOf } from './build';

interface Manifest {
  assetGroups: { installMode: string; urls: string[] }[];
}

const bigLibraries = /pdfmake|firestore|webchat|office/;

test('the service worker caches the application at once, and large libraries on first use', async ({
  page,
}) => {
  // The service worker fetches hundreds of files one after another, which takes minutes on a busy
  // machine.
  test.setTimeout(300_000);
  const { assetGroups } = JSON.parse(await readFile(join(folder, 'ngsw.json'), 'utf8')) as Manifest;
  const [atOnce, whenUsed] = ['prefetch', 'lazy'].map((mode) =>
    assetGroups.filter(({ installMode }) => installMode === mode).flatMap(({ urls }) => urls),
  );
  const isBig = (url: string) =>
    [url, ...sourcesOf(new RegExp(`^${url.slice(1)}$`))].some((name) => bigLibraries.test(name));
  expect(atOnce.filter(isBig)).toEqual([]);
  const library = whenUsed.find((url) => url.startsWith('/firestore'))!;

  const server = await serve();
  await page.goto(`http://localhost:${(server.address() as AddressInfo).port}/login`);
  await expect.poll(() => kept(page), { timeout: 240_000 }).toEqual(expect.arrayContaining(atOnce));
  expect((await kept(page)).filter(isBig)).toEqual([]);
  await page.reload();
  const use = () => page.evaluate(async (url) => (await fetch(url)).ok, library);
  await use();
  await expect.poll(() => kept(page)).toContain(library);

  // The launch address of an application can be on the same host. The server must answer it, not
  // the service worker.
  const launched = await page.context().newPage();
  for (const [path, isKept] of [
    ['/sso/dashboard', true],
    ['/vond/SAML/SAMLLaunch?linkId=13&token=a', false],
    ['/vond/sso/OpenIDConnect/Launch?token=a', false],
  ] as const) {
    const asked: unknown[] = [];
    server.on('request', ({ url }) => asked.push(url));
    await launched.goto(new URL(path, page.url()).href, { waitUntil: 'commit' });
    expect(asked.includes(path), path).toBe(!isKept);
  }
  // The page stays open, because a browser may take minutes to close one that has only started to
  // load.

  server.close().closeAllConnections();
  await page.reload();
  await page.getByRole('textbox').fill('anna.reed');
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.locator('app-company')).toBeVisible();
  expect(await use()).toBe(true);
});

/**
 * Serves the build like a company's web server. The browser's own cache stays empty, so only the
 * service worker can help.
 */
async function serve() {
  const server = createServer(({ url = '' }, response) => {
    const { pathname } = new URL(url, 'http://localhost');
    const file = extname(pathname) ? pathname : '/index.html';
    const type = contentTypes[extname(file)] ?? 'application/octet-stream';
    readFile(join(folder, file)).then(
      (content) =>
        response.writeHead(200, { 'content-type': type, 'cache-control': 'no-store' }).end(content),
      () => response.writeHead(404).end(),
    );
  });
  await once(server.listen(0, '127.0.0.1').unref(), 'listening');
  return server;
}

function kept(page: Page) {
  return page.evaluate(async () => {
    const stores = await Promise.all((await caches.keys()).map((name) => caches.open(name)));
    const requests = await Promise.all(stores.map((store) => store.keys()));
    return requests.flat().map(({ url }) => new URL(url).pathname);
  });
}
