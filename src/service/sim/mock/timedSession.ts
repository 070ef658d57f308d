// Practice and qualifying: runs of a few hot laps, in and out of the garage, until the time is up.
import { callIn, type PitRules, stallAt } from './pitLane.ts';
import { putAt, type Racer } from './racer.ts';
import { randomFor, spread } from './random.ts';
import { free, moveRacer, type Run, type RunOptions, type SessionStatus } from './session.ts';
import { Timekeeping } from './timekeeping.ts';
import { type RoadOrder, stepTraffic } from './traffic.ts';

/**
 * Must differ from 1, because `#isTimed` takes an effort of exactly 1 as the sign of a lap that
 * counts.
 */
const OUT_LAP_EFFORT = 0.8;
const GARAGE_SEC = 20;
/** The cars leave one after another over this time. */
const RELEASE_SEC = 50;
/** One driver in five breaks off a lap. */
const BREAKS_OFF = 0.2;
/** Between the last lap time and the end of the session. */
const AFTER_SEC = 5;

interface Stint {
  hotLaps: number;
  /** The lap that the driver breaks off, −1 for none, and where. */
  brokenLap: number;
  brokenAt: number;
  lap: number;
}

export class TimedSession implements Run {
  readonly times: Timekeeping;
  readonly #options: RunOptions;
  readonly #rules: PitRules;
  readonly #road: RoadOrder;
  readonly #stints = new Map<Racer, Stint>();
  readonly #endSec: number;
  #time = 0;
  #doneAt: number | null = null;

  constructor(options: RunOptions) {
    const { event, session, racers, seed } = options;
    this.#options = options;
    this.#endSec = session.sec ?? 0;
    this.#rules = { event, carCount: racers.length, isWet: false };
    this.times = new Timekeeping(racers, event, false);
    this.#road = [...racers];
    const release = randomFor(seed, 'release');
    // Each racer draws his number once, before sorting, so the comparison stays consistent and the
    // same seed gives the same order.
    const order = racers.map((racer) => ({ racer, at: release() })).sort((a, b) => a.at - b.at);
    order.forEach(({ racer }, i) => {
      // Up to 25 cars leave 2 s apart; more cars share the 50 s. Ten cars go at 2 to 20 s, 26 cars
      // about 1.9 s apart.
      const boxSec = 2 + (i * Math.min(RELEASE_SEC, 2 * racers.length)) / racers.length;
      putAt(racer, event.circuit, stallAt(this.#rules, racer.carIdx));
      racer.where = 'stall';
      racer.visit = { purpose: 'garage', boxSec, isComing: false, stoppedAt: 0 };
    });
  }

  get isOver(): boolean {
    return this.#doneAt !== null && this.#time >= this.#doneAt + AFTER_SEC;
  }

  step(time: number): void {
    this.#time = time;
    const { event, racers } = this.#options;
    stepTraffic(this.#road, event.circuit, event.racing, { time, sec: 0.1, wetness: 0, isRace: false });
    for (const racer of racers) {
      const isOnLine = moveRacer(racer, free, this.times, time, this.#rules);
      if (racer.where === 'stall') this.#wait(racer);
      else if (racer.where === 'track') this.#drive(racer, isOnLine);
    }
    // When time is up, laps already being timed may be finished, but nobody waits for cars on an
    // out lap or on their way in.
    if (this.#doneAt === null && time >= this.#endSec && !racers.some((racer) => this.#isTimed(racer))) {
      this.#doneAt = time;
    }
  }

  status(): SessionStatus {
    const left = this.#endSec - this.#time;
    const isUp = left <= 0;
    return {
      flag: isUp ? 'checkered' : 'green',
      racePhase: this.#doneAt !== null ? 'cooldown' : isUp ? 'checkered' : 'racing',
      startLight: 'none',
      paceMode: null,
      hasPaceCar: false,
      oneToGreen: false,
      secRemaining: Math.max(0, left),
      lapsRemaining: null,
      wetness: 0,
      radioCarIdx: null,
      cautionFlags: 0,
      cautionLaps: 0,
      leadChanges: 0,
    };
  }

  /** On a lap whose time counts. */
  #isTimed(racer: Racer): boolean {
    return racer.where === 'track' && racer.effort === 1 && this.times.of(racer).lapStartedAt !== null;
  }

  /** Nobody goes out who couldn't start a lap any more. */
  #wait(racer: Racer): void {
    // Runs at each step in the stall. Dropping the stint makes `#drive` plan a new one on the next
    // outing, and clearing the lap start keeps garage time out of a lap.
    this.#stints.delete(racer);
    racer.effort = OUT_LAP_EFFORT;
    this.times.of(racer).lapStartedAt = null;
    const outLapSec = racer.lapSec / OUT_LAP_EFFORT;
    // A lap of 100 s means an out lap of 125 s: with 120 s left, the car stays in for good.
    if (racer.visit && this.#time + outLapSec > this.#endSec) racer.visit.boxSec = Infinity;
  }

  #drive(racer: Racer, isOnLine: boolean): void {
    const stint = this.#stints.get(racer) ?? this.#plan(racer);
    // A car that has been called in has its plan behind it and is left alone until it stands in
    // the stall.
    if (racer.visit) return;
    if (isOnLine) {
      // The out lap is lap 0. With three hot laps, the first three crossings each begin one and
      // the fourth calls the car in.
      stint.lap += 1;
      racer.form = this.#options.event.racing.form * spread(racer.chance.form);
      const isLast = stint.lap > stint.hotLaps || this.#time >= this.#endSec;
      racer.effort = isLast ? OUT_LAP_EFFORT : 1;
      if (isLast) callIn(racer, 'garage', GARAGE_SEC);
    } else if (stint.lap === stint.brokenLap && racer.dist - Math.floor(racer.dist) > stint.brokenAt) {
      // Less effort also makes the lap untimed, so a broken-off lap doesn't hold up the end of the
      // session.
      racer.effort = OUT_LAP_EFFORT;
      callIn(racer, 'garage', GARAGE_SEC);
    }
  }

  #plan(racer: Racer): Stint {
    const random = racer.chance.pits;
    const [fewest, most] = this.#options.event.hotLaps;
    // Both ends are included: from 2 to 4, a draw of 0.1 gives 2 and one of 0.9 gives 4.
    const hotLaps = fewest + Math.floor(random() * (most - fewest + 1));
    const breaks = random() < BREAKS_OFF;
    // Only the second lap is broken off, so one hot lap comes before it. As `lap` starts at 0, −1
    // never matches.
    const brokenLap = breaks && hotLaps > 1 ? 2 : -1;
    const stint = { hotLaps, brokenLap, brokenAt: 0.4 + 0.4 * random(), lap: 0 };
    this.#stints.set(racer, stint);
    return stint;
  }
}
