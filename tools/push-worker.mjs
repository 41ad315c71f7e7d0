// Builds the worker that shows push messages. Its name is the one under which the push service looks for it.
import { build } from 'esbuild';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');

await build({
  entryPoints: [join(root, 'src/push-worker.ts')],
  outfile: join(root, 'generated/firebase-messaging-sw.js'),
  bundle: true,
  minify: true,
  logLevel: 'warning',
});
