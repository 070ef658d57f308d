import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { isAbsolute } from 'node:path';

/** By then a program that goes on running has taken it. */
const ANSWER_MS = 10_000;

/**
 * Hands a web address or a file of ours to the system's own program for it.
 * False for anything else, and when the system has no way to open it.
 */
export async function openExternal(target: string, platform = process.platform): Promise<boolean> {
  if (!isWebAddress(target) && !(isAbsolute(target) && existsSync(target))) return false;
  const [program, ...args] =
    platform === 'win32'
      ? ['rundll32', 'url.dll,FileProtocolHandler', target]
      : [platform === 'darwin' ? 'open' : 'xdg-open', target];
  return new Promise((resolve) => {
    const child = spawn(program as string, args, { stdio: 'ignore', detached: true });
    child.once('error', () => resolve(false));
    // What Windows answers tells nothing.
    child.once('exit', (code) => resolve(code === 0 || platform === 'win32'));
    setTimeout(() => resolve(true), ANSWER_MS).unref();
    child.unref();
  });
}

export function isWebAddress(target: string): boolean {
  return URL.canParse(target) && ['http:', 'https:'].includes(new URL(target).protocol);
}
