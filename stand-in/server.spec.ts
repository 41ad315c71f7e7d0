import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir, mkdtemp, rm, symlink, writeFile } from 'node:fs/promises';
import { get, type IncomingMessage } from 'node:http';
import { connect, createServer, type AddressInfo } from 'node:net';
import { networkInterfaces, tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { expect, it, onTestFinished, vi } from 'vitest';
import type { Tokens } from '../src/app/core/session/auth.service.ts';
import { appFile } from './app-files.ts';

/**
 * Call this only while a test runs, because `onTestFinished` needs one to attach to. The given
 * variables win over inherited ones.
 */
function run(script: string, env: Record<string, string>) {
  const cwd = join(import.meta.dirname, '..');
  const program = spawn(process.execPath, [script], { cwd, env: { ...process.env, ...env } });
  onTestFinished(() => void program.kill());
  return program;
}

/** Starts the stand-in on a free port, and returns the port from the printed address. */
async function start() {
  const { stdout } = run('stand-in/server.ts', { PORT: '0' });
  // Expects the address in the first chunk of output. Without a match, the port is `NaN`.
  const [printed] = (await once(stdout, 'data')) as [Buffer];
  return Number(/http:\/\/localhost:(\d+)/.exec(String(printed))?.[1]);
}

async function startBehindDevelopmentServer() {
  const { server, port } = await takePort();
  // The port has to be free again before the server below can take it. `close` emits its event
  // later, so `once` doesn't miss it.
  await once(server.close(), 'close');
  run('stand-in/server.ts', { STAND_IN_PORT: String(port) });
  // This way of starting prints no address that is read here, so the test tries to connect until
  // it succeeds, for up to 50 seconds.
  await vi.waitUntil(() => isReached(port, 'localhost'), 50_000);
  return port;
}

/**
 * The returned server still listens and holds the port. The caller has to close it.
 */
async function takePort() {
  const server = createServer().listen(0, 'localhost');
  await once(server, 'listening');
  return { server, port: (server.address() as AddressInfo).port };
}

/**
 * Never rejects for a refused connection: `once` rejects on an "error" event, and that becomes
 * false. The socket is destroyed in either case, so it can't keep the server busy.
 */
function isReached(port: number, host: string) {
  const socket = connect(port, host);
  return once(socket, 'connect')
    .then(() => true)
    .catch(() => false)
    .finally(() => socket.destroy());
}

it.each([
  ['on its own', start],
  ['behind the development server', startBehindDevelopmentServer],
])('accepts connections from this machine only, %s', async (_, start) => {
  const port = await start();
  expect(await isReached(port, 'localhost')).toBe(true);

  const others = Object.values(networkInterfaces())
    .flatMap((addresses = []) => addresses)
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address);
  // A server that listens on all network interfaces also accepts connections to this address, even
  // on a machine without a network.
  if (process.platform === 'linux') others.push('127.0.0.2');
  for (const host of others) expect(await isReached(port, host), host).toBe(false);
});

it('a path with ".." reads no file outside the built application', async () => {
  const port = await start();
  const headers = { 'sec-fetch-dest': 'script' };
  // `get` sends the path as written, whereas `fetch` would resolve the ".." before sending.
  for (const path of ['http://x/../../../package.json', '/../package.json']) {
    const [answer] = (await once(get({ port, path, headers }), 'response')) as [IncomingMessage];
    expect([answer.statusCode, await text(answer)], path).toEqual([404, '']);
  }
});

it('a file outside the folder is not served, even through a link', async () => {
  const home = await mkdtemp(join(tmpdir(), 'app-files-'));
  onTestFinished(() => rm(home, { recursive: true }));
  // "dist-old" begins with "dist", so a plain comparison of path prefixes would let it through.
  // Each file contains the name of its folder, which tells which one was read.
  for (const folder of ['dist', 'dist-old']) {
    await mkdir(join(home, folder));
    await writeFile(join(home, folder, 'main.js'), folder);
  }
  await symlink(join(home, 'dist-old'), join(home, 'dist/link'));

  const read = async (path: string) => (await appFile(path, {}, join(home, 'dist')))?.text();
  expect(await read('/main.js')).toBe('dist');
  expect(await read('../dist-old/main.js')).toBeUndefined();
  expect(await read('/link/main.js')).toBeUndefined();
});

it('keeps running after an aborted request', async () => {
  const port = await start();
  // `resume` discards the response. Unread data would keep the socket from closing, and the wait
  // below would not end.
  const socket = connect(port, 'localhost').resume();
  // Announces 100 bytes but sends one and ends the connection, so the body stays incomplete.
  socket.end('POST /vond/api/token HTTP/1.1\r\nHost: x\r\nContent-Length: 100\r\n\r\n{');
  await once(socket, 'close');
  expect((await fetch(`http://localhost:${port}/__standin/outbox`)).status).toBe(200);
});

it.each(['stand-in/server.ts', 'tools/dev.ts'])(
  '%s reports in one line that its port is taken',
  async (script) => {
    const { server, port } = await takePort();
    onTestFinished(() => void server.close());
    const program = run(script, { PORT: String(port) });
    // Output and exit are awaited together, as the "exit" event could be missed if the streams
    // were read to their end first.
    const [printed, complaint] = await Promise.all([
      text(program.stdout),
      text(program.stderr),
      once(program, 'exit'),
    ]);
    // The dot matches no line break and the pattern spans the whole output, so a stack trace or a
    // second line fails the test.
    expect(printed + complaint).toMatch(new RegExp(`^Port ${port} is taken.*PORT.*\n$`));
    expect(program.exitCode).toBe(1);
  },
);

it('carries out requests whose responses are lost, and can delay responses', async () => {
  const server = `http://localhost:${await start()}`;
  const post = (path: string, body: object, headers = {}) =>
    fetch(server + path, { method: 'POST', body: JSON.stringify(body), headers });
  const outbox = async () => (await fetch(`${server}/__standin/outbox`)).json() as Promise<unknown>;
  const authorization = `Basic ${btoa('HARBOR\\gail.hunt:Harbor!2023')}`;
  const tokens = (await (await post('/vond/api/token', {}, { authorization })).json()) as Tokens;
  const invite = () =>
    post(
      '/vond/api/helpdesk-action/send-enroll-invitation',
      { domain: 'HARBOR', userId: 'hugo.ivy', email: 'hugo@harborline.test' },
      { authorization: `Bearer ${tokens.access_token}` },
    );

  // A lost response shows in two forms: as status 504, and with status 0 as a broken connection,
  // which makes `fetch` reject. The outbox must then hold two invitations, as both requests were
  // carried out.
  await post('/__standin/next', { path: '/send-enroll-invitation', isLost: true });
  expect((await invite()).status).toBe(504);
  await post('/__standin/next', { path: '/send-enroll-invitation', isLost: true, status: 0 });
  await expect(invite()).rejects.toThrow();
  expect(await outbox()).toHaveLength(2);

  await post('/__standin/delay', { least: 300, most: 400 });
  const begun = performance.now();
  expect((await invite()).status).toBe(200);
  // The limit is just below the least delay of 300, which leaves room for the rounding of timers.
  expect(performance.now() - begun).toBeGreaterThan(299);
});
