// The life of an action in the log: offered, waiting, sent, refused. Nothing here knows of sockets or clocks.
import type { ChatLine, StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoRaceControl } from '#common/domain/scene/autoRaceControl.ts';
import { calledNow } from '#common/race/calledNow.ts';
import { type ActionRequest, type AutoRaceControlLogEntry, isLineUp } from './actionLog.ts';
import type { AutoRaceControlAction } from './engine/raceControlState.ts';
import type { ActionKind } from './engine/ruleActionCommand.ts';

type Log = readonly AutoRaceControlLogEntry[];

export interface LogStep {
  readonly log: Log;
  /** These go to the simulator now, in this order. */
  readonly send: Log;
}

type Settings = Pick<AutoRaceControl, 'mode' | 'confirmEachFire' | 'actionDelaySec'>;

const MAX_ENTRIES = 200;
/** Whoever was away for longer could not have stopped it. */
const LATE_MS = 15_000;

export function addActions(
  log: Log,
  actions: readonly AutoRaceControlAction[],
  { mode, confirmEachFire, actionDelaySec }: Settings,
  at: Pick<AutoRaceControlLogEntry, 'wall' | 'sessionTime' | 'lap'>,
): LogStep {
  const entries = actions.map(({ actionDelaySec: own, ...action }): AutoRaceControlLogEntry => {
    const delaySec = own ?? actionDelaySec;
    const entry = { ...action, ...at };
    if (mode === 'suggest') return { ...entry, status: 'suggested' };
    if (confirmEachFire) return { ...entry, status: 'pending' };
    if (delaySec > 0) return { ...entry, status: 'armed', fireAt: at.wall + delaySec * 1000 };
    return { ...entry, status: 'fired', firedAt: at.wall };
  });
  const undone = new Set(actions.map(({ kind }) => opposites[kind]));
  const rest = dropOffers(log, ({ kind }) => undone.has(kind));
  return {
    log: [...entries.toReversed(), ...rest].slice(0, MAX_ENTRIES),
    send: entries.filter(({ status }) => status === 'fired'),
  };
}

export function fireDue(log: Log, now: number): LogStep {
  const isDue = ({ status, fireAt = 0 }: AutoRaceControlLogEntry) => status === 'armed' && fireAt <= now;
  if (!log.some(isDue)) return { log, send: [] };
  const next = log.map((entry) => {
    if (!isDue(entry)) return entry;
    return now - (entry.fireAt ?? 0) > LATE_MS ? waiting(entry) : fired(entry, now);
  });
  return {
    log: next,
    send: next.filter((entry, index) => entry !== log[index] && entry.status === 'fired').toReversed(),
  };
}

export function answerRequest(log: Log, request: ActionRequest, now: number): LogStep {
  const entry = log.find(({ key }) => key === request.key);
  const allowed = {
    confirm: ['suggested', 'pending', 'refused'],
    dismiss: ['suggested', 'pending'],
    veto: ['armed'],
  };
  if (!entry || !allowed[request.do].includes(entry.status)) return { log, send: [] };
  const next: AutoRaceControlLogEntry =
    request.do === 'confirm' ? fired(entry, now) : { ...entry, status: 'dropped', fireAt: undefined };
  return { log: log.with(log.indexOf(entry), next), send: next.status === 'fired' ? [next] : [] };
}

/** Once race control may not act by itself any more, nothing that waits goes out later. */
export function dropWaiting(log: Log): Log {
  const waits = ({ status }: AutoRaceControlLogEntry) => status === 'pending' || status === 'armed';
  if (!log.some(waits)) return log;
  return log.map((entry) => (waits(entry) ? { ...entry, status: 'dropped', fireAt: undefined } : entry));
}

type State = 'caution' | 'green' | 'over';

/**
 * Nobody has to throw a caution that is out, or one after the race, and what belongs to one is of no use once the race goes on
 * again.
 */
export function dropOutdated(log: Log, state: State): Log {
  return dropOffers(log, (entry) => {
    const { key, kind } = entry;
    if (state === 'caution') return kind === 'yellow';
    if (state === 'over' && (kind === 'yellow' || kind === 'pacelaps')) return true;
    // Pace laps may belong to a caution that is still offered.
    if (kind === 'pacelaps') return !log.some((one) => isOffered(one) && key === `${one.key}:pace`);
    // The pit lane has to be opened also then.
    return kind === 'pitclose' || kind === 'restart' || kind === 'waveby' || isLineUp(entry);
  });
}

const opposites: Partial<Record<ActionKind, ActionKind>> = { pitopen: 'pitclose', pitclose: 'pitopen' };

/** A refused one can be sent again. */
function isOffered({ status }: AutoRaceControlLogEntry): boolean {
  return status === 'suggested' || status === 'pending' || status === 'armed' || status === 'refused';
}

function dropOffers(log: Log, isOutdated: (entry: AutoRaceControlLogEntry) => boolean): Log {
  const isDropped = (entry: AutoRaceControlLogEntry) => isOffered(entry) && isOutdated(entry);
  if (!log.some(isDropped)) return log;
  return log.map((entry) => (isDropped(entry) ? { ...entry, status: 'dropped', fireAt: undefined } : entry));
}

/** On a page that is loaded anew nobody could have stopped what was armed: it asks again. */
export function restoreLog(log: Log): Log {
  return log.map((entry) => (entry.status === 'armed' ? waiting(entry) : entry));
}

/** Names the drivers as the league does that is live. */
export function renameDrivers(log: Log, cars: readonly StandingsCar[]): Log {
  const next = log.map((entry) => calledNow(entry, cars));
  return next.some((entry, index) => entry !== log[index]) ? next : log;
}

/** What has become of the lines in the simulator's chat. */
export function followChat(log: Log, lines: readonly ChatLine[]): Log {
  let isChanged = false;
  const next = log.map((entry): AutoRaceControlLogEntry => {
    const { status, chatFloor, line, refusal } = entry;
    if (status !== 'fired' || chatFloor === undefined) return entry;
    const typed = lines.find((one) => one.id > chatFloor && one.line === line);
    if (typed?.status === 'failed') {
      isChanged = true;
      return { ...entry, status: 'refused', refusal: 'failed', attempt: (entry.attempt ?? 0) + 1 };
    }
    const effect = typed?.status === 'unconfirmed' ? 'unconfirmed' : undefined;
    if (effect === refusal) return entry;
    isChanged = true;
    return { ...entry, refusal: effect };
  });
  return isChanged ? next : log;
}

const fired = (entry: AutoRaceControlLogEntry, now: number): AutoRaceControlLogEntry => ({
  ...entry,
  status: 'fired',
  fireAt: undefined,
  firedAt: now,
  refusal: undefined,
});

const waiting = (entry: AutoRaceControlLogEntry): AutoRaceControlLogEntry => ({
  ...entry,
  status: 'pending',
  fireAt: undefined,
});
