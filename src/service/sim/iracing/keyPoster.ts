// Posts keys and text to the simulator's window, through a helper process that starts with the first key.
import { type ChildProcessByStdio, spawn } from 'node:child_process';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable, Writable } from 'node:stream';
import type { Log } from '../../lib/log.ts';
import { KEY_ANSWER_MS } from '../constants.ts';
import type { KeyModifier, KeyPoster } from '../types.ts';
import { keyHelperScript } from './keyHelper.ts';

/** "denied": the simulator runs with more rights than this service. "missing": there is no window. */
export type PostResult = 'ok' | 'denied' | 'missing';

export interface TextPoster extends KeyPoster {
  /** Ends with Enter. */
  typeLine(text: string): Promise<PostResult>;
}

type Helper = ChildProcessByStdio<Writable, Readable, null>;

const modifierKeys: Readonly<Record<KeyModifier, number>> = { shift: 0x10, ctrl: 0x11, alt: 0x12 };

export function createKeyPoster({
  log,
  start = startPowerShell,
}: {
  log: Pick<Log, 'warn'>;
  start?: () => Helper;
}): TextPoster {
  let helper: Helper | null = null;
  /** In the order in which the helper answers. */
  const waiting: ((result: PostResult) => void)[] = [];
  let last: PostResult | null = null;
  let isBlocked = false;
  let isOver = false;

  function running(): Helper {
    if (helper) return helper;
    const started = start();
    helper = started;
    const lost = (reason: unknown) => {
      if (helper !== started) return;
      helper = null;
      log.warn('[sim] keys can not be posted', { reason: String(reason) });
      for (const answer of waiting.splice(0)) answer('missing');
    };
    started.on('error', lost);
    started.on('exit', (code, signal) => lost(`the helper ended with ${code ?? signal}`));
    // Writing to a helper that just ended; its end is reported above.
    started.stdin.on('error', () => {});
    createInterface(started.stdout).on('line', (line) => {
      if (line === 'ok' || line === 'denied' || line === 'missing') waiting.shift()?.(line);
    });
    return started;
  }

  async function ask(command: string): Promise<PostResult> {
    if (isOver) return 'missing';
    const asked = running();
    const { promise, resolve } = Promise.withResolvers<PostResult>();
    waiting.push(resolve);
    asked.stdin.write(`${command}\n`);
    const timer = setTimeout(() => asked.kill(), KEY_ANSWER_MS);
    last = await promise;
    clearTimeout(timer);
    if (last !== 'missing') isBlocked = last === 'denied';
    return last;
  }

  return {
    status: () => ({ blocked: isBlocked, handleResolved: last !== null && last !== 'missing' }),
    post(vk, modifier) {
      void ask(`[QorKeys]::Press(${vk}, ${modifier ? modifierKeys[modifier] : 0})`);
    },
    // Encoded, because the line comes from outside and the helper runs commands.
    typeLine: (text) => ask(`[QorKeys]::TypeLine('${Buffer.from(text, 'utf16le').toString('base64')}')`),
    dispose() {
      isOver = true;
      const ended = helper;
      helper = null;
      ended?.kill();
      for (const answer of waiting.splice(0)) answer('missing');
    },
  };
}

/** It reads commands from its input, and so ends with this process. */
function startPowerShell(): Helper {
  const system = process.env.SystemRoot ?? 'C:\\Windows';
  const file = join(system, 'System32', 'WindowsPowerShell', 'v1.0', 'powershell.exe');
  const args = ['-NoLogo', '-NoProfile', '-NonInteractive', '-Command', '-'];
  const child = spawn(file, args, { stdio: ['pipe', 'pipe', 'ignore'], windowsHide: true });
  child.stdin.write(`${keyHelperScript()}\n`);
  return child;
}
