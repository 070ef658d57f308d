// The service's log: one JSON object a line in "logs/qor-tv.log", never a reason for anything else to fail.

import { closeSync, fstatSync, mkdirSync, openSync, renameSync, writeFileSync, writeSync } from 'node:fs';
import { join } from 'node:path';

export type LogLevel = 'debug' | 'info' | 'warn' | 'error';
export type LogFields = Readonly<Record<string, unknown>>;

/** What services are given. Messages begin with the component's tag: "[settings] ...". */
export interface Log {
  debug(message: string, fields?: LogFields): void;
  info(message: string, fields?: LogFields): void;
  warn(message: string, fields?: LogFields): void;
  error(message: string, fields?: LogFields): void;
}

export interface LogFile extends Log {
  /** Until it is called, lines wait in memory. */
  open(options: { folder: string; level?: LogLevel; terminal?: boolean }): void;
  /** The last lines, shortened, for diagnostics. */
  recent(): readonly string[];
  close(): void;
}

/**
 * Only the order counts: a line is written when its number is at least the threshold's.
 */
const LEVELS: Record<LogLevel, number> = { debug: 10, info: 20, warn: 30, error: 40 };
const MAX_BYTES = 2 * 1024 * 1024;
/**
 * Limits the lines kept for the main file, where the oldest goes first, and also the different
 * lines that `isFlood` counts.
 */
const MAX_WAITING = 500;
const MAX_RECENT = 200;
const RECENT_LENGTH = 1024;
const TERMINAL_LENGTH = 600;
const RETRY_MS = 5000;
/** What fails with every state of the simulator must not push all else out of the files. */
const MOST_EQUAL = 10;
const EQUAL_WITHIN_MS = 60_000;
/**
 * Names are compared exactly, at any depth, because `JSON.stringify` asks `readable` about each
 * member.
 */
const SECRET_FIELDS = new Set([
  'token',
  'refreshToken',
  'password',
  'apiKey',
  'pairingCode',
  'authorization',
]);

export function createLog(now: () => number = Date.now): LogFile {
  let folder: string | null = null;
  let threshold = LEVELS.info;
  let terminal = false;
  let file: number | null = null;
  let bytes = 0;
  let retry: NodeJS.Timeout | null = null;
  /** Lines that the main file lacks. */
  const waiting: string[] = [];
  const recent: string[] = [];
  /** How often each line came since `countedFrom`. */
  const counts = new Map<string, number>();
  let countedFrom = 0;

  // A line passes the threshold and the flood check before it is kept anywhere. Then it always
  // goes through `waiting`, even with the file open, so that lines reach the main file in order
  // and one that fails isn't lost.
  function write(level: LogLevel, message: string, fields?: LogFields) {
    if (LEVELS[level] < threshold) return;
    const line = toJson({ t: new Date(now()).toISOString(), level, msg: message }, fields);
    // The time stands before "level" and is cut off here; with it, hardly two lines would be
    // equal.
    if (isFlood(line.slice(line.indexOf('"level"')))) return;
    keep(recent, line.slice(0, RECENT_LENGTH), MAX_RECENT);
    if (terminal) quietly(() => writeSync(2, `${forPeople(level, message, fields)}\n`));
    keep(waiting, line, MAX_WAITING);
    if (folder === null) return;
    // Until the timer has run, the main file isn't tried again for each new line.
    if (retry) writeFallback(folder, line);
    else if (!writeWaiting(folder)) writeFallback(folder, line);
  }

  function isFlood(content: string): boolean {
    // `Math.abs` also starts a new count when the clock was set back by more than a minute. Too
    // many different lines do the same, which bounds the map.
    if (Math.abs(now() - countedFrom) > EQUAL_WITHIN_MS || counts.size > MAX_WAITING) {
      counts.clear();
      countedFrom = now();
    }
    const count = (counts.get(content) ?? 0) + 1;
    counts.set(content, count);
    return count > MOST_EQUAL;
  }

  function writeWaiting(into: string): boolean {
    try {
      for (let line = waiting[0]; line !== undefined; line = waiting[0]) {
        append(into, line);
        // Removed only after it was written: when `append` throws, the line stays first for the
        // next attempt.
        waiting.shift();
      }
      return true;
    } catch {
      closeFile();
      retry = setTimeout(() => {
        retry = null;
        // When this fails too, it sets the next timer, so attempts go on every five seconds.
        writeWaiting(into);
      }, RETRY_MS);
      // A waiting retry alone doesn't keep the process running.
      retry.unref();
      return false;
    }
  }

  function append(into: string, line: string) {
    const text = `${line}\n`;
    // With 2,097,100 bytes in the file, a line of 100 would pass 2,097,152, so the file is moved
    // away first and a new one opened below.
    if (file !== null && bytes + Buffer.byteLength(text) > MAX_BYTES) {
      closeFile();
      rotate(into);
    }
    if (file === null) {
      mkdirSync(into, { recursive: true });
      file = openSync(join(into, 'qor-tv.log'), 'a');
      // The file may hold lines of an earlier run, which count towards its limit.
      bytes = fstatSync(file).size;
    }
    writeFileSync(file, text);
    bytes += Buffer.byteLength(text);
  }

  function closeFile() {
    const open = file;
    // Forgotten before it is closed, so that even a failing close leads to a newly opened file.
    file = null;
    if (open !== null) quietly(() => closeSync(open));
  }

  return {
    debug: (message, fields) => write('debug', message, fields),
    info: (message, fields) => write('info', message, fields),
    warn: (message, fields) => write('warn', message, fields),
    error: (message, fields) => write('error', message, fields),
    open(options) {
      folder = options.folder;
      threshold = LEVELS[options.level ?? 'info'];
      terminal = options.terminal ?? false;
      // Writes what came before. Those lines were chosen by the threshold of that time, "info" at
      // first, so a lower level given here brings no earlier debug lines back.
      writeWaiting(folder);
    },
    recent: () => recent,
    close() {
      if (retry) clearTimeout(retry);
      retry = null;
      // One last attempt for what still waits. If it fails it sets a new timer, which is why the
      // timer is cleared again after it.
      if (folder !== null && waiting.length > 0) writeWaiting(folder);
      if (retry) clearTimeout(retry);
      retry = null;
      closeFile();
      folder = null;
    },
  };
}

/** The running service's log; `main` opens its file. */
export const appLog = createLog();

function toJson(record: LogFields, fields?: LogFields): string {
  try {
    return JSON.stringify({ ...record, ...fields }, readable);
  } catch (error) {
    // A circle or a BigInt among the fields ends here: all fields are dropped, while time, level
    // and message remain.
    return JSON.stringify({ ...record, fieldsLost: String(error) });
  }
}

/** On the terminal, shortened, and without what a terminal would obey: the file has the whole. */
function forPeople(level: LogLevel, message: string, fields?: LogFields): string {
  const details = fields ? toJson({}, fields) : '';
  const text = `${level.padEnd(5)} ${message} ${details}`.replace(/\p{Cc}+/gu, ' ').trimEnd();
  return text.length > TERMINAL_LENGTH ? `${text.slice(0, TERMINAL_LENGTH)} ...` : text;
}

function readable(name: string, value: unknown): unknown {
  if (SECRET_FIELDS.has(name)) return '***';
  // An `Error` would become "{}" in JSON, as its message and stack aren't enumerable.
  return value instanceof Error ? (value.stack ?? value.message) : value;
}

function rotate(folder: string) {
  // The older file moves first, or the next line would overwrite it. It may not exist yet, so its
  // failure is ignored; a failure of the second move reaches `writeWaiting`.
  quietly(() => renameSync(join(folder, 'qor-tv.1.log'), join(folder, 'qor-tv.2.log')));
  renameSync(join(folder, 'qor-tv.log'), join(folder, 'qor-tv.1.log'));
}

function writeFallback(folder: string, line: string) {
  quietly(() => writeFileSync(join(folder, 'qor-tv.fallback.log'), `${line}\n`, { flag: 'a' }));
}

function keep(lines: string[], line: string, max: number) {
  lines.push(line);
  if (lines.length > max) lines.shift();
}

/** For what may fail without harm: the log has nobody to tell. */
function quietly(action: () => unknown) {
  try {
    action();
  } catch {}
}
