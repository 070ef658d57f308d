// How cars race each other: the tow, following, and passes that take a while and may fail.
import type { RacingStyle } from './events.ts';
import { isAtSpeed, type Racer } from './racer.ts';
import type { Circuit } from './track.ts';

/** A car right behind another one drives this share of its speed. */
const CLOSEST_PACE = 0.985;
/** Chance of an attack grows by this with each share of speed that the attacker has in hand. */
const ADVANTAGE = 200;
const ATTACK_SEC = 12;
const REST_SEC = 4;
/** Loss a lap on older tyres, in seconds. */
const TYRE_WEAR_SEC = 0.02;

/** The cars by their place on the lap, kept from step to step because it hardly changes. */
export type RoadOrder = Racer[];

export interface Conditions {
  time: number;
  sec: number;
  /** From 0 dry to 1 soaked. */
  wetness: number;
  /** Hot laps: everybody gets out of the way. */
  isRace: boolean;
}

/** Writes into every car how fast it may go now. */
export function stepTraffic(
  order: RoadOrder,
  circuit: Circuit,
  style: RacingStyle,
  conditions: Conditions,
): void {
  sortByRoad(order);
  order.forEach((racer, i) => {
    if (racer.where !== 'track') return;
    const rate = freeRate(racer, conditions);
    const ahead = conditions.isRace && !racer.isFlying ? carAhead(order, i, circuit) : null;
    racer.rate = ahead ? raceAgainst(racer, ahead, rate, style, conditions) : rate;
  });
}

/** Seconds from one car to the next one's place on the lap, at the first one's pace. */
export function secondsTo(racer: Racer, ahead: Racer): number {
  const way = ahead.phase - racer.phase;
  return (way - Math.floor(way)) * racer.lapSec;
}

function freeRate(racer: Racer, { wetness }: Conditions): number {
  const wear = (TYRE_WEAR_SEC * racer.tyreLaps) / racer.lapSec;
  const rain = wetness * (racer.tyre === 'W' ? 0.07 : 0.16) + (racer.tyre === 'W' ? 0.05 * (1 - wetness) : 0);
  return 1 / (racer.lapSec * (1 + racer.skill + racer.form + wear + rain));
}

function raceAgainst(
  racer: Racer,
  ahead: Racer,
  free: number,
  style: RacingStyle,
  { time, sec }: Conditions,
): number {
  const gap = secondsTo(racer, ahead);
  const towed = free * (1 + style.tow * Math.max(0, 1 - gap / style.towSec));
  if (racer.attack) {
    if (isAttackOver(racer, racer.attack, style, time)) endAttack(racer, racer.attack.on, style, time);
    else {
      const passing = towed * (1 + style.passing);
      return gap < style.followingSec ? Math.min(passing, follow(ahead, gap, style)) : passing;
    }
  }
  if (gap >= style.followingSec) return towed;

  const advantage = Math.max(0, towed / (ahead.rate * ahead.effort) - 1);
  const chance = style.attack * (1 + ADVANTAGE * advantage) * sec;
  const mayAttack = time >= racer.restsUntil && !(racer.yields?.to === ahead && time < racer.yields.until);
  if (mayAttack && racer.chance.attack() < chance) {
    racer.attack = { on: ahead, until: time + ATTACK_SEC };
    ahead.yields = { to: racer, until: time + ATTACK_SEC + style.strikeBackSec };
    return towed * (1 + style.passing);
  }
  return Math.min(towed, follow(ahead, gap, style));
}

function follow(ahead: Racer, gap: number, style: RacingStyle): number {
  const share = CLOSEST_PACE + (1 - CLOSEST_PACE) * (gap / style.followingSec);
  return ahead.rate * ahead.effort * share;
}

function isAttackOver(
  racer: Racer,
  { on, until }: NonNullable<Racer['attack']>,
  style: RacingStyle,
  time: number,
): boolean {
  const lead = secondsTo(on, racer);
  return time >= until || on.where !== 'track' || (lead >= style.followingSec && lead < racer.lapSec / 2);
}

function endAttack(racer: Racer, passed: Racer, style: RacingStyle, time: number): void {
  racer.attack = null;
  racer.restsUntil = time + REST_SEC;
  if (passed.yields?.to === racer) passed.yields.until = time + style.strikeBackSec;
}

/** The next car that holds this one up: not the one it is passing, nor one that leaves the racing line. */
function carAhead(order: RoadOrder, from: number, circuit: Circuit): Racer | null {
  const racer = order[from];
  for (let step = 1; step < order.length; step++) {
    const ahead = order[(from - step + order.length) % order.length];
    if (!ahead || ahead === racer?.attack?.on || ahead.where !== 'track') continue;
    if (ahead.visit?.isComing || ahead.effort < 0.85 || !isAtSpeed(ahead, circuit)) continue;
    return ahead;
  }
  return null;
}

/** The first one is the nearest to the end of the lap. */
function sortByRoad(order: RoadOrder): void {
  const onLap = (racer: Racer) => racer.phase - Math.floor(racer.phase);
  for (let i = 1; i < order.length; i++) {
    const racer = order[i];
    if (!racer) continue;
    const place = onLap(racer);
    let to = i;
    while (to > 0) {
      const before = order[to - 1];
      if (!before || onLap(before) >= place) break;
      order[to] = before;
      to--;
    }
    order[to] = racer;
  }
}
