// Finds incidents in how the cars move. What each of them looks like from outside:
//   spin     a car that was on pace loses much of it within a moment, alone
//   contact  the same, right beside another car that loses pace at the same time
//   wall     the same, with the wall under the car
//   multi    three cars or more
//   off      off the track for a while, but still going
//   stopped  standing or nearly so, not in the pits
//   mech     creeping where others are fast
//   slow     far off the pace for long
//   dnf      out of the world, and it stays so
//   pit      in its stall; towed when it hasn't driven there
// A field that slows down as one does it for a flag.
import type { CarFlag, IncidentKind } from '../../../common/domain/enums.ts';
import type { StandingsCar } from '../../../common/domain/live/payloads.ts';
import { findHits, type Runner } from './findHits.ts';
import { followCar, isOnTrack, trackOf } from './followCar.ts';
import { incidentSeverityWeights } from './incidentKinds.ts';
import type { IncidentStep } from './incidentRecords.ts';
import type { HeldState, IncidentState } from './incidentState.ts';
import { type IncidentTuning, surfaceKind } from './incidentTuning.ts';
import { addRecord, type Report, reportHeld, reportHit } from './reportIncident.ts';
import { learnSpeed, usualKph } from './usualSpeeds.ts';

/** One payload of the standings, with what the session says at that time. */
export interface IncidentFrame {
  cars: readonly StandingsCar[];
  /** Seconds. */
  sessionTime: number;
  /** The page's clock, ms. */
  wallTime: number;
  /** While a replay plays, the cars move as they did then: nothing of it is news. */
  isReplay: boolean;
  /** Yellow flags, and the first seconds of a race. */
  suppress: boolean;
  beforeStart: boolean;
}

/** The clock of a new session begins below that of the last one, ms. */
const CLOCK_RESTART_MS = 1000;
const SLOW_HOLD_MS = 20_000;
/** A car that left the track for its stall within this time was towed, ms. */
const TOW_MS = 8000;
/** Cars this much slower than usual, as a whole, teach nothing about the track. */
const LEARNING_PACE = 0.85;

/** Changes the state. Call it for every payload: what is sudden is judged from one to the next. */
export function stepIncidents(
  state: IncidentState,
  frame: IncidentFrame,
  mode: 'live' | 'predicted',
  tuning: IncidentTuning,
): IncidentStep {
  const step: IncidentStep = { added: [], upgrades: [], realChanged: false };
  const at = frame.sessionTime * 1000;
  if (frame.isReplay || at === state.at) return step;
  if (state.at !== null && at < state.at - CLOCK_RESTART_MS) {
    state.perCar.clear();
    state.usual.clear();
  }
  followFlag(state, frame, tuning);
  const isGap = state.at === null || Math.abs(at - state.at) > tuning.maxTickGapMs;
  state.at = at;
  if (isGap) for (const track of state.perCar.values()) track.recent = [];

  const { sessionTime, wallTime } = frame;
  const report: Report = { state, step, sessionTime, wallTime, tuning };
  const { runners, isFieldSlow } = followField(state, frame, at, tuning);
  for (const runner of runners) {
    countPoints(report, runner, mode);
    reportFlag(report, runner);
    reportStall(report, runner, at);
    reportExit(report, runner, at);
  }
  const running = runners.filter(({ car, track }) => isOnTrack(track.loc) && !car.finish);
  if (isGap || frame.beforeStart || running.length < tuning.revealMinCars) return step;
  // A car that was in trouble before the flag is what the flag is for.
  const isForFlag = (since: number) => isFieldSlow || (state.flagAt !== null && since >= state.flagAt);
  if (mode === 'predicted') {
    for (const hit of findHits(running, at, wallTime, tuning)) {
      // Nobody leaves the track or touches the wall for a flag.
      const isPlain = hit.kind === 'wall' || hit.car.trackLoc === 'off-track';
      if (isPlain || !isForFlag(hit.since)) reportHit(report, hit, hit.track.hitAt === at);
    }
  }
  for (const runner of running) reportStates(report, runner, at, mode, isForFlag);
  return step;
}

function followFlag(
  state: IncidentState,
  { suppress, beforeStart }: IncidentFrame,
  { cautionSuppress }: IncidentTuning,
): void {
  if (beforeStart) state.flagAt = Number.NEGATIVE_INFINITY;
  else if (!suppress || !cautionSuppress) state.flagAt = null;
  else state.flagAt ??= state.at ?? Number.NEGATIVE_INFINITY;
}

/** Every car's place and pace, as a share of what is usual there and of how fast the whole field is now. */
function followField(
  state: IncidentState,
  { cars, suppress, beforeStart }: IncidentFrame,
  at: number,
  tuning: IncidentTuning,
): { runners: Runner[]; isFieldSlow: boolean } {
  const paces = new Map<StandingsCar, number>();
  for (const car of cars) {
    if (car.speedKph === null || !isOnTrack(car.trackLoc) || car.onPitRoad) continue;
    const usual = usualKph(state.usual, car.classId, car.lapDistPct);
    if (usual) paces.set(car, car.speedKph / usual);
  }
  const sorted = [...paces.values()].sort((a, b) => a - b);
  const fieldPace = Math.min(1, sorted[Math.floor(sorted.length / 2)] ?? 1) || 1;
  const slow = sorted.filter((pace) => pace < tuning.spinPaceFloor).length;
  const isFieldSlow = slow >= tuning.cascadeMinCars && slow >= tuning.cascadeFieldFraction * sorted.length;

  const runners = cars.map((car): Runner => {
    const track = trackOf(state, car);
    followCar(track, car, at, (paces.get(car) ?? fieldPace) / fieldPace, tuning);
    const isLearning =
      !suppress && !beforeStart && fieldPace >= LEARNING_PACE && isOnTrack(car.trackLoc) && !car.onPitRoad;
    if (isLearning && car.speedKph !== null)
      learnSpeed(state.usual, car.classId, car.lapDistPct, car.speedKph);
    return { car, track };
  });
  return { runners, isFieldSlow };
}

function countPoints(report: Report, { car, track }: Runner, mode: 'live' | 'predicted'): void {
  const { state, step, wallTime, tuning } = report;
  const { carIdx, carNumber, driverName, incidentCount: total } = car;
  const delta = (total ?? 0) - (track.points ?? total ?? 0);
  track.points = total;
  if (total === null || delta <= 0) return;
  state.liveCarsSeen.add(carIdx);
  state.realTotals.set(carIdx, { total, carNumber, driverName });
  step.realChanged = true;
  if (mode !== 'live' || delta > tuning.maxSingleInc) return;
  const kind = surfaceKind(car.trackSurfaceMaterial) === 'wall' ? 'wall' : kindOfPoints(delta);
  addRecord(report, car, { kind, source: 'live', confidence: 1, delta, evidence: [`${delta}x`] });
  state.recentWall.set(carIdx, wallTime);
}

function kindOfPoints(points: number): IncidentKind {
  if (points >= incidentSeverityWeights.contact) return 'contact';
  return points >= incidentSeverityWeights.spin ? 'spin' : 'off';
}

const flagKinds: Partial<Record<CarFlag, IncidentKind>> = {
  meatball: 'meatball',
  warning: 'warning',
  dsq: 'dsq',
  black: 'penalty',
};

function reportFlag(report: Report, { car, track }: Runner): void {
  const kind = track.flag === car.carFlag ? undefined : flagKinds[car.carFlag];
  track.flag = car.carFlag;
  if (kind) addRecord(report, car, { kind, source: 'event', confidence: 1, evidence: [] });
}

function reportStall(report: Report, { car, track }: Runner, at: number): void {
  if (track.loc !== 'in-pit-stall' || !track.hasDriven) return;
  track.hasDriven = false;
  const towed = track.leftAt !== null && at - track.leftAt <= TOW_MS;
  track.leftAt = null;
  addRecord(report, car, {
    kind: 'pit',
    source: 'event',
    confidence: 1,
    evidence: [],
    ...(towed && { towed }),
  });
}

/** Only races know cars that are out. */
function reportExit(report: Report, { car, track }: Runner, at: number): void {
  const { leftAt } = track;
  const isOut = track.loc === 'not-in-world' && car.outOfWorldSec !== undefined && !car.finish;
  if (!isOut || leftAt === null || at - leftAt < report.tuning.dnfHoldMs) return;
  track.leftAt = null;
  track.hasDriven = false;
  const leftWorldAt = leftAt / 1000;
  addRecord(report, car, {
    kind: 'dnf',
    source: 'event',
    confidence: HELD_CONFIDENCE.dnf,
    evidence: [],
    leftWorldAt,
  });
}

const HELD_CONFIDENCE = { off: 0.45, stopped: 0.7, mech: 0.7, slow: 0.45, dnf: 0.7 } as const;

function reportStates(
  report: Report,
  runner: Runner,
  at: number,
  mode: 'live' | 'predicted',
  isForFlag: (since: number) => boolean,
): void {
  const { tuning } = report;
  const { track } = runner;
  const holds: [HeldState, number][] = [
    ['stopped', tuning.stoppedHoldMs],
    ['mech', tuning.mechHoldMs],
    ['off', tuning.offHoldMs],
    ['slow', SLOW_HOLD_MS],
  ];
  for (const [state, holdMs] of holds) {
    const since = track.since.get(state);
    if (since === undefined || at - since < holdMs || track.reported.has(state)) continue;
    if (state === 'off' ? mode === 'live' : isForFlag(since)) continue;
    const sec = Math.round((at - since) / 100) / 10;
    const finding = { kind: state, confidence: HELD_CONFIDENCE[state], evidence: [`for ${sec} s`] };
    if (!reportHeld(report, runner, finding)) continue;
    track.reported.add(state);
    // A car that stands or creeps is slow, too.
    if (state === 'stopped') track.reported.add('mech');
    if (state !== 'off') track.reported.add('slow');
  }
}
