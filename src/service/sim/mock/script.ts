// What happens in a race whoever drives: it fixes that things happen, the race decides to whom.
import { disqualify, penalise } from './carFlags.ts';
import type { ScriptEvent } from './events.ts';
import { callIn } from './pitLane.ts';
import type { Race } from './race.ts';
import { addIncidents, type Racer } from './racer.ts';
import { secondsTo } from './traffic.ts';

/** Answers true once it has happened, or can't happen any more. */
type Act = (race: Race, time: number) => boolean;

export interface Script {
  step(race: Race, time: number): void;
}

const CAUTION_AFTER_SEC = 6;
/** Cars this near to each other can touch, as a part of the lap. */
export const TOUCHING = 0.001;
/** Laps that must be left for a caution and a restart. */
const CAUTION_LAPS = 5;
/** The first three are brought together for the last laps. */
const FINALE_LAPS = 3;

export function createScript(plan: Partial<Record<ScriptEvent, number>>): Script {
  const waiting = new Map(Object.entries(plan) as [ScriptEvent, number][]);
  let cautionAt: number | null = null;
  return {
    step(race, time) {
      if (cautionAt !== null && time >= cautionAt) {
        // Race control has been quicker: its caution was for the same accident.
        const isOut = time > cautionAt + 1;
        cautionAt = null;
        if (!isOut) race.startCaution(time, true);
        return;
      }
      const now = race.lapsTotal === null ? time - (race.greenAt ?? time) : race.laps - race.lapsLost;
      for (const [event, at] of waiting) {
        if (now < at || !acts[event](race, time)) continue;
        waiting.delete(event);
        if (event === 'contact' && race.inTrouble) cautionAt = time + CAUTION_AFTER_SEC;
      }
      bringTogether(race);
    },
  };
}

const acts: Record<ScriptEvent, Act> = {
  jumpStart(race, time) {
    const racer = carAt(race, 8);
    if (racer) penalise(racer, 0, time + 35);
    return true;
  },

  /** A lap a quarter of a second under the best. */
  fastestLap(race) {
    const racer = carAt(race, 6);
    if (!racer) return true;
    const best = Math.min(...race.racers.map((other) => race.times.of(other).bestSec ?? Infinity));
    // From its next crossing on; until then it waits for a free moment.
    const isAtLine = racer.dist - Math.floor(racer.dist) < 0.01;
    if (!isAtLine || !Number.isFinite(best)) return false;
    racer.isFlying = true;
    racer.form = (best - 0.25) / racer.lapSec - 1 - racer.skill - (0.02 * racer.tyreLaps) / racer.lapSec;
    return true;
  },

  /** Most stop within three laps, some stay out. */
  pitStops(race, time) {
    planStops(race, time, 0.7, 60);
    return true;
  },

  contact(race, time) {
    const left = race.lapsTotal === null ? Infinity : race.lapsTotal - race.laps;
    if (left < CAUTION_LAPS) return true;
    race.rivals ??= nearestPair(race);
    if (!race.rivals) return true;
    const [ahead, behind] = race.rivals;
    if (!isRacing(ahead) || !isRacing(behind)) {
      race.rivals = null;
      return false;
    }
    if (apart(ahead, behind) > TOUCHING) {
      chase(behind, ahead, time);
      return false;
    }
    for (const racer of race.rivals) addIncidents(racer, 4);
    race.happened.push({ kind: 'contact', time, carIdx: behind.carIdx, otherCarIdx: ahead.carIdx });
    race.upset(behind, 'hit', time);
    race.upset(ahead, 'crash', time);
    return true;
  },

  ignoredFlag(race) {
    const racer = carAt(race, Math.ceil(race.racers.length * 0.7));
    if (racer && race.racers.length > 4) racer.flag = 'black';
    return true;
  },

  disqualified(race) {
    const racer = race.racers.find((other) => other.flag === 'black' && !other.plan && !other.visit);
    if (racer) disqualify(race, racer);
    return true;
  },

  engine(race, time) {
    const racer = carAt(race, 9);
    if (!racer) return true;
    // Without power it rolls on for a while.
    race.befall(racer, [{ sec: 10, mps: 0.45 * racer.speedMps, brakingMps2: 4 }], time, () => {
      racer.effort = 0.45;
    });
    callIn(racer, 'retire', Infinity);
    return true;
  },

  repair(race, time) {
    const damaged = race.racers.find((racer) => racer.where === 'track' && racer.effort < 1 && !racer.visit);
    if (damaged) {
      damaged.flag = 'meatball';
      callIn(damaged, 'repair', 25);
    }
    const warned = carAt(race, 5);
    if (warned) {
      warned.flag = 'warning';
      warned.warnedUntil = time + 20;
    }
    return true;
  },

  /** It goes on by itself; the marshals wave yellow meanwhile. */
  spin(race, time) {
    const [, from = 0, to = 1] = race.event.sectorStarts;
    const racer = race.times.order.slice(3).find((other) => {
      const pct = other.dist - Math.floor(other.dist);
      return pct > from + 0.05 && pct < to - 0.05 && isRacing(other);
    });
    if (!racer) return race.racers.length < 5;
    addIncidents(racer, 2);
    race.happened.push({ kind: 'spin', time, carIdx: racer.carIdx });
    race.upset(racer, 'spin', time);
    race.yellowUntil = time + 8;
    return true;
  },

  driverSwaps(race, time) {
    for (const racer of race.racers) {
      if (racer.relief) racer.plan = { purpose: 'stop', at: time + 180 * racer.chance.pits(), boxSec: 45 };
    }
    return true;
  },

  rain(race, time) {
    race.rainsSince = time;
    planStops(race, time, 1, 100);
    return true;
  },
};

function planStops(race: Race, time: number, share: number, withinSec: number): void {
  const drawn = race.racers
    .filter((racer) => isRacing(racer) && !racer.plan)
    .map((racer) => ({ racer, lot: racer.chance.pits() }))
    .sort((a, b) => a.lot - b.lot);
  const most = share < 1 ? drawn.length - 1 : drawn.length;
  for (const { racer } of drawn.slice(0, Math.min(most, Math.ceil(share * drawn.length)))) {
    racer.plan = {
      purpose: 'stop',
      at: time + withinSec * racer.chance.pits(),
      boxSec: race.boxSec(racer),
    };
  }
}

export function isRacing(racer: Racer): boolean {
  return racer.where === 'track' && racer.effort === 1 && !racer.visit && !racer.trouble;
}

/** The car in that place, else the next one behind it that is racing without a worry. */
function carAt(race: Race, place: number): Racer | undefined {
  return race.times.order
    .slice(place - 1)
    .find((racer) => isRacing(racer) && !racer.plan && (racer.flag === 'none' || racer.flag === 'blue'));
}

/** The two cars that are closest on the road; the first places are spared where the field allows it. */
function nearestPair(race: Race): [ahead: Racer, behind: Racer] | null {
  const spared = race.racers.length > 8 ? 4 : 0;
  const able = race.times.order.slice(spared).filter((racer) => isRacing(racer) && racer.flag === 'none');
  let nearest: [Racer, Racer] | null = null;
  for (const ahead of able) {
    for (const behind of able) {
      if (ahead === behind || ahead.classIdx !== behind.classIdx) continue;
      if (secondsTo(behind, ahead) > behind.lapSec / 2) continue;
      if (!nearest || apart(ahead, behind) < apart(...nearest)) nearest = [ahead, behind];
    }
  }
  return nearest;
}

export function apart(one: Racer, other: Racer): number {
  const way = Math.abs(one.dist - other.dist) % 1;
  return Math.min(way, 1 - way);
}

export function chase(behind: Racer, ahead: Racer, time: number): void {
  behind.attack = { on: ahead, until: time + 1 };
  behind.isFlying = true;
  behind.form = ahead.skill + ahead.form - behind.skill - 0.03;
}

/** Nobody should miss the last laps: second and third close in on the leader. */
function bringTogether(race: Race): void {
  if (race.lapsTotal === null || race.lapsTotal - race.laps > FINALE_LAPS || race.isLastLap) return;
  const [leader, ...others] = race.times.order.slice(0, 3);
  if (!leader || !isRacing(leader)) return;
  for (const racer of others) {
    const behind = secondsTo(racer, leader);
    if (!isRacing(racer) || behind > racer.lapSec / 2) continue;
    racer.form = leader.skill + leader.form - racer.skill - Math.min(0.02, 0.02 * behind);
  }
}
