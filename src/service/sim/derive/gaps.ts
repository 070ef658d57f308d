// Gaps and intervals of the whole field for one tick, written into the cars.
import type { RacePhase, SessionKind } from '#common/domain/enums.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { ALONGSIDE_SEC, GAP_HOLD_TICKS, GAP_JUMP_SEC } from './constants.ts';

/** By car index, except the class laps. */
export interface GapInput {
  cars: readonly SimCar[];
  /** The simulator's continuous estimate of the time into the lap. */
  intoLapSec: ReadonlyMap<number, number | null>;
  /** Its own gap to the leader, which moves only at line and sector crossings. */
  simGapSec: ReadonlyMap<number, number | null>;
  /** Class id → reference lap time. */
  classLapSec: ReadonlyMap<number, number | null>;
  sessionKind: SessionKind;
  racePhase: RacePhase;
  /** Last line crossing of each car. */
  crossings?: ReadonlyMap<number, { t: number; laps: number }> | undefined;
  /** Filled by `newGapHold`; without it nothing is held. */
  holds?: ReadonlyMap<number, GapHold> | undefined;
  /** Cars whose time into the lap has started afresh before their lap count rose. */
  wrapped?: ReadonlySet<number> | undefined;
}

interface HeldGap {
  /** The car that the gap is measured to. */
  to: number;
  value: number;
  ticks: number;
}

export interface GapHold {
  leader: HeldGap | null;
  interval: HeldGap | null;
  classInt: HeldGap | null;
}

export function newGapHold(): GapHold {
  return { leader: null, interval: null, classInt: null };
}

export function computeGaps(input: GapInput): void {
  for (const car of input.cars) {
    car.gapToLeaderSec = null;
    car.intervalSec = null;
    car.classIntervalSec = null;
  }
  const cars = input.cars.toSorted((a, b) => a.position - b.position);
  if (input.sessionKind !== 'race') bestLapGaps(cars);
  else if (input.racePhase !== 'pre') raceGaps(cars, input);
}

/** Outside a race the gaps are differences of best laps. */
function bestLapGaps(cars: readonly SimCar[]): void {
  let reference: number | null = null;
  let ahead: number | null = null;
  const classAhead = new Map<number, number>();
  for (const car of cars) {
    const best = car.bestLapTimeSec;
    if (best === null || !(best > 0)) continue;
    reference ??= best;
    car.gapToLeaderSec = Math.max(0, lapTimesApart(best, reference));
    if (ahead !== null) car.intervalSec = Math.max(0, lapTimesApart(best, ahead));
    const inClass = classAhead.get(car.classId);
    if (inClass !== undefined) car.classIntervalSec = Math.max(0, lapTimesApart(best, inClass));
    ahead = best;
    classAhead.set(car.classId, best);
  }
}

/** What a gap can be measured from. */
interface Runner {
  car: SimCar;
  /** Laps driven, measured in time; null when unknown. */
  progress: number | null;
  refLapSec: number;
  simGap: number | null;
  crossing: { t: number; laps: number } | undefined;
}

interface Gap {
  value: number | null;
  /** "f2" is the simulator's own gap. */
  source: 'progress' | 'f2' | 'crossing' | 'none';
}

function raceGaps(cars: readonly SimCar[], input: GapInput): void {
  const runners = cars.filter((car) => isPlaced(car.position)).map((car) => runnerOf(car, input));
  const [leader, ...followers] = runners;
  if (!leader) return;
  leader.car.gapToLeaderSec = leader.progress === null ? null : 0;
  const leaderHold = input.holds?.get(leader.car.carIdx);
  if (leaderHold) {
    leaderHold.leader = null;
    leaderHold.interval = null;
  }

  let ahead = leader;
  for (const runner of followers) {
    const { car } = runner;
    const hold = input.holds?.get(car.carIdx);
    const isBeyond =
      runner.progress !== null && leader.progress !== null && runner.progress > leader.progress;
    const gap = chooseGap(runner, leader, runner.simGap, !isBeyond);
    car.gapToLeaderSec = held(hold, 'leader', leader.car.carIdx, gap);
    car.intervalSec = held(hold, 'interval', ahead.car.carIdx, intervalTo(ahead, runner));
    ahead = runner.progress === null ? { ...runner, progress: ahead.progress } : runner;
  }

  for (const inClass of Map.groupBy(runners, ({ car }) => car.classId).values()) {
    inClass.sort((a, b) => a.car.classPosition - b.car.classPosition);
    inClass.forEach((runner, i) => {
      const classAhead = i > 0 ? inClass[i - 1] : undefined;
      const hold = input.holds?.get(runner.car.carIdx);
      if (classAhead) {
        const interval = intervalTo(classAhead, runner);
        runner.car.classIntervalSec = held(hold, 'classInt', classAhead.car.carIdx, interval);
      } else if (hold) hold.classInt = null;
    });
  }
}

function runnerOf(car: SimCar, input: GapInput): Runner {
  const { carIdx } = car;
  const refLapSec = input.classLapSec.get(car.classId) ?? 0;
  // A car that left the world stands where it was last seen, and the others drive on.
  const intoLap =
    car.trackLoc === 'not-in-world' ? car.lapDistPct * refLapSec : (input.intoLapSec.get(carIdx) ?? -1);
  const laps = car.lap + (input.wrapped?.has(carIdx) ? 1 : 0);
  const simGap = input.simGapSec.get(carIdx) ?? -1;
  return {
    car,
    progress: refLapSec > 0 && intoLap >= 0 ? laps + intoLap / refLapSec : null,
    refLapSec,
    simGap: simGap >= 0 ? simGap : null,
    crossing: input.crossings?.get(carIdx),
  };
}

function intervalTo(ahead: Runner, runner: Runner): Gap {
  // The leader's own gap is 0, and some simulators leave it out.
  const aheadSimGap = ahead.simGap ?? (ahead.car.position === 1 ? 0 : null);
  const simInterval = runner.simGap !== null && aheadSimGap !== null ? runner.simGap - aheadSimGap : null;
  const interval = chooseGap(runner, ahead, simInterval, true);
  const gap = runner.car.gapToLeaderSec;
  // Nobody is further behind the car ahead than behind the leader.
  if (interval.value !== null && gap !== null && interval.value > gap) {
    return { value: Math.max(0, gap - (ahead.car.gapToLeaderSec ?? 0)), source: 'progress' };
  }
  return interval;
}

/**
 * How long ago the car ahead was where this one is now, so its class's lap counts: the gaps to the leader then rise
 * from place to place, whatever the classes. The way along the track is continuous and comes first; then the
 * simulator's stepped gap, then the last line crossings.
 */
function chooseGap(runner: Runner, ahead: Runner, simGap: number | null, useCrossing: boolean): Gap {
  if (runner.progress !== null && ahead.progress !== null) {
    const behind = (ahead.progress - runner.progress) * ahead.refLapSec;
    if (behind > -ALONGSIDE_SEC) return { value: Math.max(0, behind), source: 'progress' };
  }
  if (simGap !== null && simGap >= 0) return { value: simGap, source: 'f2' };
  if (useCrossing && runner.crossing && ahead.crossing && ahead.refLapSec > 0) {
    const lapsBehind = ahead.crossing.laps - runner.crossing.laps;
    const behind = runner.crossing.t - ahead.crossing.t + lapsBehind * ahead.refLapSec;
    if (behind >= 0) return { value: behind, source: 'crossing' };
  }
  return { value: null, source: 'none' };
}

/** Bridges a gap that drops out or jumps for a few ticks, as it does when lap count and lap time disagree. */
function held(hold: GapHold | undefined, field: keyof GapHold, to: number, gap: Gap): number | null {
  if (!hold) return gap.value;
  const last = hold[field];
  const { value } = gap;
  if (gap.source === 'f2') {
    hold[field] = null;
    return value;
  }
  const isOdd = !last || value === null || Math.abs(value - last.value) > GAP_JUMP_SEC;
  if (last?.to === to && isOdd && last.ticks < GAP_HOLD_TICKS) {
    last.ticks += 1;
    return last.value;
  }
  hold[field] = value === null ? null : { to, value, ticks: 0 };
  return value;
}
