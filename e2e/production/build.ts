import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const output = join(import.meta.dirname, '../../.angular/production');

/** Folder with the files that would be deployed. */
export const folder = join(output, 'browser');

interface Stats {
  outputs: Record<string, { inputs: Record<string, { bytesInOutput: number }> }>;
}

/** Returns the source files whose code is in the built files with a matching name. */
export function sourcesOf(name: RegExp) {
  const { outputs } = JSON.parse(readFileSync(join(output, 'browser-stats.json'), 'utf8')) as Stats;
  return Object.entries(outputs)
    .filter(([file]) => name.test(file))
    .flatMap(([, { inputs }]) =>
      Object.keys(inputs).filter((input) => inputs[input].bytesInOutput),
    );
}
