// Makes states of what EVO shares: one car is told in full, of the others only where they are.
import type { CarFlag, RacePhase, SessionKind, SimFlag, TrackLoc } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { isLineCrossing } from '#common/race/lapStep.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { Log } from '../../lib/log.ts';
import { ClassPace } from '../own/classPace.ts';
import { numberOf } from '../own/numberOf.ts';
import { OwnEvent } from '../own/ownEvent.ts';
import { unratedDriver, untold } from '../own/untold.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import type { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { RawCar, RawIdentity } from '../types.ts';
import type { Reading, ShownCar } from './pages.ts';
import { TrackLine } from './trackLine.ts';

/**
 * `configure` is called anew for each event that is made, since a new event brings its own
 * builder.
 */
export interface RaceOptions {
  log: Pick<Log, 'debug'>;
  restore: WorkerStateSnapshot | null;
  configure(builder: SnapshotBuilder): void;
}

/**
 * A car as last placed on the lap. `laps + pct` is the way it has driven, by which the cars are
 * ordered.
 */
interface Other {
  id: string;
  pct: number;
  laps: number;
}

const FIRST_EVENT = 1_300_000_000;
/**
 * Track and car ids are this number plus what `numberOf` makes of a text. Bare, it is the id of
 * the one class that all cars share.
 */
const FIRST_NUMBER = 970_000;
const CLASS_ID = FIRST_NUMBER;
const status = { replay: 1, live: 2 } as const;
/**
 * A code that is missing here counts as on track; the pit road and the box are told apart from it
 * and come first.
 */
const locations: Readonly<Record<number, TrackLoc>> = { 1: 'approaching-pits', 2: 'approaching-pits' };
const carFlags: Readonly<Record<number, CarFlag>> = { 4: 'blue', 6: 'black', 7: 'warning', 9: 'meatball' };
const flags: Readonly<Record<number, SimFlag>> = { 2: 'green', 3: 'red', 5: 'yellow', 8: 'checkered' };
const CHECKERED = 8;
const RACE = 1;

export class EvoRace {
  readonly #options: RaceOptions;
  /**
   * Handed to the first event and then dropped, so a later change of track starts without the
   * saved state.
   */
  #restore: WorkerStateSnapshot | null;
  #event: OwnEvent | null = null;
  #sessionKey = '';
  /**
   * Laps of the player's own car when it was last shown. While another car or a replay is shown it
   * stays as it is.
   */
  #shownLaps = 0;
  /** A race starts behind the line, and crossing it for the first time ends no lap. */
  #isOnGrid = false;
  #line = new TrackLine();
  #pace = new ClassPace();
  /**
   * Holds the shown car as well, so that its laps are known once another one is shown. Cars that
   * have left stay in it until the session or track changes.
   */
  #others = new Map<string, Other>();
  /** By car; a name is told only while its car is shown. */
  readonly #names = new Map<string, string>();
  /**
   * A car tells its model only while it is shown; afterwards its path is taken from here.
   */
  readonly #identities = new Map<string, RawIdentity>();

  constructor(options: RaceOptions) {
    this.#options = options;
    this.#restore = options.restore;
  }

  get event(): OwnEvent | null {
    return this.#event;
  }

  /** `now` in milliseconds. */
  read(reading: Reading, now: number): SimState {
    // This has to come first: it may replace the line, the pace and the other cars that all later
    // steps use.
    const event = this.#follow(reading, now);
    const isReplay = reading.status === status.replay;
    // In a replay the event's clock stands still.
    if (reading.status === status.live) event.clock.step(now / 1000, now);
    // An id of '0' means that no car is focused, and what is told then belongs to the player's
    // car.
    const id = reading.focused === '0' ? reading.player : reading.focused;
    const { shown } = reading;
    // Learning comes before the search for the others, so the reading that completes the line
    // already places them.
    this.#learn(reading, id);
    if (shown.lastSec !== null && shown.isLapValid) this.#pace.noteLap(CLASS_ID, shown.lastSec);
    this.#names.set(id, `${shown.firstName} ${shown.lastName}`.trim());

    const kind = kindOf(reading);
    // Until the line is known the other cars have no lap fraction, and the state holds the shown
    // car alone.
    const others = this.#line.isKnown ? this.#findOthers(reading, id) : [];
    const places = placesOf(shown, others);
    const lengthM = reading.trackLengthM || null;
    // A car that was placed earlier but is missing from this reading is still told, as one that is
    // not in the world.
    const listed = new Set(reading.cars.map((car) => car.id));
    const cars = [
      this.#shownCar(id, reading, event, lengthM),
      ...others.map((other) =>
        this.#otherCar(other, !listed.has(other.id), places.get(other.id) ?? 0, event, lengthM),
      ),
    ];
    const racePhase = phaseOf(reading, kind);
    // Without a number of laps to count down from, the session is taken as timed. With 20 laps and
    // a leader who has done 12, 8 remain.
    const isTimed = reading.isTimed || reading.lapsTotal <= 0;
    return event.build(
      {
        racePhase,
        flag: flagOf(reading, racePhase, kind),
        focusedCarIdx: event.carIdxOf(id),
        playerCarIdx: reading.player === '0' ? null : event.carIdxOf(reading.player),
        focusedCarTelemetry: {
          speedKph: shown.speedKph,
          gear: shown.gear,
          rpm: shown.rpm,
          throttle: shown.throttle,
          brake: shown.brake,
        },
        trackName: [reading.track, reading.layout].filter(Boolean).join(' - '),
        trackType: 'road course',
        trackCategory: 'Sports Car',
        trackLengthM: lengthM,
        maxDriversPerCar: 1,
        isTimedSession: isTimed,
        countdownBinding: isTimed ? 'time' : 'laps',
        // Its lights hang over a grid.
        standingStart: true,
        sessionLapsTotal: isTimed ? null : reading.lapsTotal,
        sessionLapsRemaining: isTimed ? null : Math.max(0, reading.lapsTotal - mostLaps(cars)),
        sessionTimeRemainingSec: isTimed ? reading.remainingSec : null,
        airTempC: reading.airC,
        trackTempC: reading.roadC,
        ...(isReplay && {
          replay: { state: 'playing', speed: 1, slowMotion: false, frame: null, framesToLive: 0 },
        }),
      },
      cars,
    );
  }

  /**
   * Another track makes a new event; another key, or the same session run again, begins a session
   * in the present one; otherwise all goes on. The key is stored at the end, because the steps
   * before compare with the former one.
   */
  #follow(reading: Reading, now: number): OwnEvent {
    const { log, configure } = this.#options;
    // The layout is part of the id, so changing it on the same track also makes a new event and
    // has the line learnt again.
    const trackId = FIRST_NUMBER + numberOf(`${reading.track}/${reading.layout}`);
    const session = { name: nameOf(reading), kind: kindOf(reading) };
    const key = [reading.event, reading.session, session.name].join(':');
    // Laps that fall, say from 5 to 0 under the same key, mean a restart. Only the player's own
    // car counts, or a switch to a car with fewer laps would look like one.
    const isRunAgain = key === this.#sessionKey && reading.shown.laps < this.#shownLaps && isOwnCar(reading);
    if (this.#event?.trackId !== trackId) {
      this.#event = new OwnEvent({
        firstId: FIRST_EVENT,
        trackId,
        session,
        restore: this.#restore,
        log,
        now,
      });
      this.#restore = null;
      configure(this.#event.builder);
      // A line and a pace belong to one track; kept, they would put cars in wrong places on the
      // next.
      this.#line = new TrackLine();
      this.#pace = new ClassPace();
      this.#others.clear();
    } else if (key !== this.#sessionKey || isRunAgain) {
      this.#event.beginSession(session, { isAgain: isRunAgain });
      this.#others.clear();
      this.#isOnGrid = session.kind === 'race';
    }
    if (session.kind === 'race' && reading.startLights > 0) this.#isOnGrid = true;
    // Must follow the two steps that set the mark. A car waiting at 0.98 keeps it, and at 0.01,
    // just over the line, it is gone.
    if (reading.shown.pct < 0.5) this.#isOnGrid = false;
    this.#sessionKey = key;
    if (isOwnCar(reading)) this.#shownLaps = reading.shown.laps;
    return this.#event;
  }

  /** Only where it is sure whose lap fraction is told. */
  #learn(reading: Reading, id: string): void {
    const { pct, isOnPitRoad, isLapValid } = reading.shown;
    const at = reading.cars.find((car) => car.id === id)?.at;
    if (this.#line.isKnown || !at || !isOwnCar(reading)) return;
    // The pit road makes a lap unclean, which throws away the sightings gathered so far.
    this.#line.learn(pct, at, isLapValid && !isOnPitRoad);
  }

  /**
   * Finds each car's lap fraction from its place in the world and counts its laps by watching it
   * cross the line. With the shown car at 5 laps and 0.05, a car first seen at 0.95 gets round(5 +
   * 0.05 - 0.95) = 4 laps, and so is just behind.
   */
  #findOthers({ cars, shown }: Reading, shownId: string): Other[] {
    // On the grid at 0.98 the way driven is -1 + 0.98 = -0.02, and just over the line it is 0 +
    // 0.01. With 0 laps on the grid, the car would seem to fall back by nearly a lap.
    const shownLaps = this.#isOnGrid ? -1 : shown.laps;
    // When another one is shown, its laps go on from here.
    this.#others.set(shownId, { id: shownId, pct: shown.pct, laps: shownLaps });
    for (const { id, at } of cars) {
      if (id === shownId) continue;
      const before = this.#others.get(id);
      const pct = this.#line.find(at, before?.pct ?? null);
      // Too far from the line to be placed: a known car keeps its last fraction and laps, an
      // unknown one is left out for now.
      if (pct === null) continue;
      // When first seen, a car is taken to be within half a lap of the one that is shown.
      let laps = before?.laps ?? Math.round(shownLaps + shown.pct - pct);
      // From 0.99 to 0.01 adds a lap; rolling back over the line takes it off again, so the next
      // crossing doesn't count twice.
      if (before && isLineCrossing(before.pct, pct)) laps += 1;
      else if (before && isLineCrossing(pct, before.pct)) laps -= 1;
      this.#others.set(id, { id, pct, laps });
    }
    return [...this.#others.values()].filter(({ id }) => id !== shownId);
  }

  #shownCar(id: string, { shown }: Reading, event: OwnEvent, lengthM: number | null): RawCar {
    const who = this.#identify(id, event, shown.model, lengthM);
    // A car in its box counts as on the pit road too, even if that isn't told.
    const isOnPitRoad = shown.isOnPitRoad || shown.isInBox;
    const onRoad = isOnPitRoad ? 'approaching-pits' : (locations[shown.location] ?? 'on-track');
    return {
      ...untold,
      who,
      pct: shown.pct,
      laps: shown.laps,
      loc: shown.isInBox ? 'in-pit-stall' : onRoad,
      onPitRoad: isOnPitRoad,
      // Only while the car is shown.
      arePitsUntold: true,
      place: shown.place,
      intoLapSec: this.#pace.intoLapSec(CLASS_ID, shown.pct, who.classLapSec),
      lastSec: shown.lastSec,
      bestSec: shown.bestSec,
      bestLapNum: null,
      speedKph: shown.speedKph,
      gear: shown.gear,
      rpm: shown.rpm,
      flag: carFlags[shown.flag] ?? 'none',
      tyre: shown.tyre.charAt(0).toUpperCase() || null,
      p2pCount: shown.p2pCount,
      p2pActive: shown.isP2pOn,
    };
  }

  /**
   * Tells what can be found out from the place alone and leaves the rest null. Laps of -1 on the
   * grid are shown as 0, while `#others` keeps the -1 for the order.
   */
  #otherCar(
    { id, pct, laps }: Other,
    isGone: boolean,
    place: number,
    event: OwnEvent,
    lengthM: number | null,
  ): RawCar {
    const who = this.#identify(id, event, '', lengthM);
    return {
      ...untold,
      who,
      pct,
      laps: Math.max(0, laps),
      loc: isGone ? 'not-in-world' : 'on-track',
      onPitRoad: false,
      arePitsUntold: true,
      place,
      intoLapSec: isGone ? null : this.#pace.intoLapSec(CLASS_ID, pct, who.classLapSec),
      lastSec: null,
      areLapTimesUntold: true,
      bestSec: null,
      bestLapNum: null,
      speedKph: null,
      gear: null,
      rpm: null,
    };
  }

  /**
   * The number shown is made from the car's index, so index 0 becomes '1'. The name falls back to
   * that number until the car has been shown with a name.
   */
  #identify(id: string, event: OwnEvent, model: string, lengthM: number | null): RawIdentity {
    const before = this.#identities.get(id);
    const carIdx = event.carIdxOf(id);
    const carNumber = String(carIdx + 1);
    const carPath = model || before?.carPath || '';
    const who = keepSame(before, {
      ...unratedDriver,
      carIdx,
      carNumber,
      driverName: this.#names.get(id) || `Car ${carNumber}`,
      driverKey: `evo:${id}`,
      teamName: null,
      carId: FIRST_NUMBER + numberOf(carPath),
      carPath,
      classId: CLASS_ID,
      className: '',
      classColor: '#ffcc00',
      classLapSec: this.#pace.lapSec(CLASS_ID, lengthM),
      country: null,
    });
    this.#identities.set(id, who);
    return who;
  }
}

/** The player drives the car that is shown. */
function isOwnCar({ status: now, focused, player }: Reading): boolean {
  return now !== status.replay && player !== '0' && (focused === player || focused === '0');
}

/** The way driven gives the order, and the shown car knows its own place in it. */
function placesOf({ place }: ShownCar, others: readonly Other[]): Map<string, number> {
  // If the shown car is in place 3, the others get 1, 2, 4, 5 and so on. With a place of 0 they
  // are numbered straight through from 1.
  const order = others.toSorted((a, b) => b.laps + b.pct - (a.laps + a.pct));
  return new Map(order.map(({ id }, i) => [id, place > 0 && i + 1 >= place ? i + 2 : i + 1]));
}

/** Alone offline the type says nothing of a race, so the name counts first. */
function kindOf({ phaseName, sessionType }: Reading): SessionKind {
  // The order counts: a name that holds both words is a race. The type is asked only when there is
  // no name.
  if (/race/i.test(phaseName)) return 'race';
  if (/quali/i.test(phaseName)) return 'qualifying';
  if (phaseName === '' && sessionType === RACE) return 'race';
  return 'practice';
}

function nameOf(reading: Reading): string {
  // The name is part of the session key, so a change of kind alone begins a new session.
  return { race: 'RACE', qualifying: 'QUALIFY', practice: 'PRACTICE', unknown: '' }[kindOf(reading)];
}

function phaseOf({ isOver, flag, startLights }: Reading, kind: SessionKind): RacePhase {
  // A session that is over stays in cooldown even while the checkered flag is told. Start lights
  // matter in a race only.
  if (isOver) return 'cooldown';
  if (flag === CHECKERED) return 'checkered';
  return kind === 'race' && startLights > 0 ? 'pre' : 'racing';
}

function flagOf({ flag, isLastLap }: Reading, racePhase: RacePhase, kind: SessionKind): SimFlag {
  // The phase goes before the flag that is told, and on the last lap of a race white replaces the
  // flag from the table.
  if (isFlagOut(racePhase)) return 'checkered';
  return kind === 'race' && isLastLap ? 'white' : (flags[flag] ?? 'none');
}

function mostLaps(cars: readonly RawCar[]): number {
  // Cars without a lap count weigh as 0, and the leading 0 keeps an empty list from giving minus
  // infinity.
  return Math.max(0, ...cars.map(({ laps }) => laps ?? 0));
}
