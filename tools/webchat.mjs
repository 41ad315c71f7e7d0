// Brings the widget of the chat assistant. Installing its package would bring hundreds of others, of which
// its one finished file has no need.
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const version = '4.18.1';
/**
 * Base64 SHA-384 of the script alone. It must change together with the version, or the check after
 * unpacking throws.
 */
const digest = 'AHFvk4Hi30kPlGug5u1RCA9gNO18GRKqhYcFtulI9sUUUp3HBpyjyTUf2/GVUHHb';
/**
 * The script must stay first, because isIntact hashes only files[0].
 */
const files = ['webchat.js', 'webchat.js.LICENSE.txt'];
const target = join(import.meta.dirname, '../generated/webchat');

function isIntact(folder) {
  const file = join(folder, files[0]);
  return (
    existsSync(file) && createHash('sha384').update(readFileSync(file)).digest('base64') === digest
  );
}

/**
 * Unpacks in a new temporary folder, so the target stays untouched until the script matches the
 * digest.
 */
function fetchFiles() {
  const folder = mkdtempSync(join(tmpdir(), 'webchat-'));
  try {
    console.log('Fetching the chat widget …');
    const quiet = { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'] };
    execFileSync('npm', ['pack', '--silent', `botframework-webchat@${version}`], quiet);
    const paths = files.map((file) => `package/dist/${file}`);
    // npm pack leaves the archive in the working folder, and tar extracts only the listed paths
    // from it.
    execFileSync('tar', ['-xzf', `botframework-webchat-${version}.tgz`, ...paths], quiet);
    const unpacked = join(folder, 'package/dist');
    if (!isIntact(unpacked)) throw new Error('The chat widget is not the file that it should be.');
    mkdirSync(target, { recursive: true });
    for (const file of files) copyFileSync(join(unpacked, file), join(target, file));
  } finally {
    // Also runs after a failure, whose error still ends the script.
    rmSync(folder, { recursive: true });
  }
}

// A missing or different script in the target causes a new download.
if (!isIntact(target)) fetchFiles();
