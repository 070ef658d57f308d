// Gaps and intervals of the whole field for one tick, written into the cars.
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { UNSEEN_SEC } from '../constants.ts';
import type { RawCar } from '../types.ts';
import { byPlace } from './byPlace.ts';
import { ALONGSIDE_SEC, GAP_HOLD_TICKS, GAP_JUMP_SEC } from './constants.ts';
import { type LapDistRing, passedAt } from './lapDistRing.ts';
import { type Crossing, isTimeless } from './lineWatch.ts';
import { type PaceStart, startOfPace, timeLost } from './timeLost.ts';

/** What isn't said to be otherwise is by car index. */
export interface GapInput {
  cars: readonly SimCar[];
  /** The simulator's cars, in the same order. */
  raws: readonly Pick<RawCar, 'intoLapSec' | 'gapSec'>[];
  /** Class id → reference lap time. */
  classLapSec: ReadonlyMap<number, number | null>;
  sessionKind: SessionKind;
  racePhase: RacePhase;
  /** Last line crossing of each car. */
  crossings?: ReadonlyMap<number, { t: number; laps: number }> | undefined;
  /** Without them nothing is held, and nobody was seen to pass a place. */
  memories?: ReadonlyMap<number, GapMemory> | undefined;
  /** With what each car that is home crossed the line. */
  home?: ReadonlyMap<number, Crossing> | undefined;
  sessionTime?: number;
  /** Since when the field runs at racing speed; null while it is lined up. */
  atPaceSince?: number | null | undefined;
  /** Cars whose time into the lap has started afresh before their lap count rose. */
  wrapped?: ReadonlySet<number> | undefined;
}

interface GapMemory {
  gapHold: GapHold;
  ring?: LapDistRing | undefined;
  paceStart?: PaceStart | undefined;
}

interface HeldGap {
  /** The car that the gap is measured to; null without a gap. */
  to: number | null;
  value: number;
  ticks: number;
}

export interface GapHold {
  leader: HeldGap;
  interval: HeldGap;
  classInt: HeldGap;
}

export function newGapHold(): GapHold {
  const nothing = { to: null, value: 0, ticks: 0 };
  return { leader: { ...nothing }, interval: { ...nothing }, classInt: { ...nothing } };
}

export function computeGaps(input: GapInput): void {
  for (const car of input.cars) {
    car.gapToLeaderSec = null;
    car.intervalSec = null;
    car.classIntervalSec = null;
  }
  if (input.sessionKind !== 'race') bestLapGaps(input.cars.toSorted((a, b) => a.position - b.position));
  else if (input.racePhase !== 'pre') raceGaps(input);
}

/** Outside a race the gaps are differences of best laps. The simulator can tell a lap before the place that it brings. */
function bestLapGaps(cars: readonly SimCar[]): void {
  let reference: number | null = null;
  let ahead: number | null = null;
  const classAhead = new Map<number, number>();
  for (const car of cars) {
    const best = car.bestLapTimeSec;
    if (best === null || !(best > 0) || !isPlaced(car.position)) continue;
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
  /** The same along the track. */
  way: number;
  /** The laps with which it crossed the line for the last time, and how long ago. */
  home: { laps: number; secAgo: number } | null;
  refLapSec: number;
  simGap: number | null;
  hold: GapHold | undefined;
  ring: LapDistRing | undefined;
  paceStart: PaceStart | undefined;
  /** The next car ahead, and the gap to it. */
  ahead: Runner | null;
  interval: Gap | null;
}

interface Gap {
  value: number | null;
  /** "f2" is the simulator's own gap. */
  source: 'progress' | 'f2' | 'crossing' | 'none';
}

function raceGaps(input: GapInput): void {
  const { crossings } = input;
  const runners = byPlace(
    input.cars.map((car, i) => runnerOf(car, input.raws[i], input)),
    ({ car }) => car.position,
  );
  const [leader] = runners;
  if (!leader) return;
  leader.car.gapToLeaderSec = leader.progress === null && !leader.ring ? null : 0;
  if (leader.hold) {
    leader.hold.leader.to = null;
    leader.hold.interval.to = null;
  }

  let ahead = leader;
  for (const runner of runners) {
    if (runner === leader) continue;
    const { car, hold } = runner;
    const isBeyond =
      runner.progress !== null && leader.progress !== null && runner.progress > leader.progress;
    const gap = chooseGap(runner, leader, runner.simGap, isBeyond ? undefined : crossings);
    car.gapToLeaderSec = held(hold?.leader, leader.car.carIdx, gap);
    runner.ahead = ahead;
    runner.interval = intervalTo(ahead, runner, crossings);
    car.intervalSec = held(hold?.interval, ahead.car.carIdx, runner.interval);
    ahead = runner.progress === null ? { ...runner, progress: ahead.progress } : runner;
  }

  const inClass = new Map<number, Runner>();
  for (const runner of runners.sort((a, b) => a.car.classPosition - b.car.classPosition)) {
    const { car, hold } = runner;
    const classAhead = inClass.get(car.classId);
    inClass.set(car.classId, runner);
    if (classAhead) {
      const known = classAhead === runner.ahead ? runner.interval : null;
      const interval = known ?? intervalTo(classAhead, runner, crossings);
      car.classIntervalSec = held(hold?.classInt, classAhead.car.carIdx, interval);
    } else if (hold) hold.classInt.to = null;
  }
}

function runnerOf(car: SimCar, raw: GapInput['raws'][number] | undefined, input: GapInput): Runner {
  const { carIdx } = car;
  const refLapSec = input.classLapSec.get(car.classId) ?? 0;
  // A car that left the world stands where it was last seen, and the others drive on.
  const intoLap = car.trackLoc === 'not-in-world' ? car.lapDistPct * refLapSec : (raw?.intoLapSec ?? -1);
  const laps = car.lap + (input.wrapped?.has(carIdx) ? 1 : 0);
  const simGap = raw?.gapSec ?? -1;
  const memory = input.memories?.get(carIdx);
  const crossing = input.home?.get(carIdx);
  const isTimed = crossing !== undefined && !crossing.isUnseen && !isTimeless(crossing);
  const progress = refLapSec > 0 && intoLap >= 0 ? laps + intoLap / refLapSec : null;
  if (memory) memory.paceStart = startOfPace(memory, progress, input.atPaceSince ?? null);
  return {
    car,
    home: isTimed ? { laps: crossing.laps, secAgo: (input.sessionTime ?? crossing.t) - crossing.t } : null,
    progress,
    way: laps + car.lapDistPct,
    refLapSec,
    simGap: simGap >= 0 ? simGap : null,
    hold: memory?.gapHold,
    ring: memory?.ring,
    paceStart: memory?.paceStart,
    ahead: null,
    interval: null,
  };
}

/** Cars roll out after the line: those that still race are measured to where these would be had they gone on. */
function progressAt(lapSec: number, { home, progress }: Runner): number | null {
  return home && lapSec > 0 ? home.laps + 1 + home.secAgo / lapSec : progress;
}

function intervalTo(ahead: Runner, runner: Runner, crossings: GapInput['crossings']): Gap {
  // The leader's own gap is 0, and some simulators leave it out.
  const aheadSimGap = ahead.simGap ?? (ahead.car.position === 1 ? 0 : null);
  const simInterval = runner.simGap !== null && aheadSimGap !== null ? runner.simGap - aheadSimGap : null;
  const interval = chooseGap(runner, ahead, simInterval, crossings);
  const gap = runner.car.gapToLeaderSec;
  // Nobody is further behind the car ahead than behind the leader, unless that car has passed the leader.
  if (interval.value !== null && gap !== null && interval.value > gap) {
    const between = gap - (ahead.car.gapToLeaderSec ?? 0);
    if (between >= 0) return { value: between, source: 'progress' };
  }
  return interval;
}

/**
 * How long ago the car ahead was where this one is now, so its lap counts: the gaps to the leader then rise
 * from place to place, whatever the classes. Within a lap at racing speed that was seen on the road. Elsewhere the way
 * along the track comes first, which is continuous; then what was seen, the simulator's stepped gap, the last line crossings.
 */
function chooseGap(
  runner: Runner,
  ahead: Runner,
  simGap: number | null,
  crossings: GapInput['crossings'],
): Gap {
  // In the rain a lap takes longer than the class's usual one.
  const lapSec = ahead.car.avgLapTimeSec ?? ahead.refLapSec;
  const seen = seenBehind(runner, ahead, lapSec);
  if (seen?.laps === 0 && seen.isAtPace && !runner.home) return { value: seen.sec, source: 'progress' };
  const [progress, progressAhead] = [progressAt(lapSec, runner), progressAt(lapSec, ahead)];
  if (progress !== null && progressAhead !== null) {
    const lapsBehind = progressAhead - progress;
    const behind = lapsBehind * lapSec;
    // Who has just passed keeps his place until the next timing line. What lies between the two is true all the same.
    if (behind > -ALONGSIDE_SEC)
      return { value: Math.abs(behind + timeLost(ahead, lapsBehind, lapSec)), source: 'progress' };
  }
  if (seen) return { value: seen.sec + seen.laps * lapSec, source: 'progress' };
  if (simGap !== null && simGap >= 0) return { value: simGap, source: 'f2' };
  const [last, lastAhead] = [crossings?.get(runner.car.carIdx), crossings?.get(ahead.car.carIdx)];
  if (last && lastAhead && lapSec > 0) {
    const behind = last.t - lastAhead.t + (lastAhead.laps - last.laps) * lapSec;
    if (behind >= 0) return { value: behind, source: 'crossing' };
  }
  return { value: null, source: 'none' };
}

/** From when the car ahead was seen to pass the place where this one is. */
function seenBehind(
  runner: Runner,
  ahead: Runner,
  lapSec: number,
): { sec: number; laps: number; isAtPace: boolean } | null {
  if (!runner.ring || !ahead.ring) return null;
  const passed = passedAt(ahead.ring, runner.ring.lastPct);
  const sec = passed === null ? -1 : runner.ring.lastTime - passed;
  if (passed === null || sec < 0 || !(lapSec > 0)) return null;
  const laps = Math.floor(ahead.way - runner.way);
  // What was seen of a car that has left the world grows old, while the others drive on.
  const areBothHere = Math.abs(runner.ring.lastTime - ahead.ring.lastTime) < UNSEEN_SEC;
  const isAtPace = areBothHere && ahead.paceStart !== undefined && passed >= ahead.paceStart.at;
  // Who has passed is where the other one was a lap ago.
  return laps < 0 ? null : { sec, laps, isAtPace };
}

/** Bridges a gap that drops out or jumps for a few ticks, as it does when lap count and lap time disagree. */
function held(last: HeldGap | undefined, to: number, { value, source }: Gap): number | null {
  if (!last) return value;
  if (source === 'f2') {
    last.to = null;
    return value;
  }
  const isOdd = value === null || Math.abs(value - last.value) > GAP_JUMP_SEC;
  if (last.to === to && isOdd && last.ticks < GAP_HOLD_TICKS) {
    last.ticks += 1;
    return last.value;
  }
  last.to = value === null ? null : to;
  last.value = value ?? 0;
  last.ticks = 0;
  return value;
}
