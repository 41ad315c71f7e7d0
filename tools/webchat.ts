// Downloads the widget of the chat assistant and its license. Only one script is needed, but
// installing the package would install hundreds of others. This script runs after each
// installation. Before a build, it downloads nothing if the files are already complete.
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';

const name = 'botframework-webchat';
const version = '4.18.1';
const digest = 'AHFvk4Hi30kPlGug5u1RCA9gNO18GRKqhYcFtulI9sUUUp3HBpyjyTUf2/GVUHHb';
/** The last version whose package contains the license. */
const licensedVersion = '4.10.0';
const widget = 'webchat/webchat.js';
const license = 'licenses/webchat/LICENSE';
const target = join(import.meta.dirname, '../generated');

function isIntact(file: string) {
  return (
    existsSync(file) && createHash('sha384').update(readFileSync(file)).digest('base64') === digest
  );
}

function fetchFiles() {
  const folder = mkdtempSync(join(tmpdir(), 'webchat-'));
  const run = (command: string, ...args: string[]) =>
    execFileSync(command, args, { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'] });
  const fetch = (version: string, ...files: string[]) => {
    run('npm', 'pack', '--loglevel=error', `${name}@${version}`);
    run('tar', '-xzf', `${name}-${version}.tgz`, ...files.map((file) => `package/${file}`));
  };
  const copy = (file: string, to: string) => {
    mkdirSync(dirname(join(target, to)), { recursive: true });
    copyFileSync(join(folder, 'package', file), join(target, to));
  };
  try {
    console.log('Fetching the chat widget …');
    fetch(licensedVersion, 'LICENSE');
    fetch(version, 'dist/webchat.js', 'dist/webchat.js.LICENSE.txt');
    if (!isIntact(join(folder, 'package/dist/webchat.js')))
      throw new Error('The file has the wrong checksum.');
    copy('LICENSE', license);
    copy('dist/webchat.js.LICENSE.txt', `${widget}.LICENSE.txt`);
    copy('dist/webchat.js', widget);
  } catch (error) {
    console.error(`The chat widget could not be fetched. Try again. ${(error as Error).message}`);
    process.exitCode = 1;
  } finally {
    rmSync(folder, { recursive: true });
  }
}

if (!isIntact(join(target, widget)) || !existsSync(join(target, license))) fetchFiles();
