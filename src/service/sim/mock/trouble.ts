// What becomes of a car that spins, crashes or is hit.
import type { Phase, Racer, Trouble } from './racer.ts';
import { free, type Limit } from './session.ts';

/** A contact costs 150 km/h within this time. */
const HIT = { sec: 0.4, brakingMps2: 104 } as const;
const DAMAGED_EFFORT = 0.6;
/** Until a driver who spun has the car pointing the right way. */
const SPIN_SEC = 5;
const SPINNING: Limit = { mps: 3, brakingMps2: 14 };
const SLIDING: Limit = { mps: 0, brakingMps2: 12 };
const TOWED_AFTER_SEC = 20;

/** The speed that the car still has; it recovers here too, or comes to a stop and is towed away. */
export function troubleLimit(racer: Racer, trouble: Trouble, time: number): Limit {
  const { kind, at } = trouble;
  const since = time - at;
  if (kind === 'mishap') {
    const phase = phaseAt(trouble.course, since);
    racer.ground = phase?.ground ?? 'asphalt';
    if (phase) return phase;
    racer.trouble = null;
    trouble.whenOver?.(time);
    return free;
  }
  if (kind !== 'spin' && since <= HIT.sec) return { mps: 0, brakingMps2: HIT.brakingMps2 };
  if (kind === 'hit') {
    racer.effort = DAMAGED_EFFORT;
    racer.trouble = null;
    return free;
  }
  racer.ground = 'grass';
  if (kind === 'spin') {
    if (since < SPIN_SEC) return SPINNING;
    racer.trouble = null;
    racer.ground = 'asphalt';
    return free;
  }
  if (racer.speedMps < 0.5) {
    racer.where = since < TOWED_AFTER_SEC ? 'halted' : 'gone';
    racer.speedMps = 0;
  }
  return SLIDING;
}

function phaseAt(course: readonly Phase[], since: number): Phase | undefined {
  let end = 0;
  return course.find(({ sec }) => {
    end += sec;
    return since < end;
  });
}

/** The driver has given up, and stays in the pits. */
export function tow(racer: Racer, time: number): void {
  racer.where = 'stall';
  racer.speedMps = 0;
  racer.visit = { purpose: 'retire', boxSec: Infinity, isComing: true, stoppedAt: time };
}
