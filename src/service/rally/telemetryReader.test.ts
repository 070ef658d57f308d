/*
 * Drives `RallyTelemetryReader` through a fake child process and a fake clock, so no PowerShell is
 * started and no test waits. `open` builds a reader that would start on Windows and collects its
 * children, statuses and frames. A test then lets the `FakeChild` print lines or fail, moves the
 * clock on, and compares the state. Output is emitted synchronously, so its effect can be checked
 * on the next line.
 */
import type { ChildProcess, SpawnOptions } from 'node:child_process';
import { EventEmitter } from 'node:events';
import { PassThrough } from 'node:stream';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RallyReaderStatus } from '#common/domain/bridge/rally.ts';
import { rallyDemoFrame } from './demo.ts';
import { type RallyFrameEvent, type RallyReaderOptions, RallyTelemetryReader } from './telemetryReader.ts';

// Also replaces `Date.now` and `setInterval`, so moving the clock on runs the watchdog and ages
// the timestamps together.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A reader whose process is played by the test. */
function open(options: RallyReaderOptions = {}) {
  const children: FakeChild[] = [];
  const statuses: RallyReaderStatus[] = [];
  const frames: RallyFrameEvent[] = [];
  const reader = new RallyTelemetryReader({
    enabled: true,
    platform: 'win32',
    arch: 'x64',
    systemRoot: 'C:\\Windows',
    // Reads the faked clock. The defaults here come before `...options`, so a test can override
    // each of them.
    now: () => Date.now(),
    // Keeps each child, so the length of `children` tells how often a process was started.
    spawn: (...call) => {
      const child = new FakeChild(call);
      children.push(child);
      return child as unknown as ChildProcess;
    },
    ...options,
  });
  reader.onStatus((status) => statuses.push(status));
  reader.onFrame((event) => frames.push(event));
  // Joins state and reason, so a bare `connected` also proves that no reason was given.
  const state = () => {
    const { state, reason } = reader.getStatus();
    return reason === undefined ? state : `${state}: ${reason}`;
  };
  return { reader, children, statuses, frames, state };
}

class FakeChild extends EventEmitter {
  readonly stdout = new PassThrough();
  readonly stderr = new PassThrough();
  /**
   * Only records the call. It emits no `exit` or `close`, so a test has to do that itself.
   */
  readonly kill = vi.fn();
  readonly call: readonly [string, readonly string[], SpawnOptions];

  constructor(call: [string, readonly string[], SpawnOptions]) {
    super();
    this.call = call;
  }
  say(text: string) {
    this.stdout.emit('data', Buffer.from(text));
  }
  /**
   * Ends with CR LF, while `frame` ends with LF alone: the reader has to take both.
   */
  status(state: string) {
    this.say(`{"kind":"status","state":"${state}"}\r\n`);
  }
  /**
   * Writes the packet numbers over the first four bytes of the demo blocks. The start time stays
   * '12', so another `processId` is what makes it a new process.
   */
  frame(physicsPacket: number, graphicsPacket = 1, processId = 7) {
    const blocks = rallyDemoFrame();
    blocks.physics.writeInt32LE(physicsPacket, 0);
    blocks.graphics.writeInt32LE(graphicsPacket, 0);
    const texts = Object.entries(blocks).map(([name, block]) => [name, block.toString('base64')]);
    const frame = { kind: 'frame', processId, processStartedAt: '12', ...Object.fromEntries(texts) };
    this.say(`${JSON.stringify(frame)}\n`);
  }
}

test('the process is Windows PowerShell, with a program that fits its command line', () => {
  // Below the lowest interval, so the script is expected to get 50 instead of 20.
  const { reader, children } = open({ intervalMs: 20 });
  // The second `start` answers true because a run exists, and starts no second process.
  expect([reader.start(), reader.start(), children.length]).toEqual([true, true, 1]);
  const [file, args, options] = children[0]?.call ?? [];
  expect(file).toBe('C:\\Windows\\System32\\WindowsPowerShell\\v1.0\\powershell.exe');
  expect(args?.slice(0, 4)).toEqual(['-NoLogo', '-NoProfile', '-NonInteractive', '-EncodedCommand']);
  // PowerShell takes an encoded command as Base64 of UTF-16LE text, so the test undoes both steps.
  const script = Buffer.from(args?.[4] ?? '', 'base64').toString('utf16le');
  expect(script).toContain('[QorRallyMemoryReader]::Run(50)');
  expect(script).toContain('"Local\\\\acpmf_physics", 296');
  expect(options).toMatchObject({ windowsHide: true, env: { QOR_RALLY_PARENT_PID: String(process.pid) } });
});

test.each<[RallyReaderOptions, string]>([
  [{ enabled: false }, 'stopped: not-enabled'],
  [{ platform: 'linux' }, 'unavailable: windows-x64-required'],
  [{ arch: 'arm64' }, 'unavailable: windows-x64-required'],
  [{ systemRoot: '\\\\server\\share' }, 'unavailable: windows-system-root-unavailable'],
  [{ systemRoot: `C:\\${'x'.repeat(20_000)}` }, 'unavailable: reader-command-too-large'],
  [
    {
      // Throws at once, unlike a launch that fails later through the `error` event.
      spawn() {
        throw new Error('blocked');
      },
    },
    'unavailable: reader-launch-failed',
  ],
])('where it can not start, it says why: %o', (options, expected) => {
  const { reader, state } = open(options);
  expect([reader.start(), state()]).toEqual([false, expected]);
});

test('it is connected only while the simulator moves on', () => {
  const { reader, children, frames, state } = open();
  reader.start();
  const [child] = children as [FakeChild];
  child.status('searching');
  expect(state()).toBe('searching: reader-searching');
  // The first frame only gives numbers to compare with. The second repeats them, so nothing has
  // moved and no frame is passed on.
  child.frame(1);
  child.frame(1);
  expect([state(), frames.length]).toEqual(['searching: awaiting-source-progress', 0]);
  child.frame(2);
  expect(state()).toBe('connected');
  expect(frames).toMatchObject([
    { physicsUpdated: true, graphicsUpdated: false, snapshot: { speedKmh: 127.5 } },
  ]);
  // Frames keep arriving, so the output timeout doesn't strike. The packet number stays 2 for 5000
  // ms, which is the default limit for a source that stands still.
  for (let second = 0; second < 5; second++) {
    vi.advanceTimersByTime(1000);
    child.frame(2);
  }
  expect([state(), frames.length]).toEqual(['stale: source-not-advancing', 1]);
  // Only the graphics number moves, from 1 to 9, and that is enough.
  child.frame(2, 9);
  expect([state(), frames.length]).toEqual(['connected', 2]);
  // The simulator was started again.
  child.frame(3, 9, 8);
  // The packet number went from 2 to 3, but for a new process it is a first sighting and not
  // progress.
  expect(state()).toBe('searching: awaiting-source-progress');
});

test('lines arrive in any pieces', () => {
  const { reader, children, statuses } = open();
  reader.start();
  const [child] = children as [FakeChild];
  child.say('{"kind":"status",');
  // Ends the first line, adds an empty one that is skipped, then a whole line and the 7 bytes that
  // begin another.
  child.say('"state":"searching"}\r\n\r\n{"kind":"status","state":"conflict"}\n{"kind"');
  // The first `searching` comes from `start` itself, the second from the reader; they differ in
  // their reason.
  expect(statuses.map(({ state }) => state)).toEqual(['searching', 'searching', 'conflict']);
  // With the 7 bytes already held this makes exactly 65,536, which is still allowed. The next byte
  // is too much.
  child.say('x'.repeat(65_536 - 7));
  expect(reader.getStatus().state).toBe('conflict');
  child.say('x');
  expect(reader.getStatus().reason).toBe('reader-line-too-large');
});

test.each<[string, (child: FakeChild) => void]>([
  ['reader-exited', (child) => void child.emit('exit', 1)],
  ['reader-process-error', (child) => void child.emit('error', new Error('gone'))],
  ['reader-output-error', (child) => void child.stdout.emit('error', new Error('gone'))],
  ['reader-error-output-too-large', (child) => void child.stderr.emit('data', Buffer.alloc(65_537))],
  ['invalid-reader-output', (child) => child.say('Hello\n')],
  ['reader-startup-timeout', () => void vi.advanceTimersByTime(20_000)],
  [
    'reader-output-timeout',
    (child) => {
      // Once a line has arrived, the 5 s output timeout applies instead of the 20 s for the start.
      child.status('searching');
      vi.advanceTimersByTime(5000);
    },
  ],
])('a process that fails is ended, and started again only when asked: %s', (reason, fail) => {
  const { reader, children, state } = open();
  reader.start();
  const [child] = children as [FakeChild];
  fail(child);
  // A second event for the same run must not replace the reason of the first.
  child.emit('close');
  expect(state()).toBe(`unavailable: ${reason}`);
  expect(child.kill).toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(children).toHaveLength(1);
  expect([reader.start(), children.length]).toEqual([true, 2]);
  // The old one has no say any more.
  child.status('conflict');
  child.emit('exit');
  expect(state()).toBe('searching: starting-reader');
});

test('after a stop the process is gone, and what it still says changes nothing', () => {
  const { reader, children, state, statuses } = open();
  reader.start();
  reader.stop();
  const [child] = children as [FakeChild];
  expect(child.kill).toHaveBeenCalledOnce();
  child.frame(1);
  // Two statuses, `searching` and `stopped`: the late frame adds none. No timer is left, so the
  // watchdog was cleared.
  expect([state(), statuses.length, vi.getTimerCount()]).toEqual(['stopped', 2, 0]);
});
