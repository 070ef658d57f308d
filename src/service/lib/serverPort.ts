import { once } from 'node:events';
import { connect, createServer } from 'node:net';

export const DEFAULT_PORT = 7878;

/** Throws an error whose message says what to change. */
export function chooseServerPort(
  env: NodeJS.ProcessEnv,
  packaged: boolean,
): { port: number; devOrMock: boolean } {
  // A packaged build counts as well when QOR_MOCK is "1".
  const devOrMock = !packaged || env.QOR_MOCK?.trim() === '1';
  const value = env.QOR_PORT?.trim() ?? '';
  if (value === '' || !devOrMock) return { port: DEFAULT_PORT, devOrMock };
  // Anything but one to five digits becomes 0 and fails the range check, as 99999 does.
  const port = /^\d{1,5}$/.test(value) ? Number(value) : 0;
  if (port < 1024 || port > 65535) {
    throw new Error(`QOR_PORT must be a port number from 1024 to 65535 (got "${value}").`);
  }
  if (port !== DEFAULT_PORT && !env.QOR_QA_PROFILE_DIR?.trim()) {
    throw new Error(
      "QOR_PORT needs QOR_QA_PROFILE_DIR too (and QOR_MOCK=1), so this build does not share the installed app's profile.",
    );
  }
  return { port, devOrMock };
}

/** Whether something serves the port, or holds it without answering. */
export async function isPortInUse(port: number, timeoutMs = 750): Promise<boolean> {
  // Listening is tried only when nothing answered, which finds a holder that accepts no
  // connection.
  return (await answers(port, timeoutMs)) || !(await isFree(port));
}

function answers(port: number, timeoutMs: number): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(port, '127.0.0.1');
    const end = (answered: boolean) => {
      socket.destroy();
      resolve(answered);
    };
    // Silence counts as no answer; `isFree` then decides.
    socket.setTimeout(timeoutMs, () => end(false));
    socket.once('connect', () => end(true));
    socket.once('error', () => end(false));
  });
}

async function isFree(port: number): Promise<boolean> {
  const server = createServer().listen(port, '127.0.0.1');
  try {
    await once(server, 'listening');
  } catch (error) {
    // One that nobody may have is not in use.
    return (error as NodeJS.ErrnoException).code === 'EACCES';
  }
  server.close();
  // Waits until the port is released, so that the caller can take it at once.
  await once(server, 'close');
  return true;
}
