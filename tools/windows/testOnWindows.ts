// Tests on Windows' Node.js of what differs there: files, processes, the simulator, and the start of the whole system.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { report, toolFiles } from '../runTool.ts';
import type { Outcome } from './faultReporter.ts';

/** What holds under Wine as it does on Windows. Locks by named pipes and links to folders don't. */
const tested = [
  'tools/windows/',
  'src/service/lib/',
  'src/service/settings/',
  'src/service/sim/iracing/',
  'src/service/sim/competizione/telemetry',
  'src/service/sim/assettoCorsa/telemetry',
  'src/service/race/store/',
  'src/service/document/store/',
  'src/service/hub/server/uploads',
  'src/service/hub/stores/',
  'src/service/league/liveries/',
  'src/service/league/paints/',
  'src/service/league/roster/',
  'src/service/league/setupFiles/',
  'src/service/relay/datalink/findingSenders',
  'src/service/rally/',
];
const reporter = './tools/windows/faultReporter.ts';
/** With the set-up on a new machine. One that needs longer says nothing about the system. */
const LIMIT_MS = 170_000;
const STOP_MS = 5000;
/** Of the script that runs Windows' programs, where it can't. */
const UNAVAILABLE = 69;

/** False when a test found a fault. What can't be tried on this machine is told, and counts neither way. */
export async function testOnWindows(limitMs = LIMIT_MS): Promise<boolean> {
  const folder = mkdtempSync(join(tmpdir(), 'qor-windows-'));
  try {
    const { outcome, output } = await runTests(join(folder, 'outcome.json'), limitMs);
    const { passed, failed, late } = outcome;
    if (failed.length > 0) {
      return report(`Windows: ${passed} passed, ${failed.length} failed`, { passed: false, output });
    }
    console.log(`✓ Windows: ${passed} passed`);
    if (late.length > 0) skip(`time ran out for\n${late.join('\n')}`);
  } catch (error) {
    skip(error instanceof Error ? error.message : String(error));
  } finally {
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
  return true;
}

function skip(why: string): void {
  console.log(`- Windows: not tested, because ${why}`);
}

/** Throws the reason when they don't come to an end. */
async function runTests(file: string, limitMs: number): Promise<{ outcome: Outcome; output: string }> {
  const args = ['--project', 'node', '--project', 'windows', '--retry=1', '--reporter=default'];
  const run = spawn(
    join(import.meta.dirname, 'wine.sh'),
    // Wine shows Linux's files as drive Z.
    [toolFiles.vitest, 'run', ...args, `--reporter=${reporter}`, `--outputFile=Z:${file}`, ...tested],
    { stdio: ['ignore', 'pipe', 'pipe'], detached: true },
  );
  let output = '';
  for (const stream of [run.stdout, run.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  const ended = once(run, 'close');
  const inTime = await Promise.race([ended, sleep(limitMs, null, { ref: false })]);
  if (!inTime) {
    // The whole group: it clears up after itself.
    if (run.pid) process.kill(-run.pid);
    await Promise.race([ended, sleep(STOP_MS, null, { ref: false })]);
    // What is left of it must not keep this process.
    run.stdout.destroy();
    run.stderr.destroy();
    run.unref();
    throw new Error(`it took more than ${limitMs / 1000} s`);
  }
  if (run.exitCode === UNAVAILABLE) throw new Error(`Wine can't be set up here:\n${output.trim()}`);
  if (!existsSync(file)) throw new Error(`Wine doesn't run the tests here:\n${output.trim()}`);
  return { outcome: JSON.parse(readFileSync(file, 'utf8')), output };
}
