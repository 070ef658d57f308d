// What the simulator tells by itself: points, flags for single cars, cars in their stalls and out of the world.
import type { CarFlag, IncidentKind } from '../../domain/enums.ts';
import { incidentSeverityWeights } from './incidentKinds.ts';
import { surfaceKind } from './incidentTuning.ts';
import { addRecord, type Report, type Runner } from './reportIncident.ts';

/** A car that came from the track into its stall within this time was towed, ms. */
const TOW_MS = 8000;
/** It may have lost its connection instead. */
const OUT_CONFIDENCE = 0.7;

const flagKinds: Partial<Record<CarFlag, IncidentKind>> = {
  meatball: 'meatball',
  warning: 'warning',
  dsq: 'dsq',
  black: 'penalty',
};

export function reportEvents(report: Report, runner: Runner, at: number, mode: 'live' | 'predicted'): void {
  countPoints(report, runner, mode);
  reportFlag(report, runner);
  reportStall(report, runner, at);
  reportExit(report, runner, at);
}

function countPoints(report: Report, { car, track }: Runner, mode: 'live' | 'predicted'): void {
  const { state, step, tuning } = report;
  const { carIdx, carNumber, driverName, incidentCount: total } = car;
  const delta = (total ?? 0) - (track.points ?? total ?? 0);
  track.points = total;
  if (total === null) return;
  // Two cars prove that points are counted for everybody, not only for the player: then a 0 is a count, too.
  const isKnown = state.realTotals.has(carIdx) || state.liveCarsSeen.size < 2;
  if (delta > 0 || !isKnown) state.realTotals.set(carIdx, { total, carNumber, driverName });
  if (delta <= 0) return;
  state.liveCarsSeen.add(carIdx);
  step.realChanged = true;
  if (mode !== 'live' || delta > tuning.maxSingleInc) return;
  const kind = surfaceKind(car.trackSurfaceMaterial) === 'wall' ? 'wall' : kindOfPoints(delta);
  addRecord(report, car, {
    kind,
    source: 'live',
    confidence: 1,
    evidence: [{ sign: 'points', n: delta }],
    delta,
  });
}

function kindOfPoints(points: number): IncidentKind {
  if (points >= incidentSeverityWeights.contact) return 'contact';
  return points >= incidentSeverityWeights.spin ? 'spin' : 'off';
}

function reportFlag(report: Report, { car, track }: Runner): void {
  const kind = track.flag === car.carFlag ? undefined : flagKinds[car.carFlag];
  track.flag = car.carFlag;
  if (kind) addRecord(report, car, { kind, source: 'event', confidence: 1, evidence: [] });
}

function reportStall(report: Report, { car, track }: Runner, at: number): void {
  if (track.loc !== 'in-pit-stall' || !track.hasDriven) return;
  const towed = track.leftAt !== null && at - track.leftAt <= TOW_MS;
  track.hasDriven = false;
  track.leftAt = null;
  // It has come home.
  if (car.finish?.status === 'finished') return;
  addRecord(report, car, {
    kind: 'pit',
    source: 'event',
    confidence: 1,
    evidence: [],
    lap: car.pitEntryLap ?? car.lap,
    ...(towed && { towed }),
  });
}

/** Only in a race does the service tell since when a car is out. */
function reportExit(report: Report, { car, track }: Runner, at: number): void {
  const { leftAt } = track;
  const isOut = track.loc === 'not-in-world' && car.outOfWorldSec !== undefined;
  if (!isOut || leftAt === null || car.finish?.status === 'finished') return;
  if (at - leftAt < report.tuning.dnfHoldMs) return;
  track.hasDriven = false;
  track.leftAt = null;
  addRecord(report, car, {
    kind: 'dnf',
    source: 'event',
    confidence: OUT_CONFIDENCE,
    evidence: [],
    leftWorldAt: leftAt / 1000,
  });
}
