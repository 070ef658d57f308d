import { spawn } from 'node:child_process';
import { once } from 'node:events';

/** The checking tools, as files that Node.js runs. */
export const tools = {
  types: 'node_modules/typescript/bin/tsc',
  lint: 'node_modules/@biomejs/biome/bin/biome',
  tests: 'node_modules/vitest/vitest.mjs',
} as const;

/** Runs a command and tells whether it passed. Prints a failure in one piece, so that several can run at once. */
export async function runTool(name: string, command: readonly string[]): Promise<boolean> {
  const startedAt = performance.now();
  const [file = '', ...args] = command;
  const child = spawn(file, args, { stdio: ['ignore', 'pipe', 'pipe'] });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  const [code] = await once(child, 'close');
  const seconds = ((performance.now() - startedAt) / 1000).toFixed(1);
  console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)\n${code === 0 ? '' : output}`.trimEnd());
  return code === 0;
}
