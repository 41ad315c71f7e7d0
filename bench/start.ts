// Measures a cold start until the sign-in field accepts input. Also measures how long the first
// press on a menu entry and on a dialog's button takes.
import type { Locator, Page } from '@playwright/test';
import { finish, newPage, server, signIn } from './stage.ts';

/**
 * In milliseconds. It applies to the two taps, while the cold starts are printed without a limit.
 */
const ALLOWED = 100;

// The measurements run one after the other, so that they do not compete for the processor.
// `finish` has to come last, because it closes the browser and the server that they share.
await coldStart('On this machine');
// The throughput is in bytes per second: 1,250,000 × 8 bits = 10 Mbit/s.
await coldStart('With 10 Mbit/s and 50 ms a round trip', {
  latency: 50,
  downloadThroughput: 1_250_000,
});
await firstTaps();
await finish();

async function coldStart(name: string, network?: { latency: number; downloadThroughput: number }) {
  const page = await newPage();
  if (network) {
    const session = await page.context().newCDPSession(page);
    await session.send('Network.enable');
    // The limits have to be in place before the page is opened, or the first files would arrive at
    // full speed. An upload throughput of -1 means no limit.
    await session.send('Network.emulateNetworkConditions', {
      ...network,
      offline: false,
      uploadThroughput: -1,
    });
  }
  // An init script runs before the page's own scripts, so the listener can't miss an early focus.
  // Later focus events add more marks, but the evaluation below reads the first one.
  await page.addInitScript(() =>
    addEventListener(
      'focusin',
      ({ target }) => target instanceof HTMLInputElement && performance.mark('field'),
    ),
  );
  await page.goto(server, { waitUntil: 'commit' });
  await page.waitForFunction(() =>
    ['field', 'first-contentful-paint'].every((name) => performance.getEntriesByName(name).length),
  );
  const { bar, field, files, size } = await page.evaluate(() => {
    const at = (name: string) => Math.round(performance.getEntriesByName(name)[0].startTime);
    // Files that finish after the field has the focus don't count. The pattern looks at the end of
    // the address, so a script with a query string would be left out.
    const code = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(
      ({ name, responseEnd }) => /\.(js|css)$/.test(name) && responseEnd <= at('field'),
    );
    // This is the size after decompression, which can be far more than what went over the network.
    const size = code.reduce((sum, file) => sum + file.decodedBodySize, 0);
    return { bar: at('first-contentful-paint'), field: at('field'), files: code.length, size };
  });
  console.log(`${name}: first paint after ${bar} ms, sign-in field after ${field} ms.`);
  console.log(
    `  Loaded until then: ${Math.round(size / 1000)} kB of scripts and style sheets in ${files} files.`,
  );
  await page.close();
}

async function firstTaps() {
  const page = await newPage({ viewport: { width: 1280, height: 800 } });
  await signIn(page, 'nora.park');
  await page.goto(`${server}/mainmenu`);
  const button = (name: string) => page.getByRole('main').getByRole('button', { name });
  await tap(
    page,
    'Menu to inbox',
    button('Pending Requests'),
    'app-approver-list:not(.ion-page-invisible) ion-content',
  );
  await tap(
    page,
    "The inbox's filter",
    page.getByRole('button', { name: 'Filter' }),
    'ion-modal.show-modal ion-content',
  );
  await page.close();
}

/**
 * Measures the time from the click to the first frame that contains the element `shown`. Waits
 * before the click, because users look at a page before they press something.
 */
async function tap(page: Page, name: string, control: Locator, shown: string) {
  // `page.mouse.down()` presses wherever the pointer is, so the pointer has to be on the control
  // beforehand.
  await control.hover();
  await page.waitForTimeout(5000);
  // The promise is wrapped in an object on purpose. `evaluateHandle` would wait for a bare
  // promise, which can't resolve before the click that follows further down.
  const measured = await page.evaluateHandle((shown) => {
    const result = new Promise<{ time: number; files: number }>((resolve) => {
      performance.clearResourceTimings();
      addEventListener(
        'click',
        ({ timeStamp }) => {
          // Checks once per frame. An element that exists but has no height yet doesn't count as
          // visible.
          const look = () => {
            if (!document.querySelector(shown)?.clientHeight)
              return void requestAnimationFrame(look);
            const code = performance
              .getEntriesByType('resource')
              .filter(({ name }) => name.endsWith('.js'));
            resolve({ time: Math.round(performance.now() - timeStamp), files: code.length });
          };
          requestAnimationFrame(look);
        },
        { capture: true, once: true },
      );
    });
    return { result };
  }, shown);
  await page.mouse.down();
  await page.mouse.up();
  const { time, files } = await measured.evaluate(({ result }) => result);
  console.log(
    `${name}: visible after ${time} ms, with ${files} script files loaded. The limit is ${ALLOWED} ms.`,
  );
  // Sets the exit code instead of exiting, so that the remaining measurements and `finish` still
  // run.
  if (time > ALLOWED) process.exitCode = 1;
}
