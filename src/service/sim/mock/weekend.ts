// One race weekend, simulated in steps of a tenth of a second. The same options give the same weekend.
import type { SimState } from '../../../common/domain/live/simState.ts';
import type { RawCar, RawFrame, RawIdentity, RawResultBlock, RawResultRow } from '../types.ts';
import { mockDriver, mockSecondDriver } from './drivers.ts';
import type { MockEvent, MockSession } from './events.ts';
import { isApproaching } from './pitLane.ts';
import { Race } from './race.ts';
import { newRacer, type Racer } from './racer.ts';
import { randomFor } from './random.ts';
import { type Run, STEP_SEC } from './session.ts';
import { TimedSession } from './timedSession.ts';
import { sliceAt, speedAt } from './track.ts';

export interface WeekendOptions {
  event: MockEvent;
  carCount: number;
  seed: number;
  subSessionId: number;
  paintUrl(custId: number): string | null;
}

/** Simulator ids of the made-up league that the weekends belong to. */
export const MOCK_LEAGUE_ID = 10001;

const SURFACE = { asphalt: 1, grass: 12 } as const;
/** The speed at which each gear begins, in m/s. */
const GEARS = [0, 14, 24, 35, 48, 62] as const;
const STEERING_RATIO = 34;

export class MockWeekend {
  readonly event: MockEvent;
  readonly subSessionId: number;
  run: Run;
  racers: readonly Racer[];
  time = 0;
  /** Steps since the weekend began. */
  steps = 0;
  readonly #options: WeekendOptions;
  #sessionNum = 0;
  #isOver = false;
  #qualifying: RawFrame['qualifying'] = [];
  #blocks: readonly RawResultBlock[];
  #shownRevision = -1;

  constructor(options: WeekendOptions) {
    this.#options = options;
    this.event = options.event;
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
    this.racers = this.#newField(carIdxs);
    this.run = this.#newRun();
  }

  get sessionNum(): number {
    return this.#sessionNum;
  }

  get session(): MockSession {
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
    if (this.run.isOver) this.nextSession();
    this.steps += 1;
    this.time = Math.round((this.time + STEP_SEC) * 10) / 10;
    this.run.step(this.time);
  }

  nextSession(): void {
    this.#showResults();
    if (this.session.kind === 'qualifying') {
      this.#qualifying = this.run.times.order.map((racer) => {
        const { place, classPlace, bestSec } = this.run.times.of(racer);
        return { carIdx: racer.carIdx, place, classPlace, bestSec };
      });
    }
    if (this.#sessionNum === this.event.sessions.length - 1) {
      this.#isOver = true;
      return;
    }
    const order = this.run.times.order.map((racer) => racer.carIdx);
    this.#sessionNum += 1;
    const { kind, inverted = 0 } = this.session;
    const grid = [...order.slice(0, inverted).reverse(), ...order.slice(inverted)];
    this.racers = this.#newField(kind === 'race' ? grid : order.toSorted((a, b) => a - b));
    this.time = 0;
    this.#shownRevision = -1;
    this.run = this.#newRun();
  }

  frame(): RawFrame {
    // Result tables come a little later than the places, as a simulator sends them.
    if (this.run.times.revision !== this.#shownRevision && this.steps % 10 === 0) this.#showResults();
    const status = this.run.status();
    const isRace = this.session.kind === 'race';
    return {
      state: this.#state(status),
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
      cars: this.racers.toSorted((a, b) => a.carIdx - b.carIdx).map((racer) => this.#car(racer)),
    };
  }

  #state(status: ReturnType<Run['status']>): Partial<SimState> {
    const { event, session } = this;
    const { weather } = event;
    const isSoaked = status.wetness > 0;
    return {
      sessionTime: this.time,
      sessionNum: this.#sessionNum,
      subSessionId: this.subSessionId,
      sessionKind: session.kind,
      trackName: event.trackName,
      trackId: event.trackId,
      trackType: event.trackType,
      trackCategory: event.trackCategory,
      trackCity: event.trackCity,
      trackCountry: event.trackCountry,
      trackLengthM: event.circuit.lengthM,
      trackNumTurns: event.turns.length,
      seriesId: event.seriesId,
      weekendLeagueId: MOCK_LEAGUE_ID,
      raceAdmin: 'yes',
      teamRacing: event.teamRacing,
      maxDriversPerCar: event.teamRacing ? 2 : 1,
      flag: status.flag,
      startLight: status.startLight,
      paceMode: status.paceMode,
      paceCarIdx: status.hasPaceCar ? this.#options.carCount : null,
      oneToGreen: status.oneToGreen,
      ...weather,
      trackTempC: weather.trackTempC - 4 * status.wetness,
      trackWetness: 1 + Math.round(4 * status.wetness),
      skies: isSoaked ? 3 : weather.skies,
      precipitation: isSoaked ? 0.4 : 0,
      fogLevel: 0,
      weatherDeclaredWet: isSoaked,
      isTimedSession: session.laps === null,
      standingStart: event.standingStart,
      sessionLapsTotal: session.laps,
      sessionLapsRemaining: status.lapsRemaining,
      sessionTimeRemainingSec: status.secRemaining,
      countdownBinding: session.laps === null ? 'time' : 'laps',
      racePhase: status.racePhase,
      radioTransmitCarIdx: status.radioCarIdx,
      sectorStartPct: [...event.sectorStarts],
    };
  }

  #car(racer: Racer): RawCar {
    const { event, run } = this;
    const times = run.times.of(racer);
    const { circuit } = event;
    const isGone = racer.where === 'gone';
    const { gear, rpm } = gearing(racer);
    return {
      who: racer.who,
      pct: racer.dist - Math.floor(racer.dist),
      laps: run.times.laps(racer),
      loc: this.#loc(racer),
      onPitRoad: racer.where === 'pitRoad' || racer.where === 'stall',
      place: times.place,
      classPlace: times.classPlace,
      gapSec: run.times.gapSec(racer),
      intoLapSec: isGone ? null : (racer.phase - Math.floor(racer.phase)) * racer.lapSec,
      lastSec: times.lastSec,
      bestSec: times.bestSec,
      bestLapNum: times.bestLap,
      speedKph: isGone ? null : racer.speedMps * 3.6,
      flag: racer.flag,
      paceFlags: racer.paceFlags || null,
      paceLine: racer.paceSlot?.line ?? null,
      paceRow: racer.paceSlot?.row ?? null,
      surface: racer.onGrass ? SURFACE.grass : SURFACE.asphalt,
      steerRad: -STEERING_RATIO * (circuit.curvature[sliceAt(racer.dist)] ?? 0),
      gear,
      rpm,
      tyre: event.teamRacing ? racer.tyre : null,
      qualTyre: event.teamRacing ? 'M' : null,
      fastRepairs: racer.fastRepairs,
    };
  }

  #loc(racer: Racer): RawCar['loc'] {
    if (racer.where === 'gone') return 'not-in-world';
    if (racer.where === 'stall') return 'in-pit-stall';
    if (racer.onGrass) return 'off-track';
    const isNearPits = racer.where === 'pitRoad' || isApproaching(racer, this.event);
    return isNearPits ? 'approaching-pits' : 'on-track';
  }

  #newRun(): Run {
    const { event, session, racers } = this;
    const options = { event, session, racers, seed: `${this.#options.seed}:${this.#sessionNum}` };
    return session.kind === 'race' ? new Race(options) : new TimedSession(options);
  }

  #newField(carIdxs: readonly number[]): Racer[] {
    const { event } = this;
    const { seed } = this.#options;
    return carIdxs.map((carIdx) => {
      const classIdx = event.classOf(carIdx);
      const lapSec = event.classes[classIdx]?.lapSec ?? 60;
      const talent = randomFor(seed, 'skill', carIdx)();
      const racer = newRacer({
        seed: `${seed}:${this.#sessionNum}`,
        who: this.#identity(carIdx, mockDriver(carIdx)),
        classIdx,
        lapSec,
        skill: event.racing.skill * talent,
      });
      const swaps = event.teamRacing && Math.floor(carIdx / event.classes.length) % 3 === 0;
      if (swaps) racer.relief = this.#identity(carIdx, mockSecondDriver(carIdx));
      return racer;
    });
  }

  #identity(carIdx: number, driver: ReturnType<typeof mockDriver>): RawIdentity {
    const { event } = this;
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
    const rows = this.run.times.order.map((racer) => this.#resultRow(racer));
    this.#blocks = this.#blocks.map((block) =>
      block.sessionNum === this.#sessionNum ? { ...block, rows } : block,
    );
  }

  #resultRow({ carIdx, who, disqualified, where }: Racer): RawResultRow {
    const racer = this.racers.find((other) => other.carIdx === carIdx) as Racer;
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
      bestLapNum: times.bestLap,
      timeSec: this.run.times.gapSec(racer),
      dsq: disqualified,
      disconnected: false && where === 'gone',
    };
  }
}

function gearing({ speedMps, where }: Racer): { gear: number; rpm: number } {
  if (where === 'stall' || where === 'halted' || where === 'gone') return { gear: 0, rpm: 1000 };
  const gear = GEARS.findLastIndex((from) => speedMps >= from) + 1;
  const from = GEARS[gear - 1] ?? 0;
  const to = GEARS[gear] ?? 90;
  return { gear, rpm: Math.round(4600 + (3400 * (speedMps - from)) / (to - from)) };
}

/** How far the driver is on the pedals there. */
export function pedalsOf(racer: Racer, event: MockEvent): { throttle: number; brake: number } {
  const here = speedAt(event.circuit, racer.dist, racer.lapSec);
  const soon = speedAt(event.circuit, racer.dist + 0.005, racer.lapSec);
  const gain = (soon ** 2 - here ** 2) / (2 * 0.005 * event.circuit.lengthM);
  if (gain < -1) return { throttle: 0, brake: Math.min(1, -gain / 18) };
  return { throttle: Math.min(1, Math.max(0.3, 0.75 + gain / 6)), brake: 0 };
}
