import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';

const TIMEOUT_MS = 10_000;
/** It downloads paints into the same files. */
const tradingPaints = /^trading[ _-]?paints/i;

/** Names of the programs that run; null when Windows doesn't tell. Elsewhere none writes paints. */
export async function processNames(): Promise<string[] | null> {
  if (process.platform !== 'win32') return [];
  const tool = join(process.env.SystemRoot ?? 'C:\\Windows', 'System32', 'tasklist.exe');
  try {
    const options = { timeout: TIMEOUT_MS, windowsHide: true, maxBuffer: 8 * 1024 * 1024 };
    const { stdout } = await promisify(execFile)(tool, ['/fo', 'csv', '/nh'], options);
    const names = [...stdout.matchAll(/^"([^"]+)"/gm)].map(([, name = '']) => name);
    return names.length > 0 ? names : null;
  } catch {
    return null;
  }
}

/** The running program that writes paints too. */
export function findOutsideTool(names: readonly string[]): string | undefined {
  return names.find((name) => tradingPaints.test(name));
}
