import type { Page } from '@playwright/test';
import { browser, server } from './stage.ts';

const ALLOWED = 100;

/** Times are microseconds: `tdur` is how long it had the processor, `dur` the whole. */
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
 * How busy the page's own thread was during `action`, in milliseconds. `work` is the longest that it had the
 * processor in one go, `yieldBriefly` the same by the clock, `total` all its work.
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

/** Tells the longest stretch of work during `action` and what follows from it. More than 100 ms fail the run. */
export async function measure(page: Page, name: string, action: () => Promise<unknown>) {
  const { work, pause } = await busyDuring(page, async () => {
    await action();
    // Rows go on drawing, and fetch what they show.
    await page.waitForTimeout(1500);
  });
  const nodes = await page.evaluate(() => document.querySelectorAll('*').length);
  console.log(`${name}: at most ${work} ms of work without a break; ${ALLOWED} ms are allowed.`);
  console.log(`  By the clock that was ${pause} ms. The page has ${nodes} elements.`);
  if (work > ALLOWED) process.exitCode = 1;
}

/** Without the copies of whole replies that the browser makes only for whoever steers it, as this does. */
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
