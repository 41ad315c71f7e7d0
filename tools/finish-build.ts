// Prepares the built files for a quick start. Runs after each build, with the folder of the build
// as its argument.
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';

/**
 * Tells Chromium to compile all functions of the script in the background, because the first page
 * needs most of them. The build removes comments, so this one is added afterwards.
 */
const COMPILE_HINT = '//# allFunctionsCalledOnLoad\n';
const TEXT_FILE = /\.(css|html|js|json|svg|webmanifest)$/;

const folder = process.argv[2];
const files = readdirSync(folder, { recursive: true }) as string[];

const main = files.find((file) => /^main-[\w-]+\.js$/.test(file))!;
const code = COMPILE_HINT + readFileSync(join(folder, main), 'utf8');
writeFileSync(join(folder, main), code);

// The service worker rejects files whose hash differs from the one in its list.
const list = join(folder, 'ngsw.json');
if (existsSync(list)) {
  const content = JSON.parse(readFileSync(list, 'utf8')) as { hashTable: Record<string, string> };
  const url = Object.keys(content.hashTable).find((each) => each.endsWith(`/${main}`))!;
  content.hashTable[url] = createHash('sha1').update(code).digest('hex');
  writeFileSync(list, JSON.stringify(content, null, 2));
}

await Promise.all(
  files
    .filter((file) => TEXT_FILE.test(file))
    .map(async (file) => {
      const path = join(folder, file);
      await writeFile(`${path}.br`, await promisify(brotliCompress)(readFileSync(path)));
    }),
);
