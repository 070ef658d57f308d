// One race weekend, simulated in steps of a tenth of a second. The same options give the same weekend.
import type { SimState } from '#common/domain/live/simState.ts';
import type { RawFrame, RawIdentity, RawResultBlock, RawResultRow } from '../types.ts';
import { longNames, mockDriver, mockSecondDriver } from './drivers.ts';
import { type MockEvent, type MockSession, watchTrackLimits } from './events.ts';
import type { Mishap } from './mishaps.ts';
import { Race } from './race.ts';
import { newRacer, type Racer } from './racer.ts';
import { randomFor } from './random.ts';
import { rawCar, stateFields, venueFields } from './readings.ts';
import { type Run, STEP_SEC } from './session.ts';
import { TimedSession } from './timedSession.ts';

export interface WeekendOptions {
  event: MockEvent;
  carCount: number;
  seed: number;
  subSessionId: number;
  paintUrl(custId: number): string | null;
  /** For its races. */
  mishaps?: readonly Mishap[];
  /** Laps are deleted, whatever the event. */
  trackLimits?: boolean;
}

/**
 * Call `step` to move the weekend on by one tenth of a second and `frame` to read it. Each session
 * has its own run and its own racer objects, so nothing taken from `run` or `racers` may be kept
 * across a change of session; `steps`, the qualifying result and the result blocks carry on.
 */
export class MockWeekend {
  readonly event: MockEvent;
  readonly subSessionId: number;
  run: Run;
  /**
   * In grid order for a race that follows another session, else by car index.
   */
  racers: readonly Racer[];
  /** The same as simulators list them. */
  #listed: readonly Racer[];
  time = 0;
  /** Steps since the weekend began. */
  steps = 0;
  readonly #options: WeekendOptions;
  readonly #venue: Partial<SimState>;
  #sessionNum = 0;
  #isOver = false;
  /**
   * Empty until a qualifying session has ended, then part of each later frame.
   */
  #qualifying: RawFrame['qualifying'] = [];
  #blocks: readonly RawResultBlock[];
  /**
   * Revision of the times that `#blocks` shows. Revisions count from 0, so −1 matches none and
   * forces a new table.
   */
  #shownRevision = -1;

  constructor(options: WeekendOptions) {
    this.#options = options;
    this.event = options.event;
    this.#venue = venueFields(options.event);
    this.subSessionId = options.subSessionId;
    this.#blocks = this.event.sessions.map(({ name, kind }, sessionNum) => ({
      sessionNum,
      name,
      subType: '',
      kind,
      warmup: false,
      rows: [],
    }));
    const carIdxs = Array.from({ length: options.carCount }, (_, carIdx) => carIdx);
    // `#newField` reads the options, the event and the session number, and `#newRun` reads the
    // racers, so this order has to stay.
    this.racers = this.#newField(carIdxs);
    this.#listed = this.racers;
    this.run = this.#newRun();
  }

  get sessionNum(): number {
    return this.#sessionNum;
  }

  get session(): MockSession {
    // The cast holds while the event has at least one session, because `nextSession` stops at the
    // last index.
    return this.event.sessions[this.#sessionNum] as MockSession;
  }

  get race(): Race | null {
    return this.run instanceof Race ? this.run : null;
  }

  /** The cool-down of the last session has ended. */
  get isOver(): boolean {
    return this.#isOver;
  }

  step(): void {
    // The change waits for the step after the run's end, so a frame of the finished session can
    // still be read in between.
    if (this.run.isOver) this.nextSession();
    this.steps += 1;
    // Rounding keeps float errors from adding up: 0.2 + 0.1 gives 0.30000000000000004, which
    // becomes 0.3 again.
    this.time = Math.round((this.time + STEP_SEC) * 10) / 10;
    this.run.step(this.time);
  }

  nextSession(): void {
    // Writes the final table without waiting for a tenth step. It has to come first, as it reads
    // the run and the session number that are replaced below.
    this.#showResults();
    if (this.session.kind === 'qualifying') {
      // Reading `order` sorts the cars and refreshes their places. In qualifying, a car without a
      // counted lap has place 0.
      this.#qualifying = this.run.times.order.map((racer) => {
        const { place, classPlace, bestSec } = this.run.times.of(racer);
        return { carIdx: racer.carIdx, place, classPlace, bestSec };
      });
    }
    if (this.#sessionNum === this.event.sessions.length - 1) {
      this.#isOver = true;
      return;
    }
    // Cars still there sort first, then those that left, then the disqualified. The sort is
    // stable, so each group keeps its finishing order.
    const isLast = ({ disqualified, hasLeft }: Racer) => (disqualified ? 2 : Number(hasLeft));
    const classified = this.run.times.order.toSorted((a, b) => isLast(a) - isLast(b));
    const order = classified.map((racer) => racer.carIdx);
    this.#sessionNum += 1;
    const { kind, inverted = 0 } = this.session;
    // With `inverted` 3, the order 7, 2, 5, 9 becomes 5, 2, 7, 9; with 0 it stays as it was.
    const grid = [...order.slice(0, inverted).reverse(), ...order.slice(inverted)];
    // Cars that left or were disqualified get a new racer too.
    this.racers = this.#newField(kind === 'race' ? grid : order.toSorted((a, b) => a - b));
    this.#listed = this.racers.toSorted((a, b) => a.carIdx - b.carIdx);
    this.time = 0;
    this.#shownRevision = -1;
    this.run = this.#newRun();
  }

  /**
   * Tables are renewed only by a frame taken at a multiple of ten steps: after a change at step
   * 57, the frame of step 60 is the first to show it.
   */
  frame(): RawFrame {
    // Result tables come a little later than the places, as a simulator sends them.
    if (this.run.times.revision !== this.#shownRevision && this.steps % 10 === 0) this.#showResults();
    const status = this.run.status();
    const isRace = this.session.kind === 'race';
    return {
      state: {
        ...stateFields(this.#venue, this.event, this.session, status),
        sessionTime: this.time,
        sessionNum: this.#sessionNum,
        subSessionId: this.subSessionId,
        paceCarIdx: status.hasPaceCar ? this.#options.carCount : null,
      },
      sessionName: this.session.name,
      sessionSubType: '',
      blocks: this.#blocks as RawResultBlock[],
      qualifying: this.#qualifying,
      simStats: isRace
        ? {
            leadChanges: status.leadChanges,
            cautionFlags: status.cautionFlags,
            cautionLaps: status.cautionLaps,
          }
        : null,
      // Simulators go on naming who has left: he keeps his laps, and after the flag his place.
      cars: this.#listed.map((racer) => rawCar(racer, this.event, this.run.times)),
    };
  }

  #newRun(): Run {
    const { session, racers } = this;
    const { mishaps = [], trackLimits } = this.#options;
    // A copy, so that the event given in the options stays unchanged.
    const event = trackLimits ? { ...this.event, deletesLap: watchTrackLimits } : this.event;
    // The session number in the seed gives each session its own chances, yet the same ones
    // whenever the weekend is run again.
    const options = { event, session, racers, seed: `${this.#options.seed}:${this.#sessionNum}`, mishaps };
    return session.kind === 'race' ? new Race(options) : new TimedSession(options);
  }

  #newField(carIdxs: readonly number[]): Racer[] {
    const { event } = this;
    const { seed } = this.#options;
    return carIdxs.map((carIdx) => {
      const classIdx = event.classOf(carIdx);
      const lapSec = event.classes[classIdx]?.lapSec ?? 60;
      // Drawn without the session number, so a driver is equally good all weekend.
      const talent = randomFor(seed, 'skill', carIdx)();
      const racer = newRacer({
        seed: `${seed}:${this.#sessionNum}`,
        who: this.#identity(carIdx, mockDriver(carIdx, event.longNames ? longNames : undefined)),
        classIdx,
        lapSec,
        skill: event.racing.skill * talent,
      });
      // With two classes, cars 0, 1, 6, 7, 12 and 13 have a second driver, and so on.
      const swaps = event.teamRacing && Math.floor(carIdx / event.classes.length) % 3 === 0;
      if (swaps) {
        const second = this.#identity(carIdx, mockSecondDriver(carIdx));
        // He qualifies the car, and takes it over in the race.
        if (this.session.kind === 'race') racer.relief = second;
        else racer.who = second;
      }
      return racer;
    });
  }

  #identity(carIdx: number, driver: ReturnType<typeof mockDriver>): RawIdentity {
    const { event } = this;
    // Undefined if the event has no such class; the fields below then fall back to 0, an empty
    // string or null.
    const car = event.classes[event.classOf(carIdx)];
    return {
      carIdx,
      carNumber: driver.carNumber,
      driverName: driver.name,
      custId: driver.custId,
      teamName: event.teamRacing ? driver.crew : driver.team,
      carId: car?.carId ?? 0,
      carPath: car?.carPath ?? '',
      paintUrl: this.#options.paintUrl(driver.custId),
      classId: car?.id ?? 0,
      className: car?.name ?? '',
      classColor: car?.color ?? '',
      classLapSec: car?.lapSec ?? null,
      iRating: driver.iRating,
      licString: driver.licString,
      country: driver.country,
      incidentCount: 0,
    };
  }

  /** A new list each time; the tables of other sessions stay the same objects. */
  #showResults(): void {
    this.#shownRevision = this.run.times.revision;
    // `order` has to be read before the rows are made: it sorts when needed and writes the places,
    // which `of` alone doesn't.
    const rows = this.run.times.order.map((racer) => this.#resultRow(racer));
    this.#blocks = this.#blocks.map((block) =>
      block.sessionNum === this.#sessionNum ? { ...block, rows } : block,
    );
  }

  /**
   * A missing team or country leaves its key out instead of sending null. The gap is null outside
   * races.
   */
  #resultRow(racer: Racer): RawResultRow {
    const { carIdx, who, disqualified } = racer;
    const times = this.run.times.of(racer);
    return {
      position: times.place,
      classPosition: times.classPlace,
      carIdx,
      custId: who.custId,
      carNumber: who.carNumber,
      driverName: who.driverName,
      ...(who.teamName !== null && { teamName: who.teamName }),
      ...(who.country !== null && { country: who.country }),
      classId: who.classId,
      className: who.className,
      classColor: who.classColor,
      lapsComplete: this.run.times.laps(racer),
      bestLapTimeSec: times.bestSec,
      lastSec: times.lastSec,
      ...(times.isLastDeleted && { lastLapDeleted: true }),
      bestLapNum: times.bestLap,
      timeSec: this.run.times.gapSec(racer),
      dsq: disqualified,
      disconnected: racer.hasLeft,
    };
  }
}
