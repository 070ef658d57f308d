// Mishaps to order, on top of the race's own script: who, when and how bad. What became of them is known to the tick.
import type { Race } from './race.ts';
import { addIncidents, isAtSpeed, type Phase, type Racer } from './racer.ts';
import { apart, chase, isRacing, TOUCHING } from './script.ts';
import { secondsTo } from './traffic.ts';
import { tow } from './trouble.ts';

export type MishapKind =
  | 'spin'
  | 'contact'
  | 'wall'
  | 'off'
  | 'stopped'
  | 'breakdown'
  /** The driver gives up, and the car stands in its stall at once. */
  | 'tow'
  /** A lock-up or a missed gear: seen by the driver, not by the marshals. */
  | 'mistake';

export interface Mishap {
  kind: MishapKind;
  /** Seconds since the green. It waits a little for a moment at which the car is racing, a contact also for a car ahead. */
  at: number;
  carIdx: number;
  /** From 0, a driver who saves it, to 1. */
  force: number;
}

/** Something that has happened, by script or to order. */
export interface Happening {
  kind: MishapKind;
  time: number;
  carIdx: number;
  otherCarIdx?: number;
}

const SEEN_AHEAD_SEC = 1.2;
const PATIENCE_SEC = 30;
/** Nobody catches a car within a lap or two from further behind. */
const WITHIN_REACH_SEC = 0.7;
const POINTS: Partial<Record<MishapKind, number>> = { spin: 2, contact: 4, wall: 2, off: 1 };

export function stepMishaps(waiting: Set<Mishap>, race: Race, time: number): void {
  if (race.greenAt === null) return;
  const sinceGreen = time - race.greenAt;
  for (const mishap of waiting) {
    if (sinceGreen < mishap.at) continue;
    // Otherwise all that a caution kept waiting would happen at the restart.
    if (!race.isUnderGreen || sinceGreen > mishap.at + PATIENCE_SEC) waiting.delete(mishap);
    const racer = race.racers.find((one) => one.carIdx === mishap.carIdx);
    if (!race.isUnderGreen || !racer || !isRacing(racer) || !isFast(racer, race)) continue;
    if (mishap.kind !== 'contact') strike(race, racer, mishap, time);
    else if (!hasCollided(race, racer, mishap.force, time)) continue;
    waiting.delete(mishap);
  }
}

function strike(race: Race, racer: Racer, { kind, force }: Mishap, time: number): void {
  addIncidents(racer, POINTS[kind] ?? 0);
  race.happened.push({ kind, time, carIdx: racer.carIdx });
  race.befall(racer, courseOf(kind, force, racer.speedMps), time, (over) => {
    if (kind === 'tow') tow(racer, over);
  });
  if (kind === 'spin' || kind === 'wall') warnThoseBehind(race, racer, time);
}

/** They lift and drive around it. */
function warnThoseBehind(race: Race, racer: Racer, time: number): void {
  for (const other of race.racers) {
    const sec = secondsTo(other, racer);
    if (other === racer || !isRacing(other) || sec > SEEN_AHEAD_SEC) continue;
    race.befall(other, courseOf('mistake', 1 - sec / SEEN_AHEAD_SEC, other.speedMps), time);
  }
  race.inTrouble = racer;
}

/** It closes in on the next car until they touch: that one is turned round, the one behind gets away with less. */
function hasCollided(race: Race, behind: Racer, force: number, time: number): boolean {
  const ahead = race.racers
    .filter((other) => other !== behind && other.classIdx === behind.classIdx && isRacing(other))
    .map((other) => ({ other, sec: secondsTo(behind, other) }))
    .sort((a, b) => a.sec - b.sec)[0];
  if (!ahead || ahead.sec > WITHIN_REACH_SEC) return false;
  if (apart(behind, ahead.other) > TOUCHING) {
    chase(behind, ahead.other, time);
    return false;
  }
  for (const racer of [behind, ahead.other]) addIncidents(racer, 4);
  race.happened.push({ kind: 'contact', time, carIdx: behind.carIdx, otherCarIdx: ahead.other.carIdx });
  race.befall(ahead.other, courseOf('spin', 0.3 + 0.7 * force, ahead.other.speedMps), time);
  race.befall(behind, courseOf('contact', force, behind.speedMps), time);
  warnThoseBehind(race, behind, time);
  return true;
}

function courseOf(kind: MishapKind, force: number, mps: number): Phase[] {
  const more = (from: number, to: number) => from + (to - from) * force;
  switch (kind) {
    case 'spin':
      return [
        {
          sec: more(3, 7),
          mps: mps * more(0.35, 0.03),
          brakingMps2: more(11, 16),
          ground: force > 0.3 ? 'grass' : 'asphalt',
        },
      ];
    case 'contact':
      return [{ sec: more(0.3, 0.6), mps: mps * more(0.75, 0.4), brakingMps2: more(60, 100) }];
    case 'wall':
      return [
        { sec: 0.5, mps: mps * more(0.6, 0.2), brakingMps2: 100, ground: 'wall' },
        { sec: more(1, 3), mps: mps * more(0.6, 0.3), brakingMps2: 10 },
      ];
    case 'off':
      return [{ sec: more(1.2, 4), mps: mps * more(0.95, 0.7), brakingMps2: more(4, 8), ground: 'grass' }];
    case 'stopped':
      return [{ sec: more(50, 70), mps: 0, brakingMps2: more(2, 6) }];
    case 'breakdown':
      return [{ sec: more(50, 80), mps: more(14, 11), brakingMps2: more(2, 5) }];
    case 'tow':
      return [{ sec: more(3, 6), mps: mps * 0.3, brakingMps2: 12, ground: 'grass' }];
    case 'mistake':
      return [{ sec: more(0.5, 1.2), mps: mps * more(0.94, 0.84), brakingMps2: more(8, 16) }];
  }
}

/** Out of the slowest corners, and not just out of the pits. */
function isFast(racer: Racer, { event }: Race): boolean {
  return racer.speedMps > 25 && isAtSpeed(racer, event.circuit);
}
