// Finds runs of pit stops: when one opens and closes, who stopped in it and who stayed out.
import type { PitCycleState } from '#common/domain/enums.ts';
import type { PitCycleView, PitLogEntry } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import type { PitCycleSettings } from '#common/domain/scene/strategy.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { isPitEligible, pitCandidates } from './pitEligibility.ts';
import { type PitLog, stepPitLog } from './pitLog.ts';
import { type PitMoves, type PitStatus, watchPitRoad } from './pitRoad.ts';

/**
 * One visit that may help to open a cycle. `lap` is the leader's lap when the visit began to
 * count, not the car's own, and `eligible` keeps the answer of that moment, before the stop costs
 * the car places.
 */
interface RecentEntry {
  carIdx: number;
  lap: number;
  eligible: boolean;
}

/**
 * A stop kept for the window of laps. `mark` is the very object in `pitLog`, because `openCycle`
 * finds the entries to stamp by identity.
 */
interface RecentStop {
  carIdx: number;
  lap: number;
  green: boolean;
  mark: PitLogEntry | null;
}

export interface PitCycle extends PitLog {
  sessionKey: string;
  /** One more at each opening and each closing. */
  seq: number;
  state: PitCycleState;
  openedAtLap: number | null;
  closedAtLap: number | null;
  /**
   * Fixed at the opening; closing drops those that neither stopped nor are on track.
   */
  eligible: readonly number[];
  stopped: readonly number[];
  recentEntries: readonly RecentEntry[];
  recentStops: readonly RecentStop[];
  lastEntryLap: number | null;
  prev: ReadonlyMap<number, PitStatus>;
  prevLeaderLap: number;
  prevUnderCaution: boolean;
  thresholdPct: number;
  /** The operator called for the list of cars that stayed out. */
  manual: boolean;
  /** The operator called it off. */
  cancelled: boolean;
  openedUnderCaution: boolean;
  /**
   * Leader lap from which laps under green are counted after a closing; null until the field runs
   * under green.
   */
  greenAtLap: number | null;
}

export interface PitCycleInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'cars'> {
  leaderLap: number | null;
  discontinuity: boolean;
  underCaution: boolean;
  raceOver: boolean;
  cfg: PitCycleSettings;
}

/** The same object while nothing changed. */
export function stepPitCycle(previous: PitCycle | undefined, input: PitCycleInput): PitCycle {
  const { leaderLap, underCaution, cars, cfg } = input;
  const sessionKey = historySessionKey(input);
  // Another session key drops the whole state, the pit log included.
  const state = previous?.sessionKey === sessionKey ? previous : freshPitCycle(sessionKey, leaderLap ?? 0);
  // Without a leader lap nothing can be dated, so `prev` stays as it was and the moves are found
  // on the next call that has one.
  if (leaderLap === null) return state;
  if (input.sessionKind !== 'race')
    return state.prevLeaderLap === leaderLap ? state : { ...state, prevLeaderLap: leaderLap };
  const moves = watchPitRoad(state.prev, cars);
  // Both checks are needed: no car may have moved, and nothing may be left that ages with the laps
  // or waits for green.
  if (moves.prev === state.prev && isQuiet(state, leaderLap, underCaution)) return state;
  const seen = { prev: moves.prev, prevLeaderLap: leaderLap, prevUnderCaution: underCaution };
  // A jump makes the moves of this frame and the laps in the recent lists meaningless. The new
  // statuses are kept, so the next call compares with the present; an open cycle stays open.
  if (leaderLap < state.prevLeaderLap || input.discontinuity)
    return { ...state, ...seen, recentEntries: [], recentStops: [] };

  const isOpen = state.state === 'open';
  const cycleSeqOf = (carIdx: number) => (isOpen && state.eligible.includes(carIdx) ? state.seq : null);
  // `logged` is split off so that it never becomes a key of the state. The log must step first,
  // because `stops` below looks up its new entries as marks.
  const { logged, ...log } = stepPitLog(state, cars, moves, underCaution, cycleSeqOf);
  const entries = moves.entered.map((car) => ({
    carIdx: car.carIdx,
    lap: leaderLap,
    eligible: isPitEligible(car, cars, cfg),
  }));
  // The flag of a logged stop is the one at pit entry; a stop without a logged visit takes the
  // present flag.
  const stops = moves.stopped.map(({ carIdx }) => {
    const mark = logged.find((entry) => entry.carIdx === carIdx) ?? null;
    return { carIdx, lap: leaderLap, green: mark?.green ?? !underCaution, mark };
  });
  // True for the one frame in which green returns. `fromLap` is then Infinity, which empties both
  // recent lists, this frame's additions included. Otherwise, with windowLaps 3 at leader lap 20,
  // it is 20 - 3 + 1 = 18, so laps 18, 19 and 20 count.
  const hasCautionEnded = state.prevUnderCaution && !underCaution;
  // Whoever came in under caution has no part in a run of stops under green.
  const fromLap = hasCautionEnded ? Infinity : leaderLap - Math.max(1, cfg.windowLaps) + 1;
  const next = {
    ...state,
    ...seen,
    ...log,
    recentEntries: withRecent(state.recentEntries, entries, fromLap),
    recentStops: withRecent(state.recentStops, stops, fromLap),
  };
  // Just one of the two runs per call, so a cycle that closes in this frame can't be followed by
  // an opening before the next.
  const stepped = isOpen
    ? stepOpenCycle(next, moves, input, leaderLap, hasCautionEnded)
    : openCycle(next, input, leaderLap);
  return isSameState(state, stepped) ? state : stepped;
}

/** While nobody comes in or stops, there is nothing to open, to close or to grow old. */
function isQuiet(state: PitCycle, leaderLap: number, underCaution: boolean): boolean {
  // An open cycle is never quiet, since it can close through laps alone.
  return (
    state.state !== 'open' &&
    state.recentEntries.length === 0 &&
    state.recentStops.length === 0 &&
    state.pendingEntries.size === 0 &&
    state.prevLeaderLap === leaderLap &&
    state.prevUnderCaution === underCaution &&
    !isGreenAgain(state, underCaution)
  );
}

/** The field that stopped under caution is racing again. */
function isGreenAgain({ state, greenAtLap }: PitCycle, underCaution: boolean): boolean {
  return state === 'closed' && greenAtLap === null && !underCaution;
}

function freshPitCycle(sessionKey: string, leaderLap: number): PitCycle {
  return {
    sessionKey,
    seq: 0,
    state: 'idle',
    openedAtLap: null,
    closedAtLap: null,
    eligible: [],
    stopped: [],
    recentEntries: [],
    recentStops: [],
    lastEntryLap: null,
    prev: new Map(),
    prevLeaderLap: leaderLap,
    prevUnderCaution: false,
    thresholdPct: 0,
    manual: false,
    cancelled: false,
    openedUnderCaution: false,
    greenAtLap: null,
    pendingEntries: new Map(),
    pitLog: [],
  };
}

/** The same list when nothing came and nothing became too old. */
function withRecent<T extends { lap: number }>(
  list: readonly T[],
  added: readonly T[],
  fromLap: number,
): readonly T[] {
  // Items are appended in lap order and a falling leader lap empties the lists, so the first item
  // is the oldest. An empty list compares `fromLap` with itself and is not old.
  const isOld = (list[0]?.lap ?? fromLap) < fromLap;
  return isOld || added.length > 0 ? [...list, ...added].filter((item) => item.lap >= fromLap) : list;
}

/**
 * Adds new stops, then closes the cycle when no eligible car has come in for long enough, when all
 * have stopped or when a caution ends.
 */
function stepOpenCycle(
  state: PitCycle,
  moves: PitMoves,
  { cfg, raceOver, underCaution }: PitCycleInput,
  leaderLap: number,
  hasCautionEnded: boolean,
): PitCycle {
  // The end of the race drops the cycle without a closing: `seq` stays and `pitCycleView` gives
  // null.
  if (raceOver) return { ...state, state: 'idle', recentEntries: [], recentStops: [] };
  const isEligible = ({ carIdx }: SimCar) => state.eligible.includes(carIdx);
  const newlyStopped = moves.stopped.filter((car) => isEligible(car) && !state.stopped.includes(car.carIdx));
  const stopped =
    newlyStopped.length > 0 ? [...state.stopped, ...newlyStopped.map(({ carIdx }) => carIdx)] : state.stopped;
  const lastEntryLap = moves.entered.some(isEligible) ? leaderLap : state.lastEntryLap;
  // With closeAfterLaps 3 and the last entry on lap 20, lap 22 keeps the cycle open and lap 23
  // closes it.
  const isQuiet = leaderLap - (lastEntryLap ?? leaderLap) >= Math.max(1, cfg.closeAfterLaps);
  const haveAllStopped = state.eligible.every((carIdx) => stopped.includes(carIdx));
  const open = { ...state, stopped, lastEntryLap };
  if (!isQuiet && !haveAllStopped && !hasCautionEnded) return open;

  // The recent lists are emptied so that the same visits can't open the next cycle.
  const done = { ...open, closedAtLap: leaderLap, recentEntries: [], recentStops: [] };
  if (state.cancelled) return { ...done, state: 'idle' };
  // `prev` already holds this frame's statuses. A car still on pit road without a stop leaves
  // `eligible`, or it would be listed as having stayed out.
  return {
    ...done,
    state: 'closed',
    seq: state.seq + 1,
    eligible: state.eligible.filter((carIdx) => stopped.includes(carIdx) || isOnTrack(state, carIdx)),
    greenAtLap: underCaution ? null : leaderLap,
  };
}

/** Neither on pit road nor gone. */
function isOnTrack({ prev }: PitCycle, carIdx: number): boolean {
  const now = prev.get(carIdx);
  return now?.inWorld === true && !now.onPitRoad;
}

/** Opens a cycle when enough cars have come in lately. */
function openCycle(
  state: PitCycle,
  { cars, cfg, raceOver, underCaution }: PitCycleInput,
  leaderLap: number,
): PitCycle {
  // The first green frame after a closing under caution is noted here, even when no new cycle
  // opens.
  const waiting = isGreenAgain(state, underCaution) ? { ...state, greenAtLap: leaderLap } : state;
  const { recentEntries, recentStops } = state;
  if (raceOver || recentEntries.length === 0 || leaderLap < Math.max(1, cfg.actions.armAfterLap))
    return waiting;
  // Two sets, since they answer different questions: `cameIn` counts towards the threshold, while
  // `eligibleIn` protects a car's place among the candidates.
  const cameIn = new Set(recentEntries.map((entry) => entry.carIdx));
  const eligibleIn = new Set(recentEntries.filter((entry) => entry.eligible).map((entry) => entry.carIdx));
  const eligible = pitCandidates(cars, eligibleIn, cfg);
  // Rounded up and at least one: 30 percent of 14 cars is 4.2, so 5 must have come in. A threshold
  // of zero or less still needs one.
  const needed = Math.max(1, Math.ceil((Math.max(0, cfg.thresholdPct) * eligible.length) / 100));
  if (eligible.filter((carIdx) => cameIn.has(carIdx)).length < needed) return waiting;

  const seq = state.seq + 1;
  // Keeps stops made under the same kind of flag as now: green ones for an opening under green,
  // the others for one under caution.
  const stops = recentStops.filter((stop) => stop.green !== underCaution && eligible.includes(stop.carIdx));
  // These stops were logged before the cycle had a number. Their entries are replaced by copies
  // that carry the new `seq`; a null mark matches no entry.
  const marks = new Set(stops.map((stop) => stop.mark));
  return {
    ...state,
    seq,
    state: 'open',
    openedAtLap: leaderLap,
    closedAtLap: null,
    eligible,
    stopped: [...new Set(stops.map((stop) => stop.carIdx))],
    pitLog: state.pitLog.map((entry) => (marks.has(entry) ? { ...entry, cycleSeq: seq } : entry)),
    lastEntryLap: leaderLap,
    thresholdPct: cfg.thresholdPct,
    manual: false,
    cancelled: false,
    openedUnderCaution: underCaution,
    greenAtLap: null,
  };
}

function isSameState(a: PitCycle, b: PitCycle): boolean {
  // Compares by identity, so it works only while each step hands back the same lists and maps when
  // their content is unchanged.
  return (Object.keys(a) as (keyof PitCycle)[]).every((key) => a[key] === b[key]);
}

/** Null while no cycle was seen. */
export function pitCycleView(state: PitCycle | undefined): PitCycleView | null {
  if (!state || state.state === 'idle') return null;
  const { eligible, stopped, greenAtLap, prevLeaderLap, cancelled } = state;
  const isClosed = state.state === 'closed';
  // Closed under green on lap 30 with the leader now on lap 33 gives 3 green laps. They are null
  // under a lasting caution, or when the leader lap has fallen below the start of the count.
  const isGreen = isClosed && greenAtLap !== null;
  return {
    seq: state.seq,
    state: state.state,
    openedAtLap: state.openedAtLap,
    closedAtLap: state.closedAtLap,
    eligible: [...eligible],
    stopped: [...stopped],
    // Called for before the end, the list leaves out who is coming in.
    stayedOut: eligible.filter(
      (carIdx) => !stopped.includes(carIdx) && (isClosed || isOnTrack(state, carIdx)),
    ),
    thresholdPct: state.thresholdPct,
    manual: state.manual,
    openedUnderCaution: state.openedUnderCaution,
    greenLaps: isGreen && prevLeaderLap >= greenAtLap ? prevLeaderLap - greenAtLap : null,
    cancelled,
  };
}

/** Calls for the list of cars that stayed out, or calls it off; without a cycle there is none. */
export function strategyCommand(state: PitCycle, command: 'fireStayedOut' | 'cancelStayedOut'): PitCycle {
  if (state.state === 'idle') return state;
  const manual = command === 'fireStayedOut';
  // The two flags exclude each other, so the last command wins. A cycle called off while open goes
  // to idle at its end instead of closed; the next opening clears both.
  return { ...state, manual, cancelled: !manual };
}
