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
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { findHits, type Hit } from './findHits.ts';
import { followCar, isOnTrack, placeWhereItIs, trackOf } from './followCar.ts';
import type { IncidentStep } from './incidentRecords.ts';
import type { IncidentState } from './incidentState.ts';
import type { IncidentTuning } from './incidentTuning.ts';
import { reportEvents } from './reportEvents.ts';
import { type Report, type Runner, reportHit } from './reportIncident.ts';
import { reportStates } from './reportStates.ts';
import { learnSpeed, usualKph } from './usualSpeeds.ts';

/** One payload of the standings, with what the session says at that time. */
export interface IncidentFrame {
  cars: readonly StandingsCar[];
  /** Seconds. */
  sessionTime: number;
  /** The service's clock, ms. */
  wallTime: number;
  /** Yellow flags, and the first seconds of a race. */
  suppress: boolean;
  beforeStart: boolean;
}

/** The clock of a new session begins below that of the last one, ms. */
const CLOCK_RESTART_MS = 1000;
/** So long only a replay hides the race, ms. What happened meanwhile would stand in the list as of now. */
const REPLAY_MS = 5000;
/** Who spins or is hit loses his speed in less time. */
const BRAKING_MS = 2000;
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
  if (at === state.at) return step;
  if (state.at !== null && at < state.at - CLOCK_RESTART_MS) {
    state.perCar.clear();
    state.usual.clear();
  }
  followFlag(state, frame, tuning);
  const unseenMs = state.at === null ? 0 : at - state.at;
  const isGap = state.at === null || Math.abs(unseenMs) > tuning.maxTickGapMs;
  state.at = at;
  if (isGap) {
    for (const track of state.perCar.values()) {
      track.recent = [];
      track.since.clear();
    }
  }
  if (unseenMs > REPLAY_MS) {
    for (const car of frame.cars) placeWhereItIs(trackOf(state, car), car);
  }

  const { sessionTime, wallTime } = frame;
  const report: Report = { state, step, sessionTime, wallTime, tuning };
  const { runners, isFieldSlow } = followField(state, frame, at, tuning);
  for (const runner of runners) reportEvents(report, runner, at, mode);
  const running = runners.filter(
    ({ car, track }) => isOnTrack(track.loc) && car.finish?.status !== 'finished',
  );
  if (isGap || frame.beforeStart || running.length < tuning.revealMinCars) return step;

  // A car that was in trouble before the flag is what the flag is for.
  const isExplained = (since: number) => isFieldSlow || (state.flagAt !== null && since >= state.flagAt);
  if (mode === 'predicted') {
    for (const hit of findHits(running, at, wallTime, tuning)) {
      // Nobody leaves the track or touches the wall for a flag.
      const isPlain = hit.kind === 'wall' || hit.car.trackLoc === 'off-track';
      const isForFlag = isExplained(hit.since) || isBraking(hit, state.flagAt);
      if (isPlain || !isForFlag) reportHit(report, hit, hit.track.hitAt === at);
    }
  }
  for (const runner of running) {
    // The simulator counts those that leave the track itself.
    if (mode === 'live') runner.track.reported.add('off');
    reportStates(report, runner, running, at, isExplained);
  }
  return step;
}

/** It began to brake for what lies ahead, and the flag came out meanwhile. */
function isBraking({ track, since }: Hit, flagAt: number | null): boolean {
  return flagAt !== null && track.hitAt !== null && track.hitAt > flagAt && track.hitAt - since >= BRAKING_MS;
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
