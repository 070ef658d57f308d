import { spawn } from 'node:child_process';
import { once } from 'node:events';

export interface ToolResult {
  readonly passed: boolean;
  readonly output: string;
}

export const toolFiles = {
  tsc: 'node_modules/typescript/bin/tsc',
  biome: 'node_modules/@biomejs/biome/bin/biome',
  knip: 'node_modules/knip/bin/knip.js',
  vitest: 'node_modules/vitest/vitest.mjs',
} as const;

/** Runs a checking tool and collects what it says, so that several can run at once. */
export async function runTool(
  name: keyof typeof toolFiles,
  args: readonly string[],
  { env = {}, before = [] }: { env?: Record<string, string>; before?: readonly string[] } = {},
): Promise<ToolResult> {
  const [file = '', ...rest] = [...before, process.execPath, toolFiles[name], ...args];
  const child = spawn(file, rest, { stdio: ['ignore', 'pipe', 'pipe'], env: { ...process.env, ...env } });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  const [code] = await once(child, 'close');
  return { passed: code === 0, output: output.trim() };
}

/** Prints a result under its name and tells whether it passed. */
export function report(name: string, { passed, output }: ToolResult): boolean {
  console.log(`${passed ? '✓' : '✗'} ${name}${output ? `\n${output}\n` : ''}`);
  return passed;
}
