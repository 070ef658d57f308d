// What a completed lap achieved, by the best lap that the simulator posts for its driver.
import type { LapResult } from '#common/domain/live/raceRecords.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import type { CarSample } from './carSample.ts';
import { SAME_TIME_SEC, TIMING_ERROR_SEC } from './constants.ts';
import type { Splits } from './lapTracker.ts';
import { placeAmong, type RankedCar, rank } from './ranking.ts';
import type { PendingLap, TimingModel } from './timingModel.ts';

type Verdict = Omit<LapResult, 'seq'>;

/** The best lap that the simulator has posted for this lap. */
export function confirmedTime(
  { simSeen }: TimingModel,
  { key, lapTime, prevBest, at }: PendingLap,
): number | null {
  const seen = simSeen.get(key);
  if (!seen || seen.value === null || seen.changedAt < at) return null;
  // A best that got slower is an older lap, after a better one was struck out; unless it is this one.
  const isBetter = prevBest === null || seen.value < prevBest;
  return isBetter || Math.abs(seen.value - lapTime) <= TIMING_ERROR_SEC ? seen.value : null;
}

export function takeBest(
  model: TimingModel,
  { key, classId, splits, cum, states, prevBest }: PendingLap,
  time: number,
  classCars: readonly CarSample[],
): Verdict {
  const { classBest, pbSplits } = model;
  classBest.set(classId, fasterSplits(classBest.get(classId), splits));
  pbSplits.set(key, fasterSplits(pbSplits.get(key), splits));
  model.bestLap.set(key, { time, cum: cum.with(-1, time) });
  model.bestsRev += 1;

  const rivals = rivalsOf(model, key, classCars);
  return { ...worthOf(time, prevBest, placeAmong(rivals, time), rivals[0]), splits, states };
}

function worthOf(time: number, prevBest: number | null, pos: number, toBeat: RankedCar | undefined) {
  const isFirst = prevBest === null || time > prevBest + SAME_TIME_SEC;
  const kind = pos === 1 ? 'pole' : isFirst ? 'first' : 'improved';
  // For the fastest car its lead, for all others what they lack.
  const delta = toBeat ? Math.abs(lapTimesApart(time, toBeat.time)) : null;
  return { kind, lapTime: time, pos, delta } as const;
}

/** The same result once others have been quicker, or somebody has lost his time. */
export function placeAnew(
  model: TimingModel,
  result: LapResult,
  { key, prevBest }: PendingLap,
  classCars: readonly CarSample[],
): LapResult {
  const own = classCars.find((car) => car.key === key);
  const order = rank(model, classCars);
  const at = order.findIndex(({ carIdx }) => carIdx === own?.carIdx);
  if (at === -1 || result.pos === null) return result;
  const pos = at + 1;
  if (result.kind === 'none') return { ...result, pos };
  const counted = order[at]?.time ?? result.lapTime;
  const isBackAtOlder = prevBest !== null && Math.abs(counted - prevBest) <= SAME_TIME_SEC;
  if (isBackAtOlder && counted > result.lapTime + SAME_TIME_SEC) return { ...result, ...struckOut(result) };
  return { ...result, ...worthOf(result.lapTime, prevBest, pos, order[at === 0 ? 1 : 0]) };
}

export function noImprovement(
  model: TimingModel,
  { key, lapTime, splits, states }: PendingLap,
  classCars: readonly CarSample[],
): Verdict {
  const best = model.simSeen.get(key)?.value ?? null;
  if (wasStruck(key, lapTime, best, classCars)) return struckOut({ lapTime, splits, states });
  const slower = lapTimesApart(lapTime, model.bestLap.get(key)?.time ?? Infinity);
  return {
    kind: 'none',
    lapTime,
    pos: best === null ? null : placeAmong(rivalsOf(model, key, classCars), best),
    delta: slower > 0 ? slower : null,
    splits,
    states,
  };
}

function struckOut({ lapTime, splits, states }: Pick<Verdict, 'lapTime' | 'splits' | 'states'>): Verdict {
  return {
    kind: 'none',
    struck: true,
    lapTime,
    pos: null,
    delta: null,
    splits,
    states: states.map(() => 'void'),
  };
}

/** Not every simulator says so: but a lap that would have been the best one, and isn't, doesn't count. */
function wasStruck(key: string, lapTime: number, best: number | null, classCars: readonly CarSample[]) {
  const lastLap = classCars.find((car) => car.key === key)?.lastLap;
  const told = lastLap && Math.abs(lastLap.sec - lapTime) <= TIMING_ERROR_SEC ? lastLap : null;
  if (told?.isStruck || best === null) return true;
  return (told?.sec ?? lapTime + TIMING_ERROR_SEC) < best - SAME_TIME_SEC;
}

function rivalsOf(model: TimingModel, key: string, classCars: readonly CarSample[]) {
  return rank(
    model,
    classCars.filter((car) => car.key !== key),
  );
}

export function fasterSplits(before: readonly (number | null)[] | undefined, splits: Splits): Splits {
  return splits.map((time, sector) => {
    const old = before?.[sector] ?? null;
    return time === null || old === null ? (time ?? old) : Math.min(time, old);
  });
}
