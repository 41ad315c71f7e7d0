import { once } from 'node:events';
import { connect } from 'node:net';

/**
 * The stand-in accepts connections from this machine only, because anyone who can connect to it can
 * control it.
 */
export const LOOPBACK = '127.0.0.1';

/**
 * Returns the port in the variable `PORT`. If the port is invalid or taken, prints one line and
 * exits.
 */
export async function chosenPort() {
  const { PORT = '4300' } = process.env;
  const port = Number(PORT);
  if (!/^\d+$/.test(PORT) || port > 65535) giveUp(`"${PORT}" isn't a valid port.`);
  if (await isTaken(port)) giveUp(`Port ${port} is taken.`);
  return port;
}

export function giveUp(reason: string): never {
  console.error(`${reason} Choose another one with PORT, such as PORT=4310.`);
  process.exit(1);
}

/**
 * Returns whether another program uses the port. Tries to connect like a browser, because
 * "localhost" stands for two addresses, and the other program may use either of them.
 */
async function isTaken(port: number) {
  const socket = connect(port, 'localhost');
  try {
    await once(socket, 'connect');
    return true;
  } catch {
    return false;
  } finally {
    socket.destroy();
  }
}

export function welcome(address: string) {
  console.log(`\nPassgate: ${address}`);
  console.log('Sign in as anna.reed@harborline.test with the password Harbor!2023.');
  console.log(
    'ben.cole@harborline.test must verify their identity for "Change Password": enter blue, oslo, rex, then 123456.\n',
  );
}
