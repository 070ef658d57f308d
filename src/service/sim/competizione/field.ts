// All cars of Competizione, and what their laps teach about the track.
import { ClassPace } from '../own/classPace.ts';
import { fractionAt, type LapTrace, lapSecOf } from '../own/lapTrace.ts';
import { LearntValue } from '../own/learntValue.ts';
import type { RawCar } from '../types.ts';
import type { CarUpdate, Entry, Lap } from './messages.ts';
import { Seat } from './seat.ts';
import { type CarClass, classOfCup, classOfModel, onlyClass } from './tables.ts';

/** The entries follow their list; what is missing after this long was lost. */
const ENTRIES_MS = 2000;
/** A lap time belongs to the lap that was seen when both are as long, give or take this. */
const SAME_LAP_SEC = 0.3;
/** After more such readings in a row the simulator means it. */
const MOST_CONTESTED = 4;
/** Ten readings a second place the line no better. */
const SAME_LINE_PCT = 0.002;

export class Field {
  /** By the simulator's own numbers. */
  readonly #seats = new Map<number, Seat>();
  /** Cars whose number another one has now. */
  readonly #left: Seat[] = [];
  readonly #pace = new ClassPace();
  #classOf: (entry: Entry) => CarClass = () => onlyClass;
  #listed: { cars: readonly number[]; at: number } | null = null;
  #hasStranger = false;
  /** Readings in a row with two cars in one place. */
  #contested = 0;
  #line = new LearntValue();
  /** Ends of the first two sectors. */
  readonly #splits = [new LearntValue(), new LearntValue()] as const;
  #sectorStarts: number[] = [];
  /** The last lap of a car as it was seen, and as it was timed: one of them comes first. */
  readonly #driven = new Map<Seat, LapTrace>();
  readonly #timed = new Map<Seat, Lap>();

  get sectorStarts(): number[] {
    return this.#sectorStarts;
  }

  /** Where the line is, and the sectors. */
  get learnt(): (number | null)[] {
    return [this.#line.value, ...this.#sectorStarts];
  }

  set learnt([line = null, ...sectorStarts]: readonly (number | null)[]) {
    this.#line = new LearntValue(line);
    this.#sectorStarts = sectorStarts.filter((start) => start !== null);
  }

  get mostDrivers(): number {
    return Math.max(1, ...Array.from(this.#seats.values(), ({ entry }) => entry.drivers.length));
  }

  get mostLaps(): number {
    return Math.max(0, ...Array.from(this.#seats.values(), ({ update }) => update?.laps ?? 0));
  }

  /** Some car can't be named, though its entry had the time to arrive. */
  isIncomplete(now: number): boolean {
    const listed = this.#listed;
    if (!listed || this.#hasStranger) return true;
    return now - listed.at >= ENTRIES_MS && listed.cars.some((car) => !this.#seats.has(car));
  }

  /** The whole list is there, or had the time to arrive. */
  isNamed(now: number): boolean {
    const listed = this.#listed;
    if (!listed) return false;
    return now - listed.at >= ENTRIES_MS || listed.cars.every((car) => this.#seats.has(car));
  }

  /** Whether each of them has told where it is, too: what is remembered of a race goes to the cars of its first reading. */
  isHeard(now: number): boolean {
    const isLate = now - (this.#listed?.at ?? now) >= ENTRIES_MS;
    return isLate || [...this.#seats.values()].every(({ update }) => update);
  }

  list(cars: readonly number[], now: number): void {
    this.#listed = { cars, at: now };
    this.#hasStranger = false;
  }

  enter(entry: Entry): void {
    const seat = this.#seats.get(entry.car);
    if (seat?.entry.raceNumber === entry.raceNumber) seat.entry = entry;
    else {
      if (seat) this.#left.push(seat);
      this.#seats.set(entry.car, new Seat(entry));
    }
    this.#hasStranger = false;
    this.#classOf = classesOf(Array.from(this.#seats.values(), (other) => other.entry));
  }

  /** Of the simulator's number; null for a car that isn't known. */
  carIdx(car: number): number | null {
    return this.#seats.get(car)?.carIdx ?? null;
  }

  simulatorsNumber(carIdx: number): number | null {
    for (const [car, seat] of this.#seats) if (seat.carIdx === carIdx) return car;
    return null;
  }

  beginSession(): void {
    this.#left.length = 0;
    this.#driven.clear();
    this.#timed.clear();
    for (const seat of this.#seats.values()) seat.forget();
  }

  /** `at` on the session's clock. */
  hear(update: CarUpdate, at: number, now: number): void {
    const seat = this.#seats.get(update.car);
    if (!seat || seat.entry.drivers.length !== update.drivers) {
      this.#hasStranger = true;
      if (!seat) return;
    }
    const before = seat.update;
    if (!seat.hear(update, at, now) || !before) return;
    if (update.laps === before.laps + 1) this.#learnLine(before.pct, update.pct);
    const { last } = update;
    if (last.sec === null || last.sec === before.last.sec || last.isInvalid) return;
    this.#pace.noteLap(this.#classOf(seat.entry).id, last.sec);
    this.#timed.set(seat, last);
  }

  shiftClock(sec: number): void {
    for (const seat of this.#seats.values()) seat.shiftClock(sec);
  }

  read(time: number, trackLengthM: number, carIdxOf: (key: string) => number): RawCar[] {
    this.#settlePlaces();
    const line = this.#line.value ?? 0;
    const lineAt = Math.abs(line) < SAME_LINE_PCT ? 0 : line;
    return [...this.#seats.values(), ...this.#left].flatMap((seat) => {
      if (!seat.update) return [];
      seat.carIdx ??= carIdxOf(`${seat.entry.car}:${seat.entry.raceNumber}`);
      const carClass = this.#classOf(seat.entry);
      const pct = seat.fractionAt(time, trackLengthM, lineAt);
      const lap = seat.trace(pct, time);
      if (lap) this.#driven.set(seat, lap);
      this.#learnLap(seat, carClass.id);
      return seat.read(time, pct, carClass, this.#pace, trackLengthM) ?? [];
    });
  }

  /** Each car tells its own place: two in one place mean that a datagram is missing, and the next reading has it. */
  #settlePlaces(): void {
    const seats = [...this.#seats.values()].filter(({ update }) => update && update.place > 0);
    const isWhole = new Set(seats.map(({ update }) => update?.place)).size === seats.length;
    this.#contested = isWhole ? 0 : this.#contested + 1;
    if (this.#contested > 0 && this.#contested <= MOST_CONTESTED) return;
    for (const seat of this.#seats.values()) seat.place = seat.update?.place ?? 0;
  }

  /** The simulator's lap can begin beside the line at which it counts. */
  #learnLine(from: number, to: number): void {
    const signed = (pct: number) => (pct > 0.5 ? pct - 1 : pct);
    this.#line.note((signed(from) + signed(to)) / 2);
  }

  #learnLap(seat: Seat, classId: number): void {
    const lap = this.#driven.get(seat);
    const last = this.#timed.get(seat);
    if (!lap || last?.sec == null) return;
    this.#driven.delete(seat);
    this.#timed.delete(seat);
    if (Math.abs(lapSecOf(lap) - last.sec) > SAME_LAP_SEC) return;
    this.#pace.noteTrace(classId, lap);

    const [first = null, second = null, third = null] = last.splits;
    if (this.#sectorStarts.length > 0 || first === null || second === null || third === null) return;
    const [end, nextEnd] = this.#splits;
    end.note(fractionAt(lap, first));
    nextEnd.note(fractionAt(lap, first + second));
    if (end.value !== null && nextEnd.value !== null) this.#sectorStarts = [0, end.value, nextEnd.value];
  }
}

/** By the cars when they differ, else by their crews. */
function classesOf(entries: readonly Entry[]): (entry: Entry) => CarClass {
  const count = (classOf: (entry: Entry) => CarClass) =>
    new Set(entries.map((entry) => classOf(entry).id)).size;
  const byModel = ({ model }: Entry) => classOfModel(model);
  const byCup = ({ cup }: Entry) => classOfCup(cup);
  if (count(byModel) > 1) return byModel;
  return count(byCup) > 1 ? byCup : () => onlyClass;
}
