// Downloads the widget of the chat assistant. Only one file of its package is needed, but
// installing the package would install hundreds of others. This script runs after each
// installation. Before a build, it downloads nothing if the file is already complete.
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const version = '4.18.1';
const digest = 'AHFvk4Hi30kPlGug5u1RCA9gNO18GRKqhYcFtulI9sUUUp3HBpyjyTUf2/GVUHHb';
const files = ['webchat.js.LICENSE.txt', 'webchat.js'];
const target = join(import.meta.dirname, '../generated/webchat');

function isIntact(folder: string) {
  const file = join(folder, 'webchat.js');
  return (
    existsSync(file) && createHash('sha384').update(readFileSync(file)).digest('base64') === digest
  );
}

function fetchFiles() {
  const folder = mkdtempSync(join(tmpdir(), 'webchat-'));
  const run = (command: string, ...args: string[]) =>
    execFileSync(command, args, { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'] });
  try {
    console.log('Fetching the chat widget …');
    run('npm', 'pack', '--loglevel=error', `botframework-webchat@${version}`);
    const paths = files.map((file) => `package/dist/${file}`);
    run('tar', '-xzf', `botframework-webchat-${version}.tgz`, ...paths);
    const unpacked = join(folder, 'package/dist');
    if (!isIntact(unpacked)) throw new Error('The file has the wrong checksum.');
    mkdirSync(target, { recursive: true });
    for (const file of files) copyFileSync(join(unpacked, file), join(target, file));
  } catch (error) {
    console.error(`The chat widget could not be fetched. Try again. ${(error as Error).message}`);
    process.exitCode = 1;
  } finally {
    rmSync(folder, { recursive: true });
  }
}

if (!isIntact(target)) fetchFiles();
