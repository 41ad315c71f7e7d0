// Runs npm scripts side by side. Each one's output comes in one piece, when it has ended; it fails when one of them does.
import { spawn } from 'node:child_process';

function run(script: string) {
  return new Promise<string | undefined>((resolve) => {
    const output: Buffer[] = [];
    // What such a script needs first has been done once for all.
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
  console.error(`Failed: ${failed.join(', ')}. What they said stands above.`);
  process.exit(1);
}
