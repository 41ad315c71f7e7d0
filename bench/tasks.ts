import type { Page } from '@playwright/test';
import { browser, server } from './stage.ts';

const ALLOWED = 100;

/**
 * An event in the browser's trace. Times are in microseconds. `dur` is the elapsed time, and `tdur`
 * is the CPU time.
 */
interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  ts: number;
  dur?: number;
  tdur?: number;
  args: { name?: string; data: { frames: { url: string; processId: number }[] } };
}

/**
 * Measures how busy the page's main thread is during `action`, in ms. `work` is the CPU time of the
 * longest task, `pause` is its elapsed time, and `total` is the CPU time of all tasks.
 */
export async function busyDuring(page: Page, action: () => Promise<unknown>) {
  await browser.startTracing(page, {
    categories: ['toplevel', 'blink', 'disabled-by-default-devtools.timeline'],
  });
  await action();
  const trace = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };
  const tasks = tasksOfPage(trace.traceEvents);
  return {
    work: longest(tasks.map(({ tdur }) => tdur)),
    pause: longest(tasks.map(({ dur }) => dur)),
    total: Math.round(tasks.reduce((sum, { tdur }) => sum + tdur, 0) / 1000),
  };
}

/**
 * Prints the longest task during `action` and shortly after it. If it takes more than 100 ms, the
 * run fails.
 */
export async function measure(page: Page, name: string, action: () => Promise<unknown>) {
  const { work, pause } = await busyDuring(page, async () => {
    await action();
    // After the action, the rows are still rendering and loading their data.
    await page.waitForTimeout(1500);
  });
  const nodes = await page.evaluate(() => document.querySelectorAll('*').length);
  console.log(`${name}: the longest task took ${work} ms of CPU time. The limit is ${ALLOWED} ms.`);
  console.log(`  Its elapsed time was ${pause} ms. The page has ${nodes} elements.`);
  if (work > ALLOWED) process.exitCode = 1;
}

/**
 * Returns the tasks of the page's main thread. While Playwright controls the browser, the browser
 * also copies each complete response. The time for these copies is subtracted.
 */
function tasksOfPage(events: TraceEvent[]) {
  const { frames } = events.find(({ name }) => name === 'TracingStartedInBrowser')!.args.data;
  const { processId } = frames.find(({ url }) => url.startsWith(server))!;
  const thread = events.find(
    ({ name, pid, args }) =>
      name === 'thread_name' && pid === processId && args.name === 'CrRendererMain',
  )!;
  const own = events.filter(({ pid, tid }) => pid === processId && tid === thread.tid);
  const copies = own.filter(({ name }) => name === 'ResponseBodyLoader::DidFinishLoadingBody');
  return own
    .filter(({ name }) => name === 'RunTask')
    .map(({ ts, dur = 0, tdur = 0 }) => {
      const within = copies.filter((copy) => copy.ts >= ts && copy.ts < ts + dur);
      const less = (of: 'dur' | 'tdur') => within.reduce((sum, copy) => sum + (copy[of] ?? 0), 0);
      return { dur: dur - less('dur'), tdur: tdur - less('tdur') };
    });
}

function longest(microseconds: number[]) {
  const most = microseconds.reduce((one, other) => Math.max(one, other), 0);
  return Math.round(most / 1000);
}
