// Runs npm scripts in parallel. Prints the output of each script when it ends, and fails if one of
// the scripts fails.
import { spawn } from 'node:child_process';

function run(script: string) {
  return new Promise<string | undefined>((resolve) => {
    const output: Buffer[] = [];
    // Skips the "pre" scripts, which have already run once for all of these scripts.
    const child = spawn('npm', ['run', '--ignore-scripts', script], {
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (piece: Buffer) => output.push(piece));
    }
    child.on('close', (code) => {
      process.stdout.write(Buffer.concat(output));
      console.log(`\n${script}: ${code === 0 ? 'passed' : 'failed'}\n`);
      resolve(code === 0 ? undefined : script);
    });
  });
}

const failed = (await Promise.all(process.argv.slice(2).map(run))).filter((script) => !!script);
if (failed.length) {
  console.error(`Failed: ${failed.join(', ')}. See their output above.`);
  process.exit(1);
}
