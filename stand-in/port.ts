import { once } from 'node:events';
import { connect } from 'node:net';

/** Everybody can sign in to the stand-in and steer it, so only this machine may reach it. */
export const LOOPBACK = '127.0.0.1';

/** The port that `PORT` names. Ends the program with one line when it can't be had. */
export async function chosenPort() {
  const { PORT = '4300' } = process.env;
  const port = Number(PORT);
  if (!/^\d+$/.test(PORT) || port > 65535) giveUp(`"${PORT}" is no port.`);
  if (await isTaken(port)) giveUp(`Port ${port} is taken.`);
  return port;
}

export function giveUp(reason: string): never {
  console.error(`${reason} Choose another one with PORT, such as PORT=4310.`);
  process.exit(1);
}

/** Asks as a browser would: "localhost" is two addresses, and a stranger on either may get its requests. */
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
    'ben.cole@harborline.test is asked for proof under "Change Password": blue, oslo, rex, then 123456.\n',
  );
}
