// Has the browser compile the application's scripts beside the page, while they arrive. Otherwise it compiles each
// function at its first call, on the page's own time: a third of the start. The builder can't write this line.
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

const HINT = '//# allFunctionsCalledOnLoad\n';
/** From this length on a script is a library, of which little is ever called. */
const LIBRARY = 90_000;

const folder = process.argv[2];
const digests: Record<string, string> = {};

for (const name of await readdir(folder)) {
  // Workers keep no page waiting.
  if (!/-[\w-]{8}\.js$/.test(name) || /^(worker|ngsw|firebase)-/.test(name)) continue;
  const code = await readFile(join(folder, name), 'utf8');
  if (code.length > LIBRARY && !name.startsWith('main-')) continue;
  const hinted = code.startsWith(HINT) ? code : HINT + code;
  await writeFile(join(folder, name), hinted);
  digests[`/${name}`] = createHash('sha1').update(hinted).digest('hex');
}

// The caching worker refuses a file that isn't the one in its list.
const listFile = join(folder, 'ngsw.json');
if (existsSync(listFile)) {
  const list = JSON.parse(await readFile(listFile, 'utf8')) as {
    hashTable: Record<string, string>;
  };
  for (const address of Object.keys(list.hashTable))
    list.hashTable[address] = digests[address.replace(/^.*\//, '/')] ?? list.hashTable[address];
  await writeFile(listFile, JSON.stringify(list, null, 2));
}
