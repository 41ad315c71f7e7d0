// Measures the longest time for which an export of 10,000 requests blocks the page.
import { buffer } from 'node:stream/consumers';
import { manyRequests } from './many-requests.ts';
import { finish, force, newPage, server, signIn } from './stage.ts';
import { busyDuring } from './tasks.ts';

const ALLOWED = 200;
const requests = manyRequests(10_000);

for (const way of ['Reports (Excel)', 'Download PDF']) {
  const { pause, work, seconds, name, size } = await exportAs(way);
  console.log(`${way}: ${name}, ${size} kB in ${seconds} s`);
  console.log(`  Longest task: ${work} ms of CPU time. The limit is ${ALLOWED} ms.`);
  console.log(`  Elapsed time of the longest task: ${pause} ms. It is longer on a busy machine.`);
  // Only the exit code is set, so a slow first export doesn't prevent the second one from being
  // measured.
  if (work > ALLOWED) process.exitCode = 1;
}
await finish();

async function exportAs(way: string) {
  const page = await newPage();
  await signIn(page, 'nora.park');
  await page.goto(`${server}/approver/requests`);
  await page.getByRole('status', { name: '45 requests' }).waitFor();
  // Must come after the 45 requests are shown and before the export starts. Otherwise the page's
  // first load could take this reply.
  await force({ path: '/api/approver/requests', body: { requests, totalCount: requests.length } });
  await page.getByRole('button', { name: 'Export' }).click();
  const choice = page.getByRole('button', { name: way });
  await choice.waitFor();

  const start = Date.now();
  // The time is taken as soon as the download starts. Whatever busyDuring still does after the
  // action therefore doesn't lengthen it.
  const finished = page.waitForEvent('download', { timeout: 0 }).then((download) => {
    return { download, seconds: ((Date.now() - start) / 1000).toFixed(1) };
  });
  // The measured action lasts from the click until the download starts, so it includes the
  // building of the file.
  const busy = await busyDuring(page, () => Promise.all([choice.click(), finished]));

  const { download, seconds } = await finished;
  // The file has to be read while its page is still open.
  const { length } = await buffer(await download.createReadStream());
  await page.close();
  return { ...busy, seconds, name: download.suggestedFilename(), size: Math.round(length / 1000) };
}
