// What the flags and the leader say along a race: start, safety car, final lap, chequered flag.
import { isCautionFlag, type RacePhase, type SimFlag } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { CUE_SPACING_SEC, FINAL_LAP_SPACING_SEC, FRESH_SEC } from './constants.ts';
import type { CueNews } from './cueNews.ts';

export interface FlagWatch {
  /** Of the snapshot before; null before the first. */
  prevFlag: SimFlag | null;
  prevPhase: RacePhase | null;
  prevOneToGreen: boolean;
  /** Its session time. */
  prevAt?: number;
  /** Session time at which each kind of cue was last given. */
  lastCueAt: Map<CueNews['kind'], number>;
  /** Said once in a caution. */
  safetyCarInFired: boolean;
  /** The last one announced: session time, and the leader's lap. */
  finalLap: { at: number; lap: number | null } | null;
  /** Race distances whose final lap was announced. */
  finalLapTotals: (number | null)[];
  chequered: boolean;
  /** Session time of the start. */
  greenAt: number | null;
  winner: { carIdx: number; t: number } | null;
  /** Session time at which each car on the winner's lap came home: a penalty can make another one the winner. */
  homeAt: Map<number, number>;
}

export function newFlagWatch(): FlagWatch {
  return {
    prevFlag: null,
    prevPhase: null,
    prevOneToGreen: false,
    lastCueAt: new Map(),
    safetyCarInFired: false,
    finalLap: null,
    finalLapTotals: [],
    chequered: false,
    greenAt: null,
    winner: null,
    homeAt: new Map(),
  };
}

/** Changes the watch; gives the cues of this snapshot. `flag`: with the operator's test flag. */
export function stepFlagCues(watch: FlagWatch, state: SimState, flag: SimFlag): CueNews[] {
  const isLive = state.replay.state === 'live';
  // It is called for viewers, but the race goes on: its last lap and its winner are still to come.
  const isTriedOut = flag !== state.flag && flag !== watch.prevFlag;
  const before = isTriedOut ? endOf(watch) : null;
  const cues = state.sessionKind === 'race' ? raceCues(watch, state, flag) : [];
  Object.assign(watch, before);
  // Behind a replay nobody sees the leader: his last lap and his finish are told once he is back.
  if (isLive || (flag !== 'white' && flag !== 'checkered')) watch.prevFlag = flag;
  watch.prevPhase = state.racePhase;
  watch.prevOneToGreen = state.oneToGreen;
  watch.prevAt = state.sessionTime;
  return cues;
}

function endOf({ finalLap, finalLapTotals, chequered, winner, homeAt }: FlagWatch): Partial<FlagWatch> {
  return { finalLap, finalLapTotals: [...finalLapTotals], chequered, winner, homeAt: new Map(homeAt) };
}

function raceCues(watch: FlagWatch, state: SimState, flag: SimFlag): CueNews[] {
  const { racePhase, sessionTime, oneToGreen, cars, replay } = state;
  const { prevFlag } = watch;
  const isRacing = racePhase === 'racing';
  const newFlag = prevFlag !== null && prevFlag !== flag ? flag : null;
  const leader = leaderOf(cars);
  const cues: CueNews[] = [];
  const say = (cue: CueNews) => {
    watch.lastCueAt.set(cue.kind, sessionTime);
    cues.push(cue);
  };
  const isSpaced = (kind: CueNews['kind']) =>
    sessionTime - (watch.lastCueAt.get(kind) ?? Number.NEGATIVE_INFINITY) >= CUE_SPACING_SEC;

  if (watch.prevPhase === 'pre' && isRacing && watch.greenAt === null) {
    watch.greenAt = sessionTime;
    say({ kind: 'green', restart: false });
  } else if (newFlag === 'green' && prevFlag !== null && isCautionFlag(prevFlag) && isRacing) {
    const isLate = sessionTime - (watch.prevAt ?? sessionTime) > FRESH_SEC;
    if (isSpaced('green') && isSpaced('safetyCar') && isSpaced('red'))
      say({ kind: 'green', restart: true, ...(isLate && { late: true }) });
  }

  if (newFlag === 'caution' && isRacing && isSpaced('safetyCar')) {
    watch.safetyCarInFired = false;
    say({ kind: 'safetyCar' });
  }
  if (newFlag === 'red' && racePhase !== 'pre' && isSpaced('red')) say({ kind: 'red' });
  if (flag === 'green') watch.safetyCarInFired = false;
  const isComingIn = oneToGreen && !watch.prevOneToGreen && prevFlag !== null;
  if (isComingIn && flag === 'caution' && isRacing && !watch.safetyCarInFired) {
    watch.safetyCarInFired = true;
    say({ kind: 'safetyCarIn' });
  }

  if (replay.state !== 'live') return cues;
  if (isRacing && !watch.chequered && isFinalLap(watch, state, flag, newFlag, leader)) {
    const lapsTotal = state.isTimedSession ? null : state.sessionLapsTotal;
    watch.finalLap = { at: sessionTime, lap: leader?.lap ?? null };
    watch.finalLapTotals.push(lapsTotal);
    say({ kind: 'finalLap', lapsTotal });
  }

  const finisher = cars.find(isWinner);
  const sayChequered = () => {
    watch.chequered = true;
    const lap = state.raceDistanceCompleted ?? leader?.lapsCompleted ?? leader?.lap ?? 0;
    say({ kind: 'chequered', lap: lap > 0 ? lap : null });
  };
  if (newFlag === 'checkered' && !watch.chequered) {
    sayChequered();
    const winner = finisher ?? leader;
    if (watch.greenAt !== null && winner) watch.winner ??= { carIdx: winner.carIdx, t: sessionTime };
  }
  if (watch.greenAt !== null && finisher && finisher.carIdx !== watch.winner?.carIdx) {
    if (!watch.winner && !watch.chequered) sayChequered();
    const t = watch.homeAt.get(finisher.carIdx) ?? watch.winner?.t ?? sessionTime;
    watch.winner = { carIdx: finisher.carIdx, t };
  }
  if (watch.winner) noteHome(watch.homeAt, watch.winner, cars);
  return cues;
}

function noteHome(
  homeAt: FlagWatch['homeAt'],
  winner: NonNullable<FlagWatch['winner']>,
  cars: readonly SimCar[],
): void {
  homeAt.set(winner.carIdx, winner.t);
  for (const { carIdx, finish } of cars) {
    const isOnLap = finish?.status === 'finished' && finish.lapsDown === 0 && finish.gapToWinnerSec !== null;
    if (isOnLap && !homeAt.has(carIdx)) homeAt.set(carIdx, winner.t + (finish.gapToWinnerSec ?? 0));
  }
}

/** Announced by the white flag or by the leader's lap count, whichever comes first. */
function isFinalLap(
  watch: FlagWatch,
  { sessionTime, isTimedSession, sessionLapsTotal: total }: SimState,
  flag: SimFlag,
  newFlag: SimFlag | null,
  leader: SimCar | undefined,
): boolean {
  const { finalLap: last } = watch;
  if (last && sessionTime - last.at < FINAL_LAP_SPACING_SEC) return false;
  // On a long lap the white flag may come back after a local yellow.
  if (newFlag === 'white') return !last || last.lap !== leader?.lap;
  if (isTimedSession || !total || flag === 'checkered' || !leader) return false;
  return leader.lap >= total && !watch.finalLapTotals.includes(total);
}

export function leaderOf(cars: readonly SimCar[]): SimCar | undefined {
  return cars.find((car) => car.position === 1);
}

function isWinner({ position, finish }: SimCar): boolean {
  return position === 1 && finish?.status === 'finished';
}
