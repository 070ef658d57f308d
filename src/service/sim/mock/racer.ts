// One car of the simulated race, and how it moves.
import type { CarFlag } from '#common/domain/enums.ts';
import type { RawIdentity } from '../types.ts';
import { type Random, randomFor } from './random.ts';
import { type Circuit, distAt, phaseAt, speedAt } from './track.ts';

/** "halted": it stands on the track; "gone": out of the simulator's world. */
export type Whereabouts = 'track' | 'pitRoad' | 'stall' | 'halted' | 'gone';

export interface PitVisit {
  purpose: 'stop' | 'penalty' | 'repair' | 'retire' | 'garage';
  /** Time in the stall; 0 drives through. */
  boxSec: number;
  /** It is near enough to slow down for the entry. */
  isComing: boolean;
  stoppedAt: number | null;
}

export type Ground = 'asphalt' | 'grass' | 'wall';

/** What stops or slows a car on the track, since when. */
export type Trouble =
  | { kind: 'hit' | 'crash' | 'spin'; at: number }
  | { kind: 'mishap'; at: number; course: readonly Phase[]; whenOver?: (time: number) => void };

/** One part of a mishap: the car brakes down to that speed, and is held there. */
export interface Phase {
  sec: number;
  mps: number;
  brakingMps2: number;
  ground?: Ground;
}

export interface Racer {
  readonly carIdx: number;
  readonly classIdx: number;
  readonly lapSec: number;
  readonly chance: { form: Random; attack: Random; pits: Random };
  who: RawIdentity;
  /** The driver who takes over at the next stop. */
  relief: RawIdentity | null;
  /** What the driver and this lap lose against the class's lap time, as shares of it. */
  skill: number;
  form: number;
  tyreLaps: number;
  tyre: 'M' | 'W';

  /** Laps since the start line, below 0 before it. */
  dist: number;
  /** The same in shares of the lap time. */
  phase: number;
  speedMps: number;
  /** Laps a second at racing speed, as traffic allows. */
  rate: number;
  where: Whereabouts;
  /** Share of the racing speed that it drives at. */
  effort: number;
  /** Still gaining the speed that it lost. */
  isSlowed: boolean;
  ground: Ground;
  visit: PitVisit | null;

  attack: { on: Racer; until: number } | null;
  restsUntil: number;
  /** The car that passed it last, and until when it lets that go. */
  yields: { to: Racer; until: number } | null;

  /** On a lap that nobody may spoil. */
  isFlying: boolean;
  trouble: Trouble | null;
  /** A stop that the crew has planned, and a penalty that the driver will serve. */
  plan: { purpose: 'stop' | 'penalty'; at: number; boxSec: number } | null;

  flag: CarFlag;
  warnedUntil: number;
  fastRepairs: number;
  disqualified: boolean;
  /** Race control has removed him for the rest of this session. */
  hasLeft: boolean;
  paceFlags: number;
  paceSlot: { line: number; row: number } | null;
}

/** Metres from one point of the lap on to the next place with that lap fraction. */
export function metresTo(circuit: Circuit, from: number, pct: number): number {
  const ahead = pct - from;
  return (ahead - Math.floor(ahead)) * circuit.lengthM;
}

export interface RacerOptions {
  seed: string;
  who: RawIdentity;
  classIdx: number;
  lapSec: number;
  skill: number;
}

export function newRacer({ seed, who, classIdx, lapSec, skill }: RacerOptions): Racer {
  const { carIdx } = who;
  return {
    carIdx,
    classIdx,
    lapSec,
    chance: {
      form: randomFor(seed, 'form', carIdx),
      attack: randomFor(seed, 'attack', carIdx),
      pits: randomFor(seed, 'pits', carIdx),
    },
    who,
    relief: null,
    skill,
    form: 0,
    tyreLaps: 0,
    tyre: 'M',
    dist: 0,
    phase: 0,
    speedMps: 0,
    rate: 1 / lapSec,
    where: 'stall',
    effort: 1,
    isSlowed: false,
    ground: 'asphalt',
    visit: null,
    attack: null,
    restsUntil: 0,
    yields: null,
    isFlying: false,
    trouble: null,
    plan: null,
    flag: 'none',
    warnedUntil: 0,
    fastRepairs: 0,
    disqualified: false,
    hasLeft: false,
    paceFlags: 0,
    paceSlot: null,
  };
}

export function addIncidents(racer: Racer, points: number): void {
  racer.who = { ...racer.who, incidentCount: (racer.who.incidentCount ?? 0) + points };
}

export function putAt(racer: Racer, circuit: Circuit, dist: number): void {
  racer.dist = dist;
  racer.phase = phaseAt(circuit, dist);
}

/** Drives on for a moment: as fast as traffic allows, unless something else limits the speed. */
export function driveOn(
  racer: Racer,
  circuit: Circuit,
  limitMps: number,
  brakingMps2: number,
  sec: number,
): void {
  const phase = racer.phase + racer.rate * racer.effort * sec;
  const free = distAt(circuit, phase);
  const freeMps = ((free - racer.dist) * circuit.lengthM) / sec;
  let speed = freeMps;
  if (limitMps < freeMps) {
    speed = Math.min(freeMps, Math.max(limitMps, racer.speedMps - brakingMps2 * sec));
    racer.isSlowed = true;
  }
  const gained = racer.speedMps + GAIN_MPS2 * sec;
  if (racer.isSlowed && speed > gained) speed = gained;
  else if (speed === freeMps) racer.isSlowed = false;

  racer.speedMps = speed;
  if (speed === freeMps) {
    racer.dist = free;
    racer.phase = phase;
  } else putAt(racer, circuit, racer.dist + (speed * sec) / circuit.lengthM);
}

/** How fast a car gets up to racing speed again. */
const GAIN_MPS2 = 9;

export function isAtSpeed(racer: Racer, circuit: Circuit): boolean {
  return racer.speedMps > 0.6 * speedAt(circuit, racer.dist, racer.lapSec);
}
