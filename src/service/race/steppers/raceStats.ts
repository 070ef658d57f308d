// Laps led, lead changes and laps under caution of a race.
import { isUnderCaution, type SimFlag } from '#common/domain/enums.ts';
import type { LapRun, LeaderEntry, ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { CREDIT_WAIT_SEC, MAX_LAP_RUNS, MAX_LEADERS, RESULTS_LAG_SEC } from './constants.ts';
import { isChallenged, type LapFirst, type LapLeader, stepLapFirst } from './lapFirst.ts';

/**
 * Steps return a new object where something changes and leave the previous one as it was.
 */
export interface RaceStatsState {
  sessionKey: string;
  /**
   * The lap up to which laps were counted; null until the leader's lap is known.
   */
  prevLeaderLap: number | null;
  lapFirst: LapFirst | null;
  /**
   * Null until a first lap is credited, so that the first leader does not count as a lead change.
   */
  lastLapLeaderCarIdx: number | null;
  leadChanges: number;
  leaders: LeaderEntry[];
  lapsUnderCaution: number;
  lapRuns: LapRun[];
  /**
   * The first lap that the figures cover: a race first seen on lap 40 counts from 41. It is 0
   * outside races and while the leader's lap is unknown.
   */
  countedFromLap: number;
  /** Laps of which it is not clear yet who led them. */
  pendingLed: { toLap: number; laps: number; since: number } | null;
}

export interface RaceStatsInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'cars'> {
  leaderLap: number | null;
  discontinuity: boolean;
  leaderCar: LapLeader | null;
  sessionTime: number;
  /** The caution latch's. */
  underCaution: boolean;
  unseenLaps?: UnseenLaps | undefined;
}

/** What is known of the laps that were completed while a replay hid the race. */
export interface UnseenLaps {
  /**
   * By the number of the completed lap.
   */
  byLap: ReadonlyMap<number, { first: LapLeader; underCaution: boolean }>;
  /** Session time at which a caution was last on. */
  cautionAt: number;
}

type LedFigures = Pick<RaceStatsState, 'lastLapLeaderCarIdx' | 'leadChanges' | 'leaders'>;

/**
 * The caller passes the returned state back in with the next input. Laps are counted from the rise
 * of leaderLap since the last call, so one step may credit several.
 */
export function stepRaceStats(previous: RaceStatsState | undefined, input: RaceStatsInput): RaceStatsState {
  const { leaderLap, leaderCar, cars } = input;
  const sessionKey = historySessionKey(input);
  const isRace = input.sessionKind === 'race';
  const leaderCarIdx = leaderCar?.carIdx ?? null;
  const kept = previous?.sessionKey === sessionKey ? previous : freshStats(sessionKey, leaderLap, isRace);
  // Stepped even while leaderLap stands still, because a car can cross the line before the new lap
  // is counted.
  const lapFirst =
    isRace && cars.length > 0 ? stepLapFirst(kept.lapFirst, cars, leaderCarIdx) : kept.lapFirst;
  const state = lapFirst === kept.lapFirst ? kept : { ...kept, lapFirst };
  const { prevLeaderLap } = state;
  // prevLeaderLap stays, so laps run while the leader's lap is unknown are counted once it is
  // known again.
  if (leaderLap === null) return state;
  if (!isRace) return prevLeaderLap === leaderLap ? state : { ...state, prevLeaderLap: leaderLap };
  // The first known lap is only the starting point. What lapFirst has gathered by then is kept.
  if (prevLeaderLap === null) return { ...freshStats(sessionKey, leaderLap, isRace), lapFirst };
  const anew = () => stepLapFirst(null, cars, leaderCarIdx);
  // After a jump nobody can say who led the laps between, so the figures start again from here.
  if (input.discontinuity) return { ...freshStats(sessionKey, leaderLap, isRace), lapFirst: anew() };
  if (leaderLap === prevLeaderLap) return settlePending(state, input);

  // Laps still waiting go to the present leader before newer ones are credited; otherwise the lead
  // changes would be counted out of order. With nothing pending, 0 laps leave the figures alone.
  const settled = {
    ...state,
    ...creditLaps(state, leaderCar, state.pendingLed?.laps ?? 0),
    pendingLed: null,
  };
  // A falling lap count keeps the figures and only moves the starting point down.
  if (leaderLap < prevLeaderLap) return { ...settled, lapFirst: anew(), prevLeaderLap: leaderLap };
  const laps = leaderLap - prevLeaderLap;
  // Each lap is looked up by itself, and one without a note takes the present caution state. From
  // lap 10 to 13 these are laps 11, 12 and 13.
  const wereUnderCaution = lapsUpTo(leaderLap, laps).map(
    (lap) => input.unseenLaps?.byLap.get(lap)?.underCaution ?? input.underCaution,
  );
  // leadOfLaps is spread after `settled`, so a new pendingLed replaces the null there.
  return {
    ...settled,
    ...leadOfLaps(settled, input, leaderLap, laps),
    lapsUnderCaution: state.lapsUnderCaution + wereUnderCaution.filter(Boolean).length,
    lapRuns: wereUnderCaution.reduce(
      (runs, underCaution) => withRun(runs, underCaution ? 'caution' : 'green'),
      state.lapRuns,
    ),
    prevLeaderLap: leaderLap,
  };
}

function freshStats(sessionKey: string, leaderLap: number | null, isRace: boolean): RaceStatsState {
  return {
    sessionKey,
    prevLeaderLap: leaderLap,
    lapFirst: null,
    lastLapLeaderCarIdx: null,
    leadChanges: 0,
    leaders: [],
    lapsUnderCaution: 0,
    lapRuns: [],
    countedFromLap: isRace && leaderLap !== null ? leaderLap + 1 : 0,
    pendingLed: null,
  };
}

/** Credits laps just run, or lets them wait while it is open who was first. */
function leadOfLaps(
  state: RaceStatsState,
  { leaderCar, cars, sessionTime, unseenLaps }: RaceStatsInput,
  toLap: number,
  laps: number,
): LedFigures | Pick<RaceStatsState, 'pendingLed'> {
  const { lapFirst } = state;
  // Noted laps are credited one by one, oldest first, so that a change of leader between them
  // counts; a lap missing from the notes goes to the present leader.
  if (unseenLaps?.byLap.has(toLap)) {
    return lapsUpTo(toLap, laps).reduce<LedFigures>(
      (figures, lap) => creditLaps(figures, unseenLaps.byLap.get(lap)?.first ?? leaderCar, 1),
      state,
    );
  }
  const wait = { pendingLed: { toLap, laps, since: sessionTime } };
  // lapFirst is too far behind to tell, as when leaderLap jumps from 0 to 10: the present leader
  // gets the laps.
  if (!lapFirst || lapFirst.lap < toLap - 1) return creditLaps(state, leaderCar, laps);
  // One lap behind: the cars may show the crossing in a later step.
  if (lapFirst.lap === toLap - 1) return wait;
  if (lapFirst.lap === toLap && (lapFirst.tie || isChallenged(lapFirst, cars))) return wait;
  return creditLaps(state, lapFirst.car ?? leaderCar, laps);
}

/** While a replay plays the cars stand as they stood before it, but the results go on. */
export function noteUnseenLap(before: UnseenLaps | undefined, state: SimState): UnseenLaps {
  // Minus infinity makes the time since the last caution infinite, so no lap counts as a caution
  // lap before one was seen.
  const { byLap, cautionAt } = before ?? { byLap: new Map(), cautionAt: Number.NEGATIVE_INFINITY };
  const { sessionTime, paceMode, flag, racePhase } = state;
  const seen = { byLap, cautionAt: isUnderCaution(paceMode, flag, racePhase) ? sessionTime : cautionAt };
  const row = leaderByResults(state);
  // The first note of a lap stands, even if the results later put another car in front.
  if (state.sessionKind !== 'race' || !row || byLap.has(row.lapsComplete)) return seen;
  const { carIdx, custId, carNumber, driverName: name } = row;
  // The green comes as the leader crosses the line, and the results tell of the lap a little later.
  const underCaution = sessionTime - seen.cautionAt <= RESULTS_LAG_SEC;
  const lap = { first: { carIdx, custId, carNumber, name }, underCaution };
  // The map is copied, so the notes passed in stay as they were.
  return { ...seen, byLap: new Map(byLap).set(row.lapsComplete, lap) };
}

export function leaderByResults({ sessionResults }: Pick<SimState, 'sessionResults'>): ResultRow | undefined {
  return sessionResults?.find((block) => block.current)?.rows.find(({ position }) => position === 1);
}

/** The last `count` laps, the newest at the end. */
function lapsUpTo(lap: number, count: number): number[] {
  // For lap 13 and a count of 2 this gives 12 and 13.
  return Array.from({ length: count }, (_, index) => lap - count + 1 + index);
}

function settlePending(
  state: RaceStatsState,
  { leaderCar, cars, sessionTime }: RaceStatsInput,
): RaceStatsState {
  const { pendingLed, lapFirst } = state;
  if (!pendingLed) return state;
  const isTimedOut = sessionTime - pendingLed.since >= CREDIT_WAIT_SEC;
  const settle = (to: LapLeader | null) => ({
    ...state,
    ...creditLaps(state, to, pendingLed.laps),
    pendingLed: null,
  });
  // No crossing of that lap has been seen yet. Once the wait is over the present leader gets it.
  if (!lapFirst || lapFirst.lap < pendingLed.toLap) return isTimedOut ? settle(leaderCar) : state;
  // Once lapFirst has moved on to a later lap the question is closed, and the laps are settled
  // without more waiting.
  const isOpen =
    lapFirst.lap === pendingLed.toLap && (lapFirst.tie !== undefined || isChallenged(lapFirst, cars));
  if (isOpen && !isTimedOut) return state;
  // The official order decides between tied cars only; a leader from outside the tie does not take
  // the lap this way.
  const tiedLeader = lapFirst.tie?.find((car) => car.carIdx === leaderCar?.carIdx);
  return settle(tiedLeader ?? lapFirst.car ?? leaderCar);
}

/** The figures with these laps led by `leader`. */
export function creditLaps(figures: LedFigures, leader: LapLeader | null, laps: number): LedFigures {
  const { lastLapLeaderCarIdx, leadChanges, leaders } = figures;
  // Without a leader the laps go to nobody, and the last leader stays for the next comparison.
  if (!leader || laps <= 0) return { lastLapLeaderCarIdx, leadChanges, leaders };
  const { carIdx, custId, carNumber, name } = leader;
  const isChange = lastLapLeaderCarIdx !== null && lastLapLeaderCarIdx !== carIdx;
  // A positive custId finds the driver even when his car index or number has changed; otherwise
  // number and name must both match.
  const isLeader = (entry: LeaderEntry) =>
    custId > 0 ? entry.custId === custId : entry.carNumber === carNumber && entry.name === name;
  const isListed = leaders.some(isLeader);
  const credited = leaders.map((entry) =>
    isLeader(entry) ? { ...entry, carIdx, carNumber, name, lapsLed: entry.lapsLed + laps } : entry,
  );
  // A full list takes no new leader, but lead changes are still counted.
  if (!isListed && leaders.length < MAX_LEADERS)
    credited.push({ carIdx, custId, carNumber, name, lapsLed: laps });
  return {
    lastLapLeaderCarIdx: carIdx,
    leadChanges: leadChanges + (isChange ? 1 : 0),
    leaders: credited.sort((a, b) => b.lapsLed - a.lapsLed),
  };
}

function withRun(runs: LapRun[], kind: LapRun['kind']): LapRun[] {
  const last = runs.at(-1);
  // Extends the last run in a copy: green 10 and caution 1 become green 10 and caution 2 with
  // another caution lap.
  if (last?.kind === kind) return runs.with(-1, { kind, laps: last.laps + 1 });
  return runs.length < MAX_LAP_RUNS ? [...runs, { kind, laps: 1 }] : runs;
}

export interface CautionLatch {
  sessionKey: string;
  underCaution: boolean;
}

export interface CautionLatchInput {
  sessionKey: string;
  flag: SimFlag;
  underCaution: boolean;
}

/** Whether laps run now count as caution laps: the chequered flag hides the caution under which a race ends. */
export function stepCautionLatch(
  previous: CautionLatch | undefined,
  { sessionKey, flag, underCaution: isShown }: CautionLatchInput,
): { latch: CautionLatch; underCaution: boolean } {
  // A caution of another session does not carry over.
  const wasUnderCaution = previous?.sessionKey === sessionKey && previous.underCaution;
  // The result is stored in the latch, so it holds through repeated chequered steps; one step
  // under another flag without a caution ends it.
  const underCaution = isShown || (flag === 'checkered' && wasUnderCaution);
  return { latch: { sessionKey, underCaution }, underCaution };
}
