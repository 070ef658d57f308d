/*
 * Plays a rally simulator with a process named acr.exe and named blocks of shared memory, and lets
 * the service's reader find them through a process that it starts itself. The reader must connect,
 * notice when the data stands still, and leave no process behind when it stops.
 */
import { execFileSync, spawn } from 'node:child_process';
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { rallyDemoFrame } from '../../src/service/rally/demo.ts';
import { RallyTelemetryReader } from '../../src/service/rally/telemetryReader.ts';
import { shareMemory } from './shareMemory.ts';

const powerShell = `${process.env.SystemRoot}\\System32\\WindowsPowerShell\\v1.0\\powershell.exe`;

/** Wine has a program of that name, which does nothing. */
function hasPowerShell(): boolean {
  try {
    // The result must be right: a program that merely starts and ends without an error prints no
    // 42.
    return (
      execFileSync(powerShell, ['-NoProfile', '-Command', '6 * 7'], { encoding: 'utf8' }).trim() === '42'
    );
  } catch {
    return false;
  }
}

/** Its process, and the memory that it shares while a car is on a stage. */
function playSimulator() {
  const folder = mkdtempSync(join(tmpdir(), 'qor-rally-'));
  const program = join(folder, 'acr.exe');
  // A copy of Node.js under this name is enough: it only has to stay alive.
  copyFileSync(process.execPath, program);
  const game = spawn(program, ['-e', 'setInterval(() => {}, 1000)'], { stdio: 'ignore' });
  const blocks = Object.entries(rallyDemoFrame()).map(([name, bytes]) => {
    const memory = shareMemory(`Local\\acpmf_${name}`, bytes.length);
    bytes.copy(memory);
    return memory;
  });
  const timer = setInterval(() => {
    // The first two blocks start with a counter. Once it stands still, the memory is still there
    // but its data counts as old after sourceStaleMs.
    for (const block of blocks.slice(0, 2)) block.writeInt32LE(block.readInt32LE() + 1);
  }, 20);
  return {
    pause: () => clearInterval(timer),
    async end() {
      clearInterval(timer);
      // Listens before the kill so that the exit can't be missed. Windows doesn't delete a program
      // that still runs, so the folder goes last.
      const ended = new Promise((resolve) => game.once('exit', resolve));
      game.kill();
      await ended;
      rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}

test('a process of its own reads the rally simulator, and ends when it is told to', async ({ skip }) => {
  const simulator = playSimulator();
  // Registered before the skip, so that the process and folder go away then, too.
  onTestFinished(simulator.end);
  if (!hasPowerShell()) skip('no Windows PowerShell');
  let id: number | undefined;
  const reader = new RallyTelemetryReader({
    enabled: true,
    sourceStaleMs: 1000,
    // Passes the call on unchanged and only remembers the process id for the check at the end.
    spawn: (...call) => {
      const child = spawn(...call);
      id = child.pid;
      return child;
    },
  });
  onTestFinished(() => reader.stop());
  const speeds: (number | null)[] = [];
  reader.onFrame(({ snapshot }) => speeds.push(snapshot.speedKmh));
  const state = () => reader.getStatus().state;
  reader.start();
  await expect.poll(state, { timeout: 20_000 }).toBe('connected');
  expect(speeds[0]).toBe(127.5);
  simulator.pause();
  await expect.poll(state).toBe('stale');
  reader.stop();
  await expect.poll(() => isRunning(id)).toBe(false);
});

function isRunning(id = 0): boolean {
  try {
    // Signal 0 ends nothing: it only asks whether the process exists, and throws if it doesn't.
    return process.kill(id, 0);
  } catch {
    return false;
  }
}
