// Makes states of what Competizione sends: once for each of its readings, when the cars of it were heard.
import equal from 'fast-deep-equal';
import type { RacePhase, SimFlag } from '#common/domain/enums.ts';
import {
  type CameraGroup,
  type FocusedCarTelemetry,
  type ReplayRecord,
  SIM_UI_HIDDEN,
  type SimState,
} from '#common/domain/live/simState.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { Log } from '../../lib/log.ts';
import { Overtaking } from '../own/overtaking.ts';
import { OwnEvent } from '../own/ownEvent.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import type { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import { Field } from './field.ts';
import type { CarUpdate, Message, SessionUpdate, Track } from './messages.ts';
import { phases, sessionTypes } from './tables.ts';

export interface RaceOptions {
  log: Pick<Log, 'debug'>;
  restore: WorkerStateSnapshot | null;
  /**
   * Called for the builder of each new event, before its first state is built.
   */
  configure(builder: SnapshotBuilder): void;
}

/** Numbers of events and tracks begin there: another simulator's would bring its maps and corners. */
const FIRST_EVENT = 1_100_000_000;
const FIRST_TRACK = 910_000;
const GREEN_SEC = 15;
/** Cars that are heard sooner after the session belong to the same reading. */
const SAME_READING_MS = 50;
/** A clock that falls further has started anew. */
const CLOCK_FELL_MS = 2000;
const FRAMES_PER_MS = 0.06;
export const HIDDEN_PAGE = 'Blank';

/**
 * A session update opens a reading and the cars that follow fill it. The state of it is made when
 * the next update comes, as no message says that a reading is complete. The event is born with the
 * first state that can be built and lives until the track or the event changes.
 */
export class CompetizioneRace {
  readonly #options: RaceOptions;
  #restore: WorkerStateSnapshot | null;
  #event: OwnEvent | null = null;
  #field = new Field();
  #track: Track | null = null;
  #cameraGroups: CameraGroup[] = [];
  #update: SessionUpdate | null = null;
  #updatedAt = 0;
  #order = new Overtaking();
  /** The simulator counts its events and sessions anew for each connection. */
  #isNumbered = false;
  /**
   * In seconds of the event's clock, like the time it is compared with in #flagOf.
   */
  #greenUntil = 0;
  /** Most laps of a car when the time was over: who completes one more wins. */
  #lapsAtOvertime: number | null = null;
  #lastAccident: number | null = null;

  constructor(options: RaceOptions) {
    this.#options = options;
    this.#restore = options.restore;
  }

  get event(): OwnEvent | null {
    return this.#event;
  }

  get track(): Track | null {
    return this.#track;
  }

  get update(): SessionUpdate | null {
    return this.#update;
  }

  /** The car that was in trouble last. */
  get lastAccident(): number | null {
    return this.#lastAccident;
  }

  needsEntries(now: number): boolean {
    return this.#field.isIncomplete(now);
  }

  simulatorsNumber(carIdx: number): number | null {
    return this.#field.simulatorsNumber(carIdx);
  }

  /**
   * The event and its cars are kept. The numbers of the next update are just not compared, and it
   * is judged by type, phase and clock instead.
   */
  reconnect(): void {
    this.#isNumbered = false;
  }

  /** Answers a state whenever a reading is complete. */
  take(message: Message, now: number): SimState | null {
    if (message.type === 'session') return this.#follow(message, now);
    if (message.type === 'car') this.#hear(message, now);
    else if (message.type === 'entry') this.#field.enter(message);
    else if (message.type === 'entries') this.#field.list(message.cars, now);
    else if (message.type === 'track') this.#drive(message);
    else if (message.type === 'accident') this.#lastAccident = this.#field.carIdx(message.car);
    return null;
  }

  #drive(track: Track): void {
    // The old event has to go first: #leaveEvent also clears the track, and would clear the new
    // one if it were set already.
    if (this.#track && this.#track.id !== track.id) this.#leaveEvent();
    this.#track = track;
    this.#cameraGroups = track.cameraSets.map(({ name }, i) => ({ num: i + 1, name: shownSet(name) }));
  }

  #hear(update: CarUpdate, now: number): void {
    const late = now - this.#updatedAt;
    const sec = this.#event?.clock.sec ?? (this.#update?.sessionMs ?? 0) / 1000;
    // A car heard 20 ms after the update gets the time of the update itself; one heard 80 ms after
    // it gets 0.08 s more.
    this.#field.hear(update, late < SAME_READING_MS ? sec : sec + late / 1000, now);
  }

  #follow(update: SessionUpdate, now: number): SimState | null {
    const before = this.#update;
    // A datagram that comes twice is dropped here. Otherwise the second would close the reading
    // before its cars had arrived.
    if (!sessionTypes[update.sessionType] || equal(before, update)) return null;
    const isOther = before !== null && this.#isOther(before, update);
    const goesBack = isOther || update.sessionMs < (before?.sessionMs ?? 0);
    // An update that goes back may be an old one that was overtaken, or a session that really
    // started anew. If it isn't accepted, nothing of it is kept.
    if (!this.#order.accepts(before !== null && goesBack, now)) return null;

    // On a new connection the laps of the cars come only with the first reading.
    const areLapsKnown = this.#isNumbered && this.#event !== null;
    // What was heard until now belongs to the reading before.
    const state = this.#build(now);
    // This and the clock must wait until the state is built: both change what it would be made of.
    if (before && isOther) this.#changeSession(before, update);
    this.#event?.clock.step(update.sessionMs / 1000, now);
    this.#followPhase(before, update);
    // Kept from the first such update on, so that laps completed later can be measured against it.
    if (areLapsKnown && update.phase === phases.overtime) this.#lapsAtOvertime ??= this.#field.mostLaps;
    this.#update = update;
    this.#updatedAt = now;
    this.#isNumbered = true;
    return state;
  }

  #isOther(before: SessionUpdate, update: SessionUpdate): boolean {
    // Numbers from two connections can't be compared, so they count only once an update of this
    // connection has been taken.
    const isRenumbered =
      this.#isNumbered && (update.event !== before.event || update.session !== before.session);
    const wasGreen = before.phase >= phases.green;
    const isRunAgain = wasGreen && update.phase < phases.green;
    // With no numbers to go by, a clock that fell tells the new session. From 500000 ms to 499000
    // it is the same one, to 300000 it is another.
    const fell = !this.#isNumbered && wasGreen && update.sessionMs < before.sessionMs - CLOCK_FELL_MS;
    return isRenumbered || update.sessionType !== before.sessionType || isRunAgain || fell;
  }

  #changeSession(before: SessionUpdate, update: SessionUpdate): void {
    this.#greenUntil = 0;
    this.#lapsAtOvertime = null;
    if (this.#isNumbered && update.event !== before.event) {
      this.#leaveEvent();
      return;
    }
    // The same type once more, before the last was over, is a session that was run again and not a
    // further one.
    const isAgain = update.sessionType === before.sessionType && before.phase < phases.over;
    const session = sessionTypes[update.sessionType];
    if (session) this.#event?.beginSession(session, { isAgain });
    this.#field.beginSession();
  }

  /** Track and entries are asked for anew. */
  #leaveEvent(): void {
    // The three go together. The next event then begins with cars and a track heard after the
    // change.
    this.#event = null;
    this.#track = null;
    this.#field = new Field();
  }

  #followPhase(before: SessionUpdate | null, update: SessionUpdate): void {
    // Needs an update from before the start. Whoever joins a race under way sees no green flag.
    const isStart = before !== null && before.phase < phases.green && update.phase === phases.green;
    if (isStart) this.#greenUntil = (this.#event?.clock.sec ?? 0) + GREEN_SEC;
  }

  #build(now: number): SimState | null {
    const track = this.#track;
    const update = this.#update;
    const session = update && sessionTypes[update.sessionType];
    // No state without a track, a known session and the names of the cars; the messages go on
    // being gathered meanwhile.
    if (!track || !session || !this.#field.isNamed(now)) return null;
    // Asked for the first state alone. An event that is there goes on even if cars are missing for
    // a moment.
    if (!this.#event && !this.#field.isHeard(now)) return null;
    const event = this.#event ?? this.#beginEvent(track, update, now);
    const { sec } = event.clock;
    const { mostDrivers, sectorStarts } = this.#field;
    const cars = this.#field.read(sec, track.lengthM, event.carIdxOf);
    const racePhase = this.#phaseOf(update, session.kind === 'race');
    const hidden = update.hudPage === HIDDEN_PAGE;
    // The simulator's scales are turned into those of the state: clouds of 7 tenths give skies 2,
    // and 9 or 10 give 3; wetness 5 gives 1 + 3 = 4.
    const state = event.build(
      {
        racePhase,
        flag: this.#flagOf(update, racePhase, session.kind === 'race', sec),
        cameraGroups: this.#cameraGroups,
        camGroupNumber: this.#groupOf(update.cameraSet),
        camCameraState: hidden ? SIM_UI_HIDDEN : 0,
        focusedCarIdx: this.#field.carIdx(update.focusedCar),
        trackName: track.name,
        trackType: 'road course',
        trackCategory: 'Sports Car',
        trackLengthM: track.lengthM,
        sectorStartPct: sectorStarts,
        teamRacing: mostDrivers > 1,
        maxDriversPerCar: mostDrivers,
        isTimedSession: true,
        countdownBinding: 'time',
        sessionTimeRemainingSec: Math.max(0, update.remainingMs / 1000),
        airTempC: update.airC,
        trackTempC: update.trackC,
        precipitation: update.rain / 10,
        trackWetness: 1 + Math.round(update.wetness * 0.6),
        skies: Math.min(3, Math.floor(update.clouds / 3)),
        replay: replayOf(update),
      },
      cars,
    );
    return { ...state, focusedCarTelemetry: focusedCar(state) };
  }

  #beginEvent(track: Track, update: SessionUpdate, now: number): OwnEvent {
    const event = new OwnEvent({
      firstId: FIRST_EVENT,
      trackId: FIRST_TRACK + track.id,
      session: sessionTypes[update.sessionType] ?? { name: '', kind: 'unknown' },
      restore: this.#restore,
      log: this.#options.log,
      now,
      ranSec: update.sessionMs / 1000,
    });
    // Used up by the first event. A later one must not take over stops and laps that were saved
    // for this one.
    this.#restore = null;
    this.#options.configure(event.builder);
    // The clock has to be set before aheadSec is read, and the field shifted before its cars are
    // read for the first state.
    event.clock.step(update.sessionMs / 1000, now);
    // Until now they were heard by the simulator's clock.
    this.#field.shiftClock(event.clock.aheadSec);
    if (event.found.learnt) this.#field.learnt = event.found.learnt;
    // A function, so that it tells what the field has learnt by the time it is asked.
    event.findings = () => ({ learnt: this.#field.learnt });
    this.#event = event;
    return event;
  }

  #phaseOf({ phase }: SessionUpdate, isRace: boolean): RacePhase {
    if (phase === phases.results) return 'cooldown';
    if (phase === phases.over) return 'checkered';
    if (!isRace) return phase === phases.overtime ? 'checkered' : 'racing';
    if (phase < phases.green) return 'pre';
    // If the most laps were 5 when the time ran out, the race goes on until a car has 6. When
    // nobody was heard at that moment the number is null, and the flag waits for the simulator's
    // next phase.
    const isWon = this.#lapsAtOvertime !== null && this.#field.mostLaps > this.#lapsAtOvertime;
    return isWon ? 'checkered' : 'racing';
  }

  #flagOf({ phase }: SessionUpdate, racePhase: RacePhase, isRace: boolean, sec: number): SimFlag {
    if (isFlagOut(racePhase)) return 'checkered';
    if (!isRace) return 'none';
    // Comes after the checkered flag has been ruled out, so white ends as soon as the race is won.
    if (phase === phases.overtime) return 'white';
    return sec < this.#greenUntil ? 'green' : 'none';
  }

  #groupOf(cameraSet: string): number | null {
    // Compared with the simulator's own name, not the shown one. The number is the index plus one,
    // as given in #drive.
    const index = this.#track?.cameraSets.findIndex(({ name }) => name === cameraSet) ?? -1;
    return index < 0 ? null : index + 1;
  }
}

/** Names that camera keys, the automatic director and graphics for on-board pictures look for. */
const shownSets: Readonly<Record<string, string | undefined>> = {
  Onboard: 'Cockpit',
  Helicam: 'Chopper',
  pitlane: 'Pit Lane',
};

/**
 * A set called set1 is shown as TV1; a name that is neither listed nor of this form stays as it
 * is.
 */
function shownSet(name: string): string {
  return shownSets[name] ?? name.replace(/^set(\d)$/, 'TV$1');
}

function replayOf({ replayMs, sessionMs }: SessionUpdate): ReplayRecord {
  // At 0.06 frames a millisecond, a replay 10 s behind the session is 600 frames from live. One
  // ahead of the clock counts as 0.
  const framesToLive =
    replayMs === null ? 0 : Math.max(0, Math.round((sessionMs - replayMs) * FRAMES_PER_MS));
  const state = replayMs === null ? 'live' : 'playing';
  return { state, speed: 1, slowMotion: false, frame: null, framesToLive };
}

/**
 * Taken from the finished state, where the car has its speed and gear. Null if the focused car is
 * not in it.
 */
function focusedCar({ cars, focusedCarIdx }: SimState): FocusedCarTelemetry | null {
  const car = cars.find(({ carIdx }) => carIdx === focusedCarIdx);
  return car ? { speedKph: car.speedKph, gear: car.gear, rpm: null } : null;
}
