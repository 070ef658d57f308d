import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { isAbsolute } from 'node:path';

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
    child.once('spawn', () => {
      child.unref();
      resolve(true);
    });
  });
}

export function isWebAddress(target: string): boolean {
  return URL.canParse(target) && ['http:', 'https:'].includes(new URL(target).protocol);
}
