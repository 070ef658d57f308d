// The field behind the pace car: before the start, and from a caution to its restart.
import type { MockEvent } from './events.ts';
import { metresTo, type Racer } from './racer.ts';
import { speedAt } from './track.ts';

const LEADER_BEHIND_M = 60;
const ROW_M = 14;
/** The outside car of a row is this much further back, so that places stay clear. */
const OUTSIDE_M = 4;
/** Speed added for each metre that a car is behind its slot. */
const CLOSING = 0.35;
const PACE_CAR_GAIN = 5;
/** A car this little ahead of its slot falls back; one further ahead drives around to it. */
const FALL_BACK_LAPS = 0.02;
/** From here on a car may go faster to reach the others in time. */
const FAR_BACK_LAPS = 0.2;

interface Slot {
  metres: number;
  /** Laps that the car is behind the first ones, and stays. */
  lapsDown: number;
}

export class PaceCar {
  dist: number;
  speedMps: number;
  /** From the pace car back. */
  line: readonly Racer[] = [];
  readonly #event: MockEvent;
  readonly #slots = new Map<Racer, Slot>();

  constructor(event: MockEvent, leaderDist: number, speedMps: number) {
    this.#event = event;
    this.dist = leaderDist + LEADER_BEHIND_M / event.circuit.lengthM;
    this.speedMps = speedMps;
  }

  /** True when the first car behind it comes to the start line. */
  step(sec: number): boolean {
    const { circuit, pacing, classes } = this.#event;
    const corner = 0.8 * speedAt(circuit, this.dist, classes[0]?.lapSec ?? 60);
    const wanted = Math.min(pacing.paceKph / 3.6, corner);
    this.speedMps = Math.min(wanted, this.speedMps + PACE_CAR_GAIN * sec);
    const behind = LEADER_BEHIND_M / circuit.lengthM;
    const before = Math.floor(this.dist - behind);
    this.dist += (this.speedMps * sec) / circuit.lengthM;
    return Math.floor(this.dist - behind) > before;
  }

  /** It never lets the first car get nearer than its distance, however fast that one arrives. */
  stayAheadOf(leader: Racer): void {
    this.dist = Math.max(this.dist, leader.dist + LEADER_BEHIND_M / this.#event.circuit.lengthM);
  }

  /** All cars in the order in which they come along behind it. */
  pickUp(racers: readonly Racer[]): void {
    const behind = (racer: Racer) => metresTo(this.#event.circuit, racer.dist, this.dist % 1);
    this.#setLine(racers.toSorted((a, b) => behind(a) - behind(b)));
  }

  /** Two by two, or one by one; those that stand nowhere yet find a slot. */
  lineUp(order: readonly Racer[], doubleFile: boolean): void {
    order.forEach((racer, i) => {
      racer.paceSlot = doubleFile ? { line: i % 2, row: Math.floor(i / 2) } : { line: 0, row: i };
    });
    this.#setLine(order);
  }

  join(racer: Racer): void {
    if (!this.#slots.has(racer)) this.#setLine([...this.line, racer]);
  }

  leave(racer: Racer): void {
    if (!this.#slots.delete(racer)) return;
    this.#setLine(this.line.filter((other) => other !== racer));
  }

  lapsDown(racer: Racer): number {
    return this.#slots.get(racer)?.lapsDown ?? 0;
  }

  /** The car gets a lap back: it drives around the track to the end of the line. */
  waveAround(racer: Racer): void {
    const slot = this.#slots.get(racer);
    if (!slot || slot.lapsDown === 0) return;
    slot.lapsDown -= 1;
    this.#setLine([...this.line.filter((other) => other !== racer), racer]);
  }

  /** The speed at which the car takes up its slot and keeps it. */
  limit(racer: Racer): number {
    const slot = this.#slots.get(racer);
    const { circuit, pacing } = this.#event;
    if (!slot) return pacing.catchUpKph / 3.6;
    const left = this.#metresLeft(racer, slot);
    const isFarBack = left > FAR_BACK_LAPS * circuit.lengthM;
    const most = (isFarBack ? pacing.farBackKph : pacing.catchUpKph) / 3.6;
    return Math.min(most, Math.max(0, this.speedMps + CLOSING * left));
  }

  #metresLeft(racer: Racer, slot: Slot): number {
    return (this.dist - slot.lapsDown - racer.dist) * this.#event.circuit.lengthM - slot.metres;
  }

  #setLine(line: readonly Racer[]): void {
    this.line = line;
    line.forEach((racer, i) => {
      const { line: file, row } = racer.paceSlot ?? { line: 0, row: i };
      const metres = LEADER_BEHIND_M + ROW_M * row + OUTSIDE_M * file;
      const known = this.#slots.get(racer);
      if (known) known.metres = metres;
      else {
        const behind = this.dist - metres / this.#event.circuit.lengthM - racer.dist;
        this.#slots.set(racer, { metres, lapsDown: Math.max(0, Math.floor(behind + FALL_BACK_LAPS)) });
      }
    });
  }
}

/** How far behind the line a car stands on the grid, in laps. */
export function gridDist({ circuit }: MockEvent, slot: number): number {
  return -(10 + ROW_M * Math.floor(slot / 2) + OUTSIDE_M * (slot % 2)) / circuit.lengthM;
}
