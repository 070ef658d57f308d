// Lines of the simulator's race-administration chat: building them, checking them, and what they should do.

import { isWholeWithin } from '../lib/isWholeWithin.ts';
import type { CarFlag } from './enums.ts';

interface ChatArguments {
  /** A car number such as "#12", or a name. */
  driver?: string;
  message?: string;
  /** The topic of a help line. */
  command?: string;
  pct?: number;
  minutes?: number;
  laps?: number;
  seconds?: number;
  mode?: string;
}

const maxLineLength = 120;
const maxDriverLength = 40;
/** How a line to all drivers begins. */
const toAll = '/all';
/** So long a message to all drivers can be. */
export const MAX_BROADCAST_LENGTH = maxLineLength - toAll.length - 1;
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it finds
const controls = /[\0-\x1f\x7f\ufffd]/g;
/** All controls but tabs and line ends, which count as blanks. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it finds
const invisible = /[\0-\x08\x0b\x0c\x0e-\x1f\x7f\ufffd]/g;

const driverOnly = (command: ChatArguments) => [driverToken(command.driver)];
const driverAndMessage = (command: ChatArguments) => [
  driverToken(command.driver),
  optionalText(command.message),
];
const messageOnly = (command: ChatArguments) => [optionalText(command.message)];
const topic = (command: ChatArguments) => [helpTopic(command.command)];
const nothing = () => [];

/** The first word of a line, and what follows it. */
interface LineDef {
  word: string;
  rest: (command: ChatArguments) => string[];
}

// biome-ignore format: one kind a line
const lines = {
  help: { word: '!help', rest: topic },
  helpAlias: { word: '!?', rest: topic },
  admin: { word: '!admin', rest: driverAndMessage },
  nadmin: { word: '!nadmin', rest: driverAndMessage },
  advance: { word: '!advance', rest: messageOnly },
  trackstateGet: { word: '!trackstate', rest: nothing },
  trackstateSet: { word: '!trackstate', rest: ({ pct }) => [whole(pct, 'track state %', -1, 100)] },
  gridset: { word: '!gridset', rest: ({ minutes }) => (minutes == null ? [] : [whole(minutes, 'grid minutes', 1, 10)]) },
  gridstart: { word: '!gridstart', rest: nothing },
  chatAll: { word: '!chat', rest: nothing },
  chatDriver: { word: '!chat', rest: driverOnly },
  nchatAll: { word: '!nchat', rest: nothing },
  nchatDriver: { word: '!nchat', rest: driverOnly },
  spchat: { word: '!spchat', rest: messageOnly },
  nspchat: { word: '!nspchat', rest: messageOnly },
  broadcast: { word: toAll, rest: ({ message }) => [requiredText(message, toAll)] },
  raceControlMsg: { word: '/rc', rest: ({ message }) => [requiredText(message, '/rc')] },
  yellow: { word: '!yellow', rest: messageOnly },
  waveby: { word: '!waveby', rest: driverAndMessage },
  eol: { word: '!eol', rest: driverAndMessage },
  restart: { word: '!restart', rest: ({ mode }) => [mode ?? ''] },
  pacelaps: { word: '!pacelaps', rest: ({ laps, mode }) => [paceSign(mode) + whole(laps, 'pace laps', 1, 99)] },
  pitclose: { word: '!pitclose', rest: nothing },
  pitopen: { word: '!pitopen', rest: nothing },
  blackStopGo: { word: '!black', rest: driverOnly },
  blackDriveThrough: { word: '!black', rest: ({ driver }) => [driverToken(driver), 'D'] },
  blackTimed: { word: '!black', rest: ({ driver, seconds }) => [driverToken(driver), whole(seconds, 'penalty seconds', 1, 3600)] },
  blackLaps: { word: '!black', rest: ({ driver, laps }) => [driverToken(driver), `L${whole(laps, 'penalty laps', 1, 99)}`] },
  showdqs: { word: '!showdqs', rest: ({ driver }) => (driver ? [driverToken(driver)] : []) },
  dq: { word: '!dq', rest: driverAndMessage },
  remove: { word: '!remove', rest: driverAndMessage },
  clear: { word: '!clear', rest: driverAndMessage },
  clearall: { word: '!clearall', rest: nothing },
} satisfies Record<string, LineDef>;

export type ChatKind = keyof typeof lines;

export interface ChatCommand extends ChatArguments {
  kind: ChatKind;
}

/** Throws, with a message for the operator, when the command can't be written as a line. */
export function simChatCommand(command: ChatCommand): string {
  const def: LineDef | undefined = Object.hasOwn(lines, command.kind) ? lines[command.kind] : undefined;
  if (!def) throw new Error(`unknown chat command "${command.kind}"`);
  const line = [def.word, ...def.rest(command)].filter(Boolean).join(' ');
  if (line.length > maxLineLength) throw new Error(`chat line too long (${line.length} > ${maxLineLength})`);
  return line;
}

/** What a line says to all drivers; null for any other line. */
export function broadcastMessage(line: string): string | null {
  return line.startsWith(`${toAll} `) ? line.slice(toAll.length + 1) : null;
}

/** Chat text without control characters, its blanks joined. */
export function cleanChatText(text: string): string {
  return text.replace(invisible, '').replace(/\s+/g, ' ').trim();
}

function driverToken(driver: unknown): string {
  const token = String(driver ?? '')
    .replace(controls, '')
    .trim()
    .replace(/\s+/g, '.');
  if (!token) throw new Error('driver token is empty');
  if (token.length > maxDriverLength) throw new Error('driver token too long');
  return token;
}

function whole(value: unknown, label: string, min: number, max: number): string {
  if (!isWholeWithin(value, min, max)) throw new Error(`${label} must be an integer ${min}..${max}`);
  return String(value);
}

function optionalText(text: unknown): string {
  return cleanChatText(String(text ?? ''));
}

function requiredText(text: unknown, word: string): string {
  const cleaned = optionalText(text);
  if (!cleaned) throw new Error(`${word} requires a message`);
  return cleaned;
}

function helpTopic(text: unknown): string {
  const cleaned = optionalText(text);
  if (cleaned.includes(' ')) throw new Error('help topic must be a single word');
  return cleaned;
}

function paceSign(mode: string | undefined): string {
  if (mode === 'add') return '+';
  return mode === 'sub' ? '-' : '';
}

/** Control characters, and blanks that only look like one. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it finds
const forbidden = /[\0-\x1f\x7f\xa0\u1680\u2000-\u200a\u2028\u2029\u202f\u205f\u3000]/;

const acceptedForms = new RegExp(
  `^(?:${[
    '!(?:help|\\?|chat|nchat|showdqs)(?: +\\S+)?',
    '!(?:admin|nadmin|waveby|eol|dq|remove|clear) +\\S+(?: +.+)?',
    '!(?:advance|spchat|nspchat|yellow)(?: +.+)?',
    '!trackstate(?: +-?\\d+)?',
    '!gridset(?: +\\d+)?',
    '!(?:gridstart|pitclose|pitopen|clearall)',
    '!restart +(?:single|double)',
    '!pacelaps +[+-]?\\d+',
    '!black +\\S+(?: +(?:D|L?\\d+))?',
    '/(?:all|rc) +.+',
  ].join('|')})$`,
);

/** Only accepted lines may be typed into the simulator. */
export function isAcceptedChatCommand(line: unknown): line is string {
  return (
    typeof line === 'string' &&
    line.length >= 2 &&
    line.length <= maxLineLength &&
    !forbidden.test(line) &&
    acceptedForms.test(line)
  );
}

export type ChatEffect =
  | { type: 'flag'; flag: 'caution' }
  /** `flags`: the car should show one of them, or with `gone` none of them. */
  | { type: 'car'; carNumber: string; flags: readonly CarFlag[]; gone?: true };

/** What the simulator should show once it obeyed the line; null when nothing can be seen. */
export function expectedEffect(line: string): ChatEffect | null {
  const [word, driver = ''] = line.trim().split(/\s+/);
  if (word === '!yellow' || word === '!y') return { type: 'flag', flag: 'caution' };
  const carNumber = /^#(\w+)$/.exec(driver)?.[1];
  if (!carNumber) return null;
  if (word === '!black' || word === '!bl') return { type: 'car', carNumber, flags: ['black', 'dsq'] };
  if (word === '!dq') return { type: 'car', carNumber, flags: ['dsq'] };
  if (word === '!clear' || word === '!cl') {
    return { type: 'car', carNumber, flags: ['black', 'warning', 'dsq'], gone: true };
  }
  return null;
}
