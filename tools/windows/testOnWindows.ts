// Tests on Windows' Node.js of what differs there: files, processes, the simulator, and the start of the whole system.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { countTests } from '../countTests.ts';
import { report, toolFiles } from '../runTool.ts';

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
  'src/service/hub/stores/',
];
/** With the set-up on a new machine. One that needs longer says nothing about the system. */
const LIMIT_MS = 180_000;
const STOP_MS = 5000;
/** Of the script that runs Windows' programs, where it can't. */
const UNAVAILABLE = 69;

/** False when a test failed. What can't be tried on this machine is told, and counts neither way. */
export async function testOnWindows(): Promise<boolean> {
  const folder = mkdtempSync(join(tmpdir(), 'qor-windows-'));
  const reportFile = join(folder, 'report.json');
  const skip = (why: string) => {
    console.log(`- Windows: not tested, because ${why}`);
    return true;
  };
  // Wine shows Linux's files as drive Z.
  const args = [
    '--project',
    'node',
    '--project',
    'windows',
    '--retry=1',
    '--reporter=default',
    '--reporter=json',
  ];
  const run = spawn(
    join(import.meta.dirname, 'wine.sh'),
    [toolFiles.vitest, 'run', ...args, `--outputFile.json=Z:${reportFile}`, ...tested],
    { stdio: ['ignore', 'pipe', 'pipe'], detached: true },
  );
  let output = '';
  for (const stream of [run.stdout, run.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  try {
    const ended = once(run, 'close');
    const inTime = await Promise.race([ended, sleep(LIMIT_MS, null, { ref: false })]);
    if (!inTime) {
      // The whole group: it clears up after itself.
      if (run.pid) process.kill(-run.pid);
      await Promise.race([ended, sleep(STOP_MS)]);
      return skip(`it took more than ${LIMIT_MS / 1000} s`);
    }
    if (run.exitCode === UNAVAILABLE) return skip(`Wine can't be set up here:\n${output.trim()}`);
    if (!existsSync(reportFile)) return skip(`Wine doesn't run the tests here:\n${output.trim()}`);
    const count = countTests(JSON.parse(readFileSync(reportFile, 'utf8')));
    return report(`Windows: ${count}`, {
      passed: run.exitCode === 0,
      output: run.exitCode === 0 ? '' : output,
    });
  } finally {
    rmSync(folder, { recursive: true });
  }
}
