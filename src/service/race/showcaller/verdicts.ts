// What a completed lap achieved, by the best lap that the simulator posts for its driver.
import type { LapResult } from '#common/domain/live/raceRecords.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import type { CarSample } from './carSample.ts';
import { SAME_TIME_SEC, TIMING_ERROR_SEC } from './constants.ts';
import type { Splits } from './lapTracker.ts';
import { placeAmong, rank } from './ranking.ts';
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
  const pos = placeAmong(rivals, time);
  const isFirst = prevBest === null || time > prevBest + SAME_TIME_SEC;
  const kind = pos === 1 ? 'pole' : isFirst ? 'first' : 'improved';
  // For the fastest car its lead, for all others what they lack.
  const delta = rivals[0] ? Math.abs(lapTimesApart(time, rivals[0].time)) : null;
  return { kind, lapTime: time, pos, delta, splits, states };
}

export function noImprovement(
  model: TimingModel,
  { key, lapTime, splits, states }: PendingLap,
  classCars: readonly CarSample[],
): Verdict {
  const best = model.simSeen.get(key)?.value ?? null;
  const slower = lapTime - (model.bestLap.get(key)?.time ?? Infinity);
  return {
    kind: 'none',
    lapTime,
    pos: best === null ? null : placeAmong(rivalsOf(model, key, classCars), best),
    delta: slower > SAME_TIME_SEC ? slower : null,
    splits,
    states,
  };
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
