// Cars that come in: slow down for the entry, keep the limit, stand in their stall, go out again.
import type { MockEvent } from './events.ts';
import { metresTo, type PitVisit, type Racer } from './racer.ts';

/** Braking for the entry and for the stall, in m/s². */
const ENTRY_BRAKING = 8;
const STALL_BRAKING = 6;
/** Room before the first stall and after the last one. */
const LANE_ENDS_M = 80;
/** A car that gives up is pushed behind the wall after this time. */
const RETIRE_SEC = 12;
/** From here on a car that comes in counts as approaching the pits. */
const APPROACH_M = 250;

export interface PitRules {
  event: MockEvent;
  carCount: number;
  isWet: boolean;
}

export function callIn(racer: Racer, purpose: PitVisit['purpose'], boxSec: number): void {
  if (racer.where !== 'track') return;
  racer.visit = { purpose, boxSec, isComing: false, stoppedAt: null };
}

export function pitEntry({ pits, circuit }: MockEvent): number {
  return (pits.entryM / circuit.lengthM + 1) % 1;
}

/** Where the car's stall is, as a fraction of the lap that is below 0 before the line. */
export function stallAt({ event, carCount }: Pick<PitRules, 'event' | 'carCount'>, carIdx: number): number {
  const { pits, circuit } = event;
  const room = pits.lengthM - 2 * LANE_ENDS_M;
  const along = LANE_ENDS_M + (room * carIdx) / Math.max(1, carCount - 1);
  return (pits.entryM + along) / circuit.lengthM;
}

export function isApproaching(racer: Racer, event: MockEvent): boolean {
  return racer.visit?.isComing === true && metresTo(event.circuit, racer.dist, pitEntry(event)) < APPROACH_M;
}

/** The speed that the pits allow the car now. */
export function pitLimit(racer: Racer, rules: PitRules): number {
  const { event } = rules;
  const { visit, where, speedMps } = racer;
  const laneMps = event.pits.kph / 3.6;
  if (where === 'pitRoad') {
    if (!visit || visit.boxSec === 0 || visit.stoppedAt !== null) return laneMps;
    const left = metresTo(event.circuit, racer.dist, (stallAt(rules, racer.carIdx) + 1) % 1);
    // Beyond its stall it has to drive on.
    if (left > event.pits.lengthM) return laneMps;
    return Math.min(laneMps, Math.sqrt(2 * STALL_BRAKING * left) + 0.4);
  }
  if (!visit) return Infinity;
  const left = metresTo(event.circuit, racer.dist, pitEntry(event));
  const braking = Math.max(0, speedMps ** 2 - laneMps ** 2) / (2 * ENTRY_BRAKING);
  // Whoever is too late for the entry comes in a lap later.
  visit.isComing ||= left >= braking && left <= braking + speedMps / 2 + 5;
  return visit.isComing ? Math.sqrt(laneMps ** 2 + 2 * ENTRY_BRAKING * left) : Infinity;
}

/** After the car has moved from `before`: whether it came in, stopped, went out. */
export function stepPitVisit(racer: Racer, before: number, time: number, rules: PitRules): void {
  const { event } = rules;
  const { circuit, pits } = event;
  const { visit } = racer;
  const moved = (racer.dist - before) * circuit.lengthM;
  if (racer.where === 'track' && visit?.isComing && metresTo(circuit, before, pitEntry(event)) <= moved) {
    racer.where = 'pitRoad';
    racer.attack = null;
  }
  if (racer.where === 'pitRoad') {
    const left = metresTo(circuit, racer.dist, (stallAt(rules, racer.carIdx) + 1) % 1);
    const isDue = visit && visit.boxSec > 0 && visit.stoppedAt === null;
    if (isDue && (left < 0.5 || left > circuit.lengthM - 3)) {
      racer.where = 'stall';
      racer.speedMps = 0;
      visit.stoppedAt = time;
    } else if (metresTo(circuit, pitEntry(event), racer.dist) >= pits.lengthM) leavePits(racer);
  } else if (racer.where === 'stall' && visit && visit.stoppedAt !== null) {
    const stood = time - visit.stoppedAt;
    if (visit.purpose === 'retire') {
      if (stood >= RETIRE_SEC) racer.where = 'gone';
    } else if (stood >= visit.boxSec) {
      serve(racer, visit, rules.isWet);
      racer.where = 'pitRoad';
      racer.isSlowed = true;
    }
  }
}

function serve(racer: Racer, visit: PitVisit, isWet: boolean): void {
  if (visit.purpose === 'penalty') return;
  racer.tyreLaps = 0;
  racer.tyre = isWet ? 'W' : 'M';
  if (racer.relief) {
    racer.who = racer.relief;
    racer.relief = null;
  }
  if (visit.purpose !== 'repair') return;
  racer.effort = 1;
  racer.fastRepairs += 1;
  if (racer.flag === 'meatball') racer.flag = 'none';
}

function leavePits(racer: Racer): void {
  if (racer.visit?.purpose === 'penalty' && racer.flag === 'black') racer.flag = 'none';
  racer.where = 'track';
  racer.visit = null;
  racer.isSlowed = true;
}
