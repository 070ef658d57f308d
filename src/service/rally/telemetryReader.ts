// The rally simulator's live data, read by a process of its own, and watched.
import { type ChildProcess, type SpawnOptions, spawn } from 'node:child_process';
import { win32 } from 'node:path';
import type { RallyReaderStatus, RallyTelemetrySnapshot } from '#common/domain/bridge/rally.ts';
import { clamp } from '#common/lib/clamp.ts';
import { listeners } from '#common/lib/listeners.ts';
import { powerShellEnv } from '../lib/powerShellEnv.ts';
import { decodeRallyFrame } from './frame.ts';
import { parseRallyReaderLine, type RallyReaderLine } from './readerLine.ts';
import { rallyReaderScript } from './readerScript.ts';

/**
 * Whatever is left out gets its default where it is used.
 */
export interface RallyReaderOptions {
  /** Without it `start` does nothing. */
  enabled?: boolean;
  spawn?: (command: string, args: readonly string[], options: SpawnOptions) => ChildProcess;
  /** Milliseconds that never go back. */
  now?: () => number;
  /**
   * 100 if left out; kept within 50 to 1000 and rounded before it goes into the script.
   */
  intervalMs?: number;
  /** After this long without a change the simulator stands still. */
  sourceStaleMs?: number;
  /** The reader is compiled first: on a slow machine that takes long. */
  startupTimeoutMs?: number;
  /**
   * 5000 if left out. Counts from the last line that could be parsed, not from the last bytes.
   */
  outputTimeoutMs?: number;
  /**
   * 250 if left out. A timeout is noticed at the next check, so up to about one interval late.
   */
  watchdogIntervalMs?: number;
  platform?: string;
  arch?: string;
  systemRoot?: string;
}

/**
 * Sent only for a frame with progress, so `lastProgressAtMs` equals `receivedAtMs`. The time of a
 * block that hasn't moved yet is null.
 */
export interface RallyFrameEvent {
  processId: number;
  processStartedAt: string;
  receivedAtMs: number;
  lastProgressAtMs: number;
  physicsProgressAtMs: number | null;
  graphicsProgressAtMs: number | null;
  physicsUpdated: boolean;
  graphicsUpdated: boolean;
  snapshot: RallyTelemetrySnapshot;
}

/**
 * The state of one started process. The object also serves as its identity: a callback acts only
 * while `#run` is still the run it was made for, so late events of an old process change nothing.
 */
interface Run {
  child: ChildProcess | null;
  watchdog: NodeJS.Timeout | null;
  /** Of a line that hasn't ended. */
  pending: Buffer;
  spawnedAtMs: number;
  /**
   * Null until the first valid line, and until then the startup timeout applies.
   */
  lastOutputAtMs: number | null;
  stderrBytes: number;
  /**
   * The last known number, to compare the next frame with. A status line sets it back to null.
   */
  physicsPacketId: number | null;
  graphicsPacketId: number | null;
  /** When this process of the simulator was first seen. */
  sourceObservedAtMs: number | null;
}

type FrameLine = Extract<RallyReaderLine, { kind: 'frame' }>;
type State = RallyReaderStatus['state'];

/** Of a single line, and of all that the reader says on its error output. */
const MOST_OUTPUT_BYTES = 65_536;
/** Windows takes 32,767 letters. */
const MOST_COMMAND_LETTERS = 30_000;
const NOTHING = Buffer.alloc(0);

/** Never starts its process again by itself: after a failure it stays unavailable until `start`. */
export class RallyTelemetryReader {
  readonly #status = listeners<RallyReaderStatus>();
  readonly #frame = listeners<RallyFrameEvent>();
  readonly #options: RallyReaderOptions;
  readonly #now: () => number;
  readonly #sourceStaleMs: number;
  /**
   * Replaced as a whole and not changed in place, so `#set` can compare old and new.
   */
  #current = statusOf('stopped');
  #run: Run | null = null;

  /** Hears each status that differs from the last one. */
  readonly onStatus = this.#status.subscribe;
  /** Only while the simulator moves on, and after the status. */
  readonly onFrame = this.#frame.subscribe;

  constructor(options: RallyReaderOptions = {}) {
    this.#options = options;
    this.#now = options.now ?? (() => performance.now());
    this.#sourceStaleMs = options.sourceStaleMs ?? 5000;
  }

  getStatus(): RallyReaderStatus {
    // A copy, so that a caller can't change the status held here.
    return { ...this.#current };
  }

  /** False when it didn't start: the status tells why. */
  start(): boolean {
    if (this.#run) return true;
    const command = this.#command();
    // Only a command has `file`; otherwise `#command` gave the status that explains the refusal.
    if (!('file' in command)) {
      this.#set(command);
      return false;
    }
    const run: Run = {
      child: null,
      watchdog: null,
      pending: NOTHING,
      spawnedAtMs: this.#now(),
      lastOutputAtMs: null,
      stderrBytes: 0,
      physicsPacketId: null,
      graphicsPacketId: null,
      sourceObservedAtMs: null,
    };
    // Set before the status goes out, so that a listener calling `stop` finds this run and can end
    // it.
    this.#run = run;
    this.#set(statusOf('searching', 'starting-reader'));
    // Whoever heard that may have stopped it.
    if (this.#run !== run) return false;
    // Catches only what `spawn` throws at once. A launch that fails later arrives as an `error`
    // event in `#watch`.
    try {
      run.child = (this.#options.spawn ?? spawn)(command.file, command.args, {
        shell: false,
        windowsHide: true,
        detached: false,
        stdio: ['ignore', 'pipe', 'pipe'],
        env: { ...powerShellEnv(), QOR_RALLY_PARENT_PID: String(process.pid) },
      });
    } catch {
      return this.#fail(run, 'reader-launch-failed');
    }
    return this.#watch(run, run.child);
  }

  stop(): void {
    const run = this.#run;
    // Cleared before the process is killed, so the events that follow belong to no current run and
    // aren't taken for failures.
    this.#run = null;
    if (run) dispose(run);
    this.#set(statusOf('stopped'));
  }

  /** What to start, or why not. */
  #command(): { file: string; args: string[] } | RallyReaderStatus {
    const { enabled, platform = process.platform, arch = process.arch, intervalMs = 100 } = this.#options;
    const { systemRoot = process.env.SystemRoot ?? process.env.WINDIR ?? '' } = this.#options;
    if (enabled !== true) return statusOf('stopped', 'not-enabled');
    if (platform !== 'win32' || arch !== 'x64') return statusOf('unavailable', 'windows-x64-required');
    // Wants a drive letter and a separator: `C:\Windows` passes, while a network path such as
    // `\\server\share` or a relative one doesn't.
    if (!/^[a-z]:[\\/]/i.test(systemRoot)) return statusOf('unavailable', 'windows-system-root-unavailable');
    const file = win32.join(systemRoot, 'System32', 'WindowsPowerShell', 'v1.0', 'powershell.exe');
    const script = rallyReaderScript(Math.round(clamp(intervalMs, 50, 1000)));
    // The form that `-EncodedCommand` expects. It makes the script longer: 3 plain letters are 6
    // bytes and become 8 letters.
    const encoded = Buffer.from(script, 'utf16le').toString('base64');
    const args = ['-NoLogo', '-NoProfile', '-NonInteractive', '-EncodedCommand', encoded];
    // Adds up the path and the arguments, with three letters more for each argument: `-NoLogo`
    // counts as 10.
    const length = args.reduce((sum, argument) => sum + argument.length + 3, file.length);
    return length > MOST_COMMAND_LETTERS
      ? statusOf('unavailable', 'reader-command-too-large')
      : { file, args };
  }

  #watch(run: Run, child: ChildProcess): boolean {
    // Attached before the pipes are checked, because an `error` event that nobody listens to would
    // be thrown.
    child.on('error', () => this.#fail(run, 'reader-process-error'));
    // A process that ends can emit `exit` and then `close`. The first to arrive gives the reason,
    // the other finds the run gone.
    child.on('exit', () => this.#fail(run, 'reader-exited'));
    child.on('close', () => this.#fail(run, 'reader-closed'));
    const { stdout, stderr } = child;
    if (!stdout || !stderr) return this.#fail(run, 'reader-pipes-unavailable');
    stdout.on('data', (data: Buffer) => this.#takeOutput(run, data));
    stdout.on('error', () => this.#fail(run, 'reader-output-error'));
    stderr.on('data', (data: Buffer) => {
      // Only the amount counts, summed over the whole run. Reading it also keeps the pipe from
      // filling up.
      run.stderrBytes += data.length;
      if (run.stderrBytes > MOST_OUTPUT_BYTES) this.#fail(run, 'reader-error-output-too-large');
    });
    stderr.on('error', () => this.#fail(run, 'reader-error-stream-failed'));
    // `unref` keeps this timer from holding the Node process open.
    run.watchdog = setInterval(() => this.#check(run), this.#options.watchdogIntervalMs ?? 250).unref();
    return true;
  }

  /** Only the first failure of a run counts, and none of one that was stopped. */
  #fail(run: Run, reason: string): false {
    if (this.#run === run) {
      // The run is cleared before the status goes out, so a listener may call `start` right away.
      // Process and times of the last status are kept beside the new reason.
      this.#run = null;
      dispose(run);
      this.#set({ ...this.#current, state: 'unavailable', reason });
    }
    return false;
  }

  #takeOutput(run: Run, data: Buffer): void {
    let rest = data;
    // Checks the run again for each line, since the one before may have failed or made a listener
    // stop the reader.
    while (rest.length > 0 && this.#run === run) {
      // Searches bytes, not text: a letter of several bytes may be split between two pieces, so
      // only a whole line is decoded.
      const end = rest.indexOf('\n');
      const piece = end < 0 ? rest : rest.subarray(0, end);
      // Checked before joining, so a line that never ends can't grow without limit. The line feed
      // isn't counted: 65,536 bytes pass, one more fails.
      if (run.pending.length + piece.length > MOST_OUTPUT_BYTES) {
        this.#fail(run, 'reader-line-too-large');
        return;
      }
      run.pending = Buffer.concat([run.pending, piece]);
      if (end < 0) return;
      const line = run.pending.toString('utf8').replace(/\r$/, '');
      // Emptied before the line is handled, so the next one starts fresh.
      run.pending = NOTHING;
      if (line !== '') this.#takeLine(run, line);
      rest = rest.subarray(end + 1);
    }
  }

  #takeLine(run: Run, text: string): void {
    const line = parseRallyReaderLine(text);
    if (!line) {
      this.#fail(run, 'invalid-reader-output');
      return;
    }
    // Noted only for a valid line, so empty lines don't put off the output timeout.
    run.lastOutputAtMs = this.#now();
    if (line.kind === 'frame') {
      this.#takeFrame(run, line, run.lastOutputAtMs);
      return;
    }
    // Together with the null process in the new status, this makes the next frame a first
    // sighting, even from the same process.
    run.physicsPacketId = run.graphicsPacketId = run.sourceObservedAtMs = null;
    this.#set(statusOf(line.state, `reader-${line.state}`));
  }

  #takeFrame(run: Run, line: FrameLine, nowMs: number): void {
    const { processId, processStartedAt } = line;
    let snapshot: RallyTelemetrySnapshot;
    try {
      snapshot = decodeRallyFrame(line);
    } catch {
      this.#fail(run, 'invalid-reader-frame');
      return;
    }
    const last = this.#current;
    // The start time is compared too, because the system can give a process number out again. The
    // first frame only sets the numbers to compare with, so one frame alone never connects.
    if (processId !== last.processId || processStartedAt !== last.processStartedAt) {
      run.physicsPacketId = snapshot.physicsPacketId;
      run.graphicsPacketId = snapshot.graphicsPacketId;
      run.sourceObservedAtMs = nowMs;
      const seen = { processId, processStartedAt, lastReceivedAtMs: nowMs };
      this.#set({ ...statusOf('searching', 'awaiting-source-progress'), ...seen });
      return;
    }
    const physicsUpdated = hasMoved(run.physicsPacketId, snapshot.physicsPacketId);
    const graphicsUpdated = hasMoved(run.graphicsPacketId, snapshot.graphicsPacketId);
    // A frame without a number keeps the last one: after 5, none, 5 nothing has moved, after 5,
    // none, 6 it has.
    run.physicsPacketId = snapshot.physicsPacketId ?? run.physicsPacketId;
    run.graphicsPacketId = snapshot.graphicsPacketId ?? run.graphicsPacketId;
    const isUpdated = physicsUpdated || graphicsUpdated;
    const times = {
      lastProgressAtMs: isUpdated ? nowMs : last.lastProgressAtMs,
      physicsProgressAtMs: physicsUpdated ? nowMs : last.physicsProgressAtMs,
      graphicsProgressAtMs: graphicsUpdated ? nowMs : last.graphicsProgressAtMs,
    };
    const { lastProgressAtMs } = times;
    // Before any progress the time counts from the first sighting, so a simulator that stands
    // still from the beginning becomes stale as well.
    const state = this.#isStale(lastProgressAtMs ?? run.sourceObservedAtMs, nowMs)
      ? statusOf('stale', 'source-not-advancing')
      : lastProgressAtMs === null
        ? statusOf('searching', 'awaiting-source-progress')
        : statusOf('connected');
    // Goes out before the frame, so listeners know the new state first. One of them may stop the
    // reader, which is why the run is compared once more below.
    this.#set({ ...state, processId, processStartedAt, lastReceivedAtMs: nowMs, ...times });
    if (isUpdated && lastProgressAtMs !== null && this.#run === run) {
      this.#frame.emit({
        processId,
        processStartedAt,
        receivedAtMs: nowMs,
        ...times,
        lastProgressAtMs,
        physicsUpdated,
        graphicsUpdated,
        snapshot,
      });
    }
  }

  /** Also when the reader says nothing any more. */
  #check(run: Run): void {
    if (this.#run !== run) return;
    const { startupTimeoutMs = 20_000, outputTimeoutMs = 5000 } = this.#options;
    const nowMs = this.#now();
    // A slow start is judged by its own limit, and without any output there is no source yet that
    // could be stale.
    if (run.lastOutputAtMs === null) {
      if (nowMs - run.spawnedAtMs >= startupTimeoutMs) this.#fail(run, 'reader-startup-timeout');
      return;
    }
    if (nowMs - run.lastOutputAtMs >= outputTimeoutMs) {
      this.#fail(run, 'reader-output-timeout');
      return;
    }
    const { state, lastProgressAtMs } = this.#current;
    // Other states, such as `conflict`, came from the reader and aren't overwritten here.
    const mayTurn = state === 'connected' || state === 'searching';
    if (mayTurn && this.#isStale(lastProgressAtMs ?? run.sourceObservedAtMs, nowMs)) {
      this.#set({ ...this.#current, state: 'stale', reason: 'source-not-advancing' });
    }
  }

  #isStale(sinceMs: number | null, nowMs: number): boolean {
    // Reaching the limit counts: with 5000, a change 5000 ms ago is stale and one 4999 ms ago
    // isn't. Without a time nothing is stale.
    return sinceMs !== null && nowMs - sinceMs >= this.#sourceStaleMs;
  }

  #set(status: RallyReaderStatus): void {
    const last = this.#current;
    // Takes the keys of both, because `reason` may be missing in one: a reason that goes away is a
    // change too.
    const keys = Object.keys({ ...last, ...status }) as (keyof RallyReaderStatus)[];
    if (keys.every((key) => last[key] === status[key])) return;
    // Stored before it is sent, so a listener that calls `getStatus` sees the new status.
    this.#current = status;
    this.#status.emit({ ...status });
  }
}

function statusOf(state: State, reason?: string): RallyReaderStatus {
  return {
    state,
    ...(reason !== undefined && { reason }),
    processId: null,
    processStartedAt: null,
    lastReceivedAtMs: null,
    lastProgressAtMs: null,
    physicsProgressAtMs: null,
    graphicsProgressAtMs: null,
  };
}

function hasMoved(before: number | null, now: number | null): boolean {
  // Any difference counts, also a lower number. With null on either side there is nothing to
  // compare.
  return before !== null && now !== null && before !== now;
}

/**
 * Expects that the caller has already cleared `#run`. The child is still null when `spawn` threw
 * or a listener stopped the run before the launch.
 */
function dispose(run: Run): void {
  if (run.watchdog) clearInterval(run.watchdog);
  run.pending = NOTHING;
  try {
    run.child?.kill();
  } catch {
    // It has ended already, or ends with this process.
  }
}
