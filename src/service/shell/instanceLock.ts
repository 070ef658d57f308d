// One running service for each profile. A second start asks the first to show its window, and ends.

import { createHash, randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { rename, rm } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const HANDOVER_TIMEOUT_MS = 3000;
/** Systems allow some 100 bytes for the path of a local socket. */
const MAX_SOCKET_PATH = 100;

export interface InstanceLock {
  release(): Promise<void>;
}

/** Answers null when another instance has the profile; it has been asked to come to the front. */
export async function lockInstance(userData: string, onFocus: () => void): Promise<InstanceLock | null> {
  const address = addressOf(userData);
  const server = createServer((socket) => {
    socket.on('error', () => {});
    socket.on('data', (data) => {
      if (data.toString() === 'focus') onFocus();
    });
  });
  if (!(await listens(server, address))) {
    if ((await handOver(address)) || (await cameLate(address))) return null;
    if (!(await listens(server, address))) return null;
  }
  return {
    async release() {
      server.close();
      await once(server, 'close');
    },
  };
}

function addressOf(userData: string): string {
  const hash = createHash('sha256').update(userData).digest('hex').slice(0, 16);
  if (process.platform === 'win32') return `\\\\.\\pipe\\qor-tv-${hash}`;
  const path = join(userData, 'instance.sock');
  return Buffer.byteLength(path) <= MAX_SOCKET_PATH ? path : join(tmpdir(), `qor-tv-${hash}.sock`);
}

/**
 * Clears away the socket file that a killed instance left. True when another start has done so already and has the
 * profile now: its file is moved first and tried again, so that no start deletes the lock of another.
 */
async function cameLate(address: string): Promise<boolean> {
  const moved = `${address}.${randomUUID()}`;
  try {
    await rename(address, moved);
  } catch {
    return false;
  }
  if (await handOver(moved)) {
    await rename(moved, address);
    return true;
  }
  await rm(moved, { force: true });
  return false;
}

/** False when the address is taken. */
function listens(server: Server, address: string): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const failed = (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(false) : reject(error);
    server.once('error', failed);
    server.listen(address, () => {
      server.off('error', failed);
      resolve(true);
    });
  });
}

/** False when nobody answers there. */
function handOver(address: string): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(address, () => socket.end('focus'));
    let reached = false;
    socket.setTimeout(HANDOVER_TIMEOUT_MS, () => socket.destroy());
    socket.on('connect', () => {
      reached = true;
    });
    socket.on('error', () => {});
    socket.on('close', () => resolve(reached));
    socket.resume();
  });
}
