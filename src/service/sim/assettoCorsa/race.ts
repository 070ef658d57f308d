// Makes states of what a server of Assetto Corsa sends: ten a second, when the cars were heard.
import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { Log } from '../../lib/log.ts';
import { ClassPace } from '../own/classPace.ts';
import { LearntValue } from '../own/learntValue.ts';
import { numberOf } from '../own/numberOf.ts';
import { OwnEvent, type OwnSession } from '../own/ownEvent.ts';
import type { SavedFindings, SavedStanding, WorkerStateSnapshot } from '../snapshot/savedState.ts';
import type { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { RawCar } from '../types.ts';
import type { CarInfo, CarUpdate, LapCompleted, Message, SessionInfo } from './messages.ts';
import { CLASS_ID, Seat } from './seat.ts';

export interface RaceOptions {
  log: Pick<Log, 'debug'>;
  restore: WorkerStateSnapshot | null;
  configure(builder: SnapshotBuilder): void;
}

const FIRST_EVENT = 1_200_000_000;
const FIRST_TRACK = 920_000;
const GREEN_SEC = 15;
/** Cars that are heard sooner after each other belong to the same reading. */
const SAME_READING_MS = 60;
/** Nobody has driven half a lap by then. */
const START_SEC = 25;
/** Drivers are asked for once their cars are heard. */
const GATHER_MS = 2000;
/** Nothing was heard of any car for so long. */
const EMPTY_MS = 900;
/** A session whose clock falls further was started anew. */
const CLOCK_FELL_MS = 2000;

/**
 * By the server's number for the type. `#follow` ignores a session of any other type, and the one
 * before goes on.
 */
const sessions: Readonly<Record<number, OwnSession>> = {
  1: { name: 'PRACTICE', kind: 'practice' },
  2: { name: 'QUALIFY', kind: 'qualifying' },
  3: { name: 'RACE', kind: 'race' },
};

/**
 * Takes each message through `take`. Session messages choose the event and the session, infos and
 * joins fill the seats, car updates move them, and lap messages set order and gaps. A car whose
 * slot has no seat, or that is heard before an event has begun, is dropped, so drivers and session
 * must have been told first. Saved findings are used once, for the first session after a restart.
 */
export class AssettoCorsaRace {
  readonly #options: RaceOptions;
  /**
   * Used up by the first event; one that begins later starts without it.
   */
  #restore: WorkerStateSnapshot | null;
  #event: OwnEvent | null = null;
  #session: SessionInfo | null = null;
  #toldAt = 0;
  #isSessionOver = false;
  #isWon = false;
  #seats = new Map<number, Seat>();
  /** Drivers whose place another one has now. */
  #left: Seat[] = [];
  /** By driver, until he is seen after a restart. */
  #kept = new Map<string, SavedStanding>();
  #keptAt = 0;
  #pace = new ClassPace();
  #lengthM = new LearntValue();
  readonly #heard = new Set<number>();
  #readingAt = 0;
  #wasGreen = false;
  /** The server has told the order. */
  #isCounted = false;
  /** Nobody knows then on which lap the cars are until it has told. */
  #isJoinedLate = false;
  #greenUntil = 0;

  constructor(options: RaceOptions) {
    this.#options = options;
    this.#restore = options.restore;
  }

  get event(): OwnEvent | null {
    return this.#event;
  }

  /** Places on the server that somebody sits on. */
  get slots(): readonly number[] {
    return [...this.#seats.keys()];
  }

  /**
   * A place stays known when its driver leaves: seats are replaced, not removed.
   */
  isKnown(slot: number): boolean {
    return this.#seats.has(slot);
  }

  /** Answers a state whenever a reading is complete. */
  take(message: Message, now: number): SimState | null {
    if (message.type === 'car') return this.#hear(message, now);
    if (message.type === 'session') {
      this.#follow(message, now);
      return this.#buildEmpty(now);
    }
    if (message.type === 'info') this.#seat(message);
    else if (message.type === 'joined') this.#seat({ ...message, type: 'info', isConnected: true, team: '' });
    else if (message.type === 'lap') this.#count(message, now);
    else if (message.type === 'sessionOver') this.#isSessionOver = true;
    else if (message.type === 'left') {
      const seat = this.#seats.get(message.car);
      if (seat) seat.hasLeft = true;
    }
    return null;
  }

  #follow(session: SessionInfo, now: number): void {
    // It can tell of another session than the running one.
    const kind = sessions[session.sessionType];
    if (session.session !== session.running || !kind) return;
    const before = this.#session;
    const trackId = FIRST_TRACK + numberOf(`${session.track}/${session.layout}`);
    const isElsewhere = this.#event !== null && this.#event.trackId !== trackId;
    // After 50,000 ms a clock of 47,900 is a new start, while one of 48,500 is let pass.
    const fell = before !== null && session.sessionMs < before.sessionMs - CLOCK_FELL_MS;
    const isOther = before !== null && (session.session !== before.session || fell);
    this.#session = session;
    this.#toldAt = now;
    // Another track or a lower session number begins a new event; a higher number or a fallen
    // clock only begins a new session in the same one.
    if (isElsewhere || (before && session.session < before.session)) {
      this.#event = null;
      this.#forgetField(isElsewhere);
    }
    if (!this.#event) this.#beginEvent(trackId, kind, now);
    else if (isOther) {
      // Must be read before `#beginSession` clears both flags. The same session number started
      // anew counts as a repeat only if nobody had won it and it wasn't over.
      const isAgain = session.session === before.session && !this.#isWon && !this.#isSessionOver;
      this.#event.beginSession(kind, { isAgain });
    }
    if (!before || isOther || isElsewhere) this.#beginSession();
    // Comes after `#beginSession`, which would empty what is taken over here.
    if (!before) this.#goOn(now);
  }

  #beginEvent(trackId: number, session: OwnSession, now: number): void {
    const { log, configure } = this.#options;
    const ranSec = this.#simSec(now);
    const restore = this.#restore;
    this.#event = new OwnEvent({ firstId: FIRST_EVENT, trackId, session, restore, log, now, ranSec });
    this.#restore = null;
    const { learnt } = this.#event.found;
    if (learnt) this.#lengthM = new LearntValue(learnt[0]);
    this.#event.findings = () => this.#findings();
    this.#readingAt = now;
    configure(this.#event.builder);
  }

  /**
   * Goes by the driver's guid, since he may sit on another slot after a restart. Seats without a
   * standing are left out, and so are the drivers in `#left`.
   */
  #findings(): SavedFindings {
    const standings = [...this.#seats.values()].flatMap((seat) => {
      const { standing } = seat;
      return standing ? [[seat.person.guid, standing] as [string, typeof standing]] : [];
    });
    const table = { isCounted: this.#isCounted, isWon: this.#isWon, isOver: this.#isSessionOver, standings };
    return { learnt: [this.#lengthM.value], table };
  }

  /** The server tells its table only when somebody ends a lap: until then that of before a restart counts. */
  #goOn(now: number): void {
    const table = this.#event?.found.table;
    if (!table) return;
    this.#isCounted = table.isCounted;
    this.#isWon = table.isWon;
    this.#isSessionOver = table.isOver;
    this.#kept = new Map(table.standings);
    this.#keptAt = now;
    for (const seat of this.#seats.values()) seat.goOn(this.#kept.get(seat.person.guid));
  }

  /** What is remembered of a race goes to the cars of its first reading: it waits for those that were there. */
  #isGathering(now: number): boolean {
    if (this.#kept.size === 0) return false;
    for (const { person, isSeen } of this.#seats.values()) if (isSeen) this.#kept.delete(person.guid);
    // If one of ten remembered drivers stays away, states are held back until 2 s have passed;
    // then he is forgotten.
    if (now - this.#keptAt >= GATHER_MS) this.#kept.clear();
    return this.#kept.size > 0;
  }

  #forgetField(isElsewhere: boolean): void {
    // Indices belong to one event, so `#build` asks the next one for new ones. Pace and lap length
    // hold as long as the track is the same.
    for (const seat of this.#seats.values()) seat.carIdx = null;
    if (!isElsewhere) return;
    this.#pace = new ClassPace();
    this.#lengthM = new LearntValue();
  }

  #beginSession(): void {
    this.#kept = new Map();
    this.#isSessionOver = false;
    this.#isWon = false;
    this.#isCounted = false;
    // Who joins a race that is under way has missed its start, so no green flag is shown.
    this.#wasGreen = (this.#session?.sessionMs ?? 0) >= 0;
    this.#isJoinedLate = (this.#session?.sessionMs ?? 0) > START_SEC * 1000;
    this.#greenUntil = 0;
    this.#left = [];
    for (const seat of this.#seats.values()) seat.beginSession();
  }

  #seat({ car, isConnected, driver, guid, model, team }: CarInfo): void {
    const seat = this.#seats.get(car);
    if (seat && seat.person.guid === guid) {
      // A join message carries no team, so one that is known already is kept.
      seat.person = { driver, guid, model, team: team || seat.person.team };
      return;
    }
    // A place that is free still tells who had it.
    if (!isConnected || !guid) return;
    // A driver whose car was seen stays in the states until the next session; one never seen is
    // just replaced.
    if (seat?.isSeen) {
      seat.hasLeft = true;
      this.#left.push(seat);
    }
    const next = new Seat(car, { driver, guid, model, team });
    next.goOn(this.#kept.get(guid));
    this.#seats.set(car, next);
  }

  #hear(update: CarUpdate, now: number): SimState | null {
    const seat = this.#seats.get(update.car);
    const event = this.#event;
    if (!seat || !event) return null;
    // A car that is heard again ends the reading. With cars 0, 1 and 2 heard at 0, 5 and 10 ms,
    // car 0 completes it at 100 ms, but at 40 ms it would still belong to it.
    const isNext = this.#heard.has(update.car) && now - this.#readingAt >= SAME_READING_MS;
    // Built before this update moves its seat and the clock, so that the state holds the finished
    // reading only.
    const state = isNext ? this.#build(event, now) : null;
    if (isNext || this.#heard.size === 0) {
      this.#heard.clear();
      this.#readingAt = now;
      event.clock.step(this.#simSec(now), now);
    }
    this.#heard.add(update.car);
    const lapM = seat.hear(update, event.clock.sec, now, this.#kind === 'race');
    if (lapM !== null) this.#lengthM.note(lapM);
    return state;
  }

  /** While nobody drives the session goes on all the same. */
  #buildEmpty(now: number): SimState | null {
    const event = this.#event;
    // `#readingAt` isn't moved here, so while no car is heard each further session message can
    // answer a state.
    if (!event || now - this.#readingAt < EMPTY_MS) return null;
    this.#heard.clear();
    event.clock.step(this.#simSec(now), now);
    return this.#build(event, now);
  }

  get #kind(): SessionKind {
    return sessions[this.#session?.sessionType ?? 0]?.kind ?? 'unknown';
  }

  /** The server tells it once a second. */
  #simSec(now: number): number {
    // If 12,000 ms were told at 5,000, it is 12.4 s at 5,400. Below 0 before the green.
    return ((this.#session?.sessionMs ?? 0) + now - this.#toldAt) / 1000;
  }

  #count({ car, lapSec, cuts, standings }: LapCompleted, now: number): void {
    this.#isCounted = true;
    const isRace = this.#kind === 'race';
    const at = this.#event?.clock.sec ?? Math.max(0, this.#simSec(now));
    const first = this.#seats.get(car);
    if (first) {
      first.lastSec = lapSec;
      first.endLap();
      if (cuts === 0) this.#pace.noteLap(CLASS_ID, lapSec);
    }
    const none = Number.POSITIVE_INFINITY;
    // In a race more laps come first, then less time: A with 3 laps in 300 s, B with 3 in 298 s
    // and C with 2 in 250 s give B, A, C, with a gap of 2 s for A and null for C. Elsewhere the
    // best lap alone decides. A car that is filtered out gets place 0.
    const order = standings
      .filter(({ sec, laps }) => sec !== null && (laps > 0 || !isRace))
      .sort((a, b) => (isRace ? b.laps - a.laps : 0) || (a.sec ?? none) - (b.sec ?? none));
    const [leader] = order;
    for (const standing of standings) {
      const seat = this.#seats.get(standing.car);
      if (!seat) continue;
      seat.count(standing, at);
      seat.place = order.indexOf(standing) + 1;
      const isOnLeadLap = isRace && leader?.laps === standing.laps && seat.place > 0;
      seat.gapSec = isOnLeadLap ? (standing.sec ?? 0) - (leader?.sec ?? 0) : null;
      // In a race `sec` is the whole time, so a best lap can come only from the lap just ended,
      // and only without cuts.
      const bestSec = isRace ? (standing.car === car && cuts === 0 ? lapSec : null) : standing.sec;
      if (bestSec !== null && bestSec < (seat.bestSec ?? none)) {
        seat.bestSec = bestSec;
        seat.bestLapNum = standing.laps;
      }
    }
    if (isRace && standings.some(({ isFinished }) => isFinished)) this.#isWon = true;
  }

  #build(event: OwnEvent, now: number): SimState | null {
    const session = this.#session;
    if (!session || this.#isGathering(now)) return null;
    const { sec } = event.clock;
    const lengthM = this.#lengthM.value;
    const clockSec = this.#simSec(now);
    // Only the passage through 0 brings out the flag: at 100 s on the event's clock it stays until
    // 115.
    if (this.#kind === 'race' && !this.#wasGreen && clockSec >= 0) this.#greenUntil = sec + GREEN_SEC;
    if (clockSec >= 0) this.#wasGreen = true;
    const cars = [...this.#seats.values(), ...this.#left].flatMap((seat) => {
      if (!seat.isSeen) return [];
      seat.carIdx ??= event.carIdxOf(seat.person.guid);
      return seat.read(sec, this.#pace, lengthM) ?? [];
    });
    const racePhase = this.#phase(clockSec);
    // Sets the places in `cars` itself, so it must come before `event.build`. Later than START_SEC
    // a car may be past half a lap, and the road would mislead.
    if (this.#kind === 'race' && !this.#isCounted && clockSec < START_SEC) lineUp(cars);
    // The 0 also keeps an empty field from giving -Infinity.
    const leaderLaps = Math.max(0, ...cars.map(({ laps }) => laps ?? 0));
    const isTimed = session.laps === 0;
    // Of 20 minutes, 1200 s are left before the green, 1100 after 100 s, and 0 from 1200 s on.
    const secLeft = isTimed ? Math.max(0, session.minutes * 60 - Math.max(0, clockSec)) : null;
    const areLapsKnown = this.#isCounted || !this.#isJoinedLate;
    // Who joined late can't tell the laps driven before, so null stands for unknown until a lap
    // message. Then 4 laps with the leader on 1 leave 3.
    const lapsLeft = isTimed || !areLapsKnown ? null : Math.max(0, session.laps - leaderLaps);
    return event.build(
      {
        racePhase,
        flag: this.#flag(racePhase, sec, lapsLeft === 1 || secLeft === 0),
        trackName: trackNameOf(session),
        trackType: 'road course',
        trackCategory: 'Sports Car',
        trackLengthM: lengthM,
        maxDriversPerCar: 1,
        isTimedSession: isTimed,
        countdownBinding: isTimed ? 'time' : 'laps',
        // There is no other.
        standingStart: true,
        sessionLapsTotal: isTimed ? null : session.laps,
        sessionLapsRemaining: lapsLeft,
        sessionTimeRemainingSec: secLeft,
        airTempC: session.airC,
        trackTempC: session.roadC,
      },
      cars,
    );
  }

  /**
   * The end outranks the win, and the win outranks the clock. Only a race has a phase before its
   * start.
   */
  #phase(clockSec: number): RacePhase {
    if (this.#isSessionOver) return 'cooldown';
    if (this.#isWon) return 'checkered';
    return this.#kind === 'race' && clockSec < 0 ? 'pre' : 'racing';
  }

  /**
   * The first match counts: white hides a green flag that would still be out, and outside a race
   * no flag but the checkered one can show.
   */
  #flag(racePhase: RacePhase, sec: number, isLastLap: boolean): SimFlag {
    if (isFlagOut(racePhase)) return 'checkered';
    if (this.#kind !== 'race' || racePhase === 'pre') return 'none';
    if (isLastLap) return 'white';
    return sec < this.#greenUntil ? 'green' : 'none';
  }
}

/** On the grid and just after it the road tells the order: the grid stands behind the line. */
function lineUp(cars: RawCar[]): void {
  // 0.98 counts as -0.02, so a car on the grid comes behind one at 0.01, just past the line.
  const way = ({ pct }: RawCar) => ((pct ?? 0) > 0.5 ? (pct ?? 0) - 1 : (pct ?? 0));
  cars
    .filter(({ loc }) => loc === 'on-track')
    .sort((a, b) => way(b) - way(a))
    .forEach((car, i) => {
      car.place = i + 1;
    });
}

/** Its folder's name as people write it. */
function trackNameOf({ track, layout }: SessionInfo): string {
  // `ks_short_course` becomes "Short Course"; an empty layout adds no dash.
  const readable = (name: string) =>
    name
      .replace(/^ks_/, '')
      .split(/[_-]+/)
      .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
      .join(' ');
  return [track, layout].filter(Boolean).map(readable).join(' - ');
}
