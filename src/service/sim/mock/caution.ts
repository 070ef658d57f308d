// A full-course caution: the field closes up, the pits open, lapped cars get a lap back, the restart.
import { paceFlag } from '#common/domain/enums.ts';
import type { MockEvent } from './events.ts';
import { PaceCar } from './pacing.ts';
import { callIn, pitEntry } from './pitLane.ts';
import { metresTo, type Racer } from './racer.ts';
import type { Random } from './random.ts';

/** The pits stay closed until the field had this long to close up. */
const CLOSING_SEC = 25;
/** The pits open when the first car has between half of this and all of it to go to the entry. */
const OPENING_M = 400;
/** Share of the cars on the lead lap that stop. */
const STOPPING = 0.6;
/** The line-up waits for cars in the pits, within reason. */
const FASTEST_STOPS_SEC = 15;
const SLOWEST_STOPS_SEC = 75;

export interface CautionOptions {
  event: MockEvent;
  /** All of the race, as they were placed when the caution came. */
  racers: readonly Racer[];
  time: number;
  chance: Random;
  boxSec(racer: Racer): number;
  hasStopped(racer: Racer): boolean;
}

export class Caution {
  readonly paceCar: PaceCar;
  readonly #options: CautionOptions;
  readonly #startedAt: number;
  #openedAt: number | null = null;
  #arePitsOpen = false;
  /** Laps behind the pace car once the field has passed the open pits. */
  #lapsLeft: number;
  #isLinedUp = false;

  constructor(options: CautionOptions) {
    const { event, racers, time } = options;
    this.#options = options;
    this.#startedAt = time;
    this.#lapsLeft = event.pacing.laps + 1;
    const running = racers.filter(isRunning).toSorted((a, b) => b.dist - a.dist);
    this.paceCar = new PaceCar(event, running[0]?.dist ?? 0, event.pacing.paceKph / 3.6);
    this.paceCar.pickUp(running);
  }

  get oneToGreen(): boolean {
    return this.#isLinedUp && this.#lapsLeft === 1;
  }

  get arePitsOpen(): boolean {
    return this.#arePitsOpen;
  }

  /** True at the restart. */
  step(time: number, sec: number): boolean {
    const { paceCar } = this;
    const { event, racers } = this.#options;
    const isAtLine = paceCar.step(sec);
    for (const racer of racers) {
      if (isRunning(racer)) paceCar.join(racer);
      else paceCar.leave(racer);
    }
    const [leader] = paceCar.line;
    if (!leader) return true;
    if (this.#openedAt === null) {
      if (time - this.#startedAt < CLOSING_SEC) paceCar.stayAheadOf(leader);
      else {
        const toEntry = metresTo(event.circuit, leader.dist, pitEntry(event));
        if (toEntry < OPENING_M && toEntry > OPENING_M / 2) this.openPits(time);
      }
      return false;
    }
    if (!this.#isLinedUp && this.#areStopsOver(time, this.#openedAt)) this.#lineUp();
    if (!isAtLine) return false;
    if (this.#lapsLeft === 1) return this.#isLinedUp;
    // The last lap begins only with a field that is lined up, or ends with it where it is the only one.
    if (this.#isLinedUp || this.#lapsLeft > event.pacing.laps) this.#lapsLeft -= 1;
    return false;
  }

  openPits(time: number): void {
    this.#arePitsOpen = true;
    if (this.#openedAt !== null) return;
    this.#openedAt = time;
    const able = this.paceCar.line.filter((racer) => !racer.visit && racer.effort === 1);
    const onLeadLap = able.filter((racer) => this.paceCar.lapsDown(racer) === 0);
    for (const racer of this.#whoStops(able, onLeadLap)) {
      callIn(racer, 'stop', racer.plan?.boxSec ?? this.#options.boxSec(racer));
      racer.plan = null;
    }

    const lapped = able.filter((racer) => !racer.visit && this.paceCar.lapsDown(racer) > 0);
    const oneDown = lapped.filter((racer) => this.paceCar.lapsDown(racer) === 1);
    const [freePass] = oneDown;
    for (const racer of lapped) {
      if (racer !== freePass) this.waveAround(racer);
      else {
        racer.paceFlags |= paceFlag.freePass;
        this.paceCar.waveAround(racer);
      }
    }
  }

  closePits(): void {
    this.#arePitsOpen = false;
    for (const racer of this.paceCar.line) if (!racer.visit?.isComing) racer.visit = null;
  }

  changeLaps(change: (laps: number) => number): void {
    this.#lapsLeft = Math.max(1, change(this.#lapsLeft));
  }

  waveAround(racer: Racer): void {
    racer.paceFlags |= paceFlag.wavedAround;
    this.paceCar.waveAround(racer);
  }

  sendToBack(racer: Racer): void {
    racer.paceFlags |= paceFlag.endOfLine;
    if (this.#isLinedUp) this.#lineUp();
  }

  /** Whoever had it planned, and most of those in front; first the ones that haven't been in yet. */
  #whoStops(able: readonly Racer[], onLeadLap: readonly Racer[]): Set<Racer> {
    const { chance, hasStopped } = this.#options;
    const chosen = onLeadLap
      .map((racer) => ({ racer, lot: chance() + (hasStopped(racer) ? 1 : 0) }))
      .sort((a, b) => a.lot - b.lot)
      .slice(0, Math.round(STOPPING * onLeadLap.length));
    return new Set([
      ...able.filter(({ plan }) => plan?.purpose === 'stop'),
      ...chosen.map(({ racer }) => racer),
    ]);
  }

  #areStopsOver(time: number, openedAt: number): boolean {
    const isStopping = this.#options.racers.some((racer) => racer.visit?.purpose === 'stop');
    return time >= openedAt + (isStopping ? SLOWEST_STOPS_SEC : FASTEST_STOPS_SEC);
  }

  /** The lead lap first, then who got a lap back, then who is still laps down, then the penalised. */
  #lineUp(): void {
    this.#isLinedUp = true;
    const { paceCar } = this;
    const group = (racer: Racer) => {
      if (racer.paceFlags & paceFlag.endOfLine || racer.effort < 1) return 3;
      if (paceCar.lapsDown(racer) > 0) return 2;
      return racer.paceFlags === 0 ? 0 : 1;
    };
    const order = paceCar.line.toSorted((a, b) => group(a) - group(b) || b.dist - a.dist);
    paceCar.lineUp(order, this.#options.event.pacing.doubleFile);
  }
}

function isRunning(racer: Racer): boolean {
  return racer.where === 'track' && !racer.visit?.isComing && racer.trouble?.kind !== 'crash';
}
