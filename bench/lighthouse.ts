// Prints the Lighthouse scores of a first visit with a slow phone: the median of several runs.
// Lighthouse is downloaded when this script runs, because it would add 100 MB to every
// installation.
import { chromium } from '@playwright/test';
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { finish, server, signIn } from './stage.ts';

interface Report {
  finalDisplayedUrl: string;
  categories: { performance: { score: number } };
  audits: Record<string, { numericValue: number }>;
}

const RUNS = Number(process.env.RUNS ?? 3);
const PORT = 9339;
const pages = [
  { path: '/login', least: 90 },
  { path: '/mainmenu', least: 85, userId: 'nora.park' },
];

for (const { path, least, userId } of pages) {
  const reports: Report[] = [];
  while (reports.length < RUNS) reports.push(await measure(path, userId));
  reports.sort((one, other) => scoreOf(one) - scoreOf(other));
  const middle = reports[Math.floor(RUNS / 2)];
  const ms = (audit: string) => `${Math.round(middle.audits[audit].numericValue)} ms`;
  console.log(
    `${path}: ${scoreOf(middle)} (${reports.map(scoreOf).join(', ')}). The minimum is ${least}.`,
  );
  console.log(
    `  First paint ${ms('first-contentful-paint')}, largest ${ms('largest-contentful-paint')}, blocked ${ms('total-blocking-time')}, shift ${middle.audits['cumulative-layout-shift'].numericValue.toFixed(3)}.`,
  );
  if (scoreOf(middle) < least) process.exitCode = 1;
}
await finish();

function scoreOf({ categories }: Report) {
  return Math.round(categories.performance.score * 100);
}

/**
 * Runs Lighthouse once. Lighthouse opens a new tab in the browser's default profile, so the user
 * must be signed in there.
 */
async function measure(path: string, userId?: string) {
  const profile = await chromium.launchPersistentContext('', {
    executablePath: process.env.CHROME_BIN,
    args: [`--remote-debugging-port=${PORT}`],
    viewport: null,
  });
  if (userId) await signIn(profile.pages()[0], userId);
  const options = [
    `--port=${PORT}`,
    '--only-categories=performance',
    '--output=json',
    '--quiet',
    '--disable-storage-reset',
  ];
  const { stdout } = await promisify(execFile)(
    'npx',
    ['--yes', 'lighthouse@13.5.0', server + path, ...options],
    { maxBuffer: Infinity },
  );
  await profile.close();
  const report = JSON.parse(stdout) as Report;
  if (report.finalDisplayedUrl !== server + path) throw new Error(`${path} did not stay open.`);
  return report;
}
