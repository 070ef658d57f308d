import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { isPortInUse } from '../../src/service/lib/serverPort.ts';

export interface SystemOptions {
  /** A free port when absent. */
  readonly port?: number;
  /** Environment variables on top of a temporary profile without windows. */
  readonly env?: Readonly<Record<string, string>>;
  /** A profile that outlives the system, for a second start on it. */
  readonly profileDir?: string;
  /** What the profile's "settings.json" holds at the start. */
  readonly settings?: object;
}

export interface RunningSystem {
  readonly port: number;
  readonly url: string;
  readonly profileDir: string;
  /** All that it has printed so far. */
  readonly output: string;
  /** Ends it as a stop signal does, removes its temporary profile, and returns its exit code. */
  stop(signal?: 'SIGTERM' | 'SIGINT'): Promise<number | null>;
  /** Ends it at once, as a crash does; its profile stays. */
  kill(): Promise<void>;
}

const startMs = 60_000;
const stopMs = 10_000;

/** Starts the real system in a profile of its own and waits until it serves its pages. */
export async function startSystem(options: SystemOptions = {}): Promise<RunningSystem> {
  const port = options.port ?? (await freePort());
  // What serves it would pass for the system that can't start there.
  if (await isPortInUse(port))
    throw new Error(`Port ${port} is in use: end what serves it, or take another one.`);
  const profileDir =
    options.profileDir ?? mkdtempSync(join(process.env.QOR_QA_ROOT ?? tmpdir(), 'qor-profile-'));
  if (options.settings) {
    const { settings } = options;
    const content = Array.isArray(settings) ? settings : { machineId: 'test', ...settings };
    writeFileSync(join(profileDir, 'settings.json'), JSON.stringify(content));
  }

  const child = spawn(process.execPath, [resolve('tools/start.mjs')], {
    env: {
      ...process.env,
      QOR_PORT: String(port),
      QOR_QA_PROFILE_DIR: profileDir,
      QOR_WINDOWS: '0',
      ...options.env,
    },
    // The channel lets it end with this process.
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    // A process group of its own can be ended whole.
    detached: true,
  });
  // Under Wine its pipes stay open.
  const ended = once(child, process.platform === 'win32' ? 'exit' : 'close');

  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream?.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }

  async function stop(signal: 'SIGTERM' | 'SIGINT' = 'SIGTERM'): Promise<number | null> {
    // Windows has no signals: there it ends with its channel.
    if (process.platform !== 'win32') child.kill(signal);
    else if (child.connected) child.disconnect();
    const inTime = await Promise.race([ended.then(() => true), sleep(stopMs, false, { ref: false })]);
    if (!inTime) endWhole(child);
    await ended;
    if (!options.profileDir) rmSync(profileDir, { recursive: true, force: true });
    if (!inTime) throw new Error(`The system did not stop in time:\n${output}`);
    const refused = output.match(/^warn .* value (?:that )?is not taken.*$/gm);
    if (refused)
      throw new Error(`Pages have asked for what the service does not take:\n${refused.join('\n')}`);
    return child.exitCode;
  }

  async function kill(): Promise<void> {
    endWhole(child);
    await ended;
  }

  const url = `http://127.0.0.1:${port}/`;
  const deadline = Date.now() + startMs;
  while (!(await serves(url))) {
    const hasEnded = child.exitCode !== null;
    if (hasEnded || Date.now() > deadline) {
      await stop();
      throw new Error(`The system did not start${hasEnded ? '' : ' in time'}:\n${output}`);
    }
    await sleep(50);
  }
  return {
    port,
    url,
    profileDir,
    get output() {
      return output;
    },
    stop,
    kill,
  };
}

/** With all that it has started. */
function endWhole({ pid }: ChildProcess): void {
  if (!pid) return;
  if (process.platform === 'win32') spawnSync('taskkill', ['/f', '/t', '/pid', String(pid)]);
  else process.kill(-pid, 'SIGKILL');
}

async function serves(url: string): Promise<boolean> {
  try {
    return (await fetch(url)).ok;
  } catch {
    return false;
  }
}

export async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const address = server.address();
  server.close();
  await once(server, 'close');
  return typeof address === 'object' && address ? address.port : 0;
}
