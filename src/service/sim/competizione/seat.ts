// One car of Competizione: who sits in it by the entry list, and what was heard of it last.
import { keepSame } from '#common/lib/keepSame.ts';
import type { ClassPace } from '../own/classPace.ts';
import { driveOn } from '../own/driveOn.ts';
import { type LapTrace, LapTracer } from '../own/lapTrace.ts';
import { Overtaking } from '../own/overtaking.ts';
import { unratedDriver, untold } from '../own/untold.ts';
import type { RawCar, RawIdentity } from '../types.ts';
import type { CarUpdate, Entry } from './messages.ts';
import { type CarClass, countryOf, locations } from './tables.ts';

/** Nothing was heard of a car for so long: it has left. */
const GONE_SEC = 5;
/** A lap clock that fell by less did not start anew: an older datagram came late. */
const LATE_SEC = 2;
const LATE_PCT = 0.01;

export class Seat {
  /** Null until it is on the track for the first time. */
  carIdx: number | null = null;
  entry: Entry;
  /** 0: none. */
  place = 0;
  #update: CarUpdate | null = null;
  /** On the session's clock. */
  #at = 0;
  #order = new Overtaking();
  #who: RawIdentity | null = null;
  #tracer = new LapTracer();
  #bestLapNum: number | null = null;

  constructor(entry: Entry) {
    this.entry = entry;
  }

  get update(): CarUpdate | null {
    return this.#update;
  }

  /** In another session nothing of the last one counts. */
  forget(): void {
    this.#update = null;
    this.place = 0;
    this.#order = new Overtaking();
    this.#tracer = new LapTracer();
    this.#bestLapNum = null;
  }

  /** False for an update that a newer one has overtaken. */
  hear(update: CarUpdate, at: number, now: number): boolean {
    const known = this.#update;
    if (!this.#order.accepts(known !== null && isBehind(update, known), now)) return false;
    // Of a best lap from before nobody knows which one it was.
    if (known && update.best.sec !== known.best.sec) this.#bestLapNum = update.best.sec && update.laps;
    this.#update = update;
    this.#at = at;
    return true;
  }

  shiftClock(sec: number): void {
    this.#at += sec;
  }

  /** Where it is at that time; the line lies at `lineAt` of the simulator's lap. */
  fractionAt(time: number, trackLengthM: number, lineAt: number): number {
    const update = this.#update;
    if (!update) return 0;
    const fromLine = update.pct - lineAt;
    const pct = fromLine - Math.floor(fromLine);
    return driveOn(pct, time - this.#at, update.speedKph, trackLengthM);
  }

  /** Answers a lap that was driven from line to line on the track. */
  trace(pct: number, time: number): LapTrace | null {
    if (this.#update?.location === locations.track) return this.#tracer.step(pct, time);
    this.#tracer = new LapTracer();
    return null;
  }

  read(time: number, pct: number, carClass: CarClass, pace: ClassPace, trackLengthM: number): RawCar | null {
    const update = this.#update;
    if (!update || this.carIdx === null) return null;
    const who = this.#identify(this.carIdx, update, carClass, pace.lapSec(carClass.id, trackLengthM));
    const isGone = update.location === 0 || time - this.#at > GONE_SEC;
    const onPitRoad = !isGone && update.location !== locations.track;
    return {
      ...untold,
      who,
      pct,
      laps: update.laps,
      loc: isGone ? 'not-in-world' : placeOf(update),
      onPitRoad,
      place: this.place,
      intoLapSec: isGone ? null : pace.intoLapSec(carClass.id, pct, who.classLapSec),
      lastSec: update.last.sec,
      isLastDeleted: update.last.isInvalid,
      bestSec: update.best.isInvalid ? null : update.best.sec,
      bestLapNum: this.#bestLapNum,
      speedKph: isGone ? null : update.speedKph,
      gear: update.gear,
      rpm: null,
    };
  }

  #identify(carIdx: number, update: CarUpdate, carClass: CarClass, classLapSec: number | null): RawIdentity {
    const { entry } = this;
    const driver = entry.drivers[update.driver] ?? entry.drivers[0];
    this.#who = keepSame(this.#who, {
      ...unratedDriver,
      carIdx,
      carNumber: String(entry.raceNumber),
      driverName: driver ? `${driver.firstName} ${driver.lastName}`.trim() : '',
      driverKey: `acc:${carIdx}:${update.driver}`,
      teamName: entry.team.trim() || null,
      // The pictures of makes and cars go by another simulator's numbers.
      carId: 910_000 + entry.model,
      carPath: `acc_${entry.model}`,
      classId: carClass.id,
      className: carClass.name,
      classColor: carClass.color,
      classLapSec,
      country: countryOf(driver?.nationality ?? 0),
    });
    return this.#who;
  }
}

function isBehind(update: CarUpdate, known: CarUpdate): boolean {
  if (update.laps !== known.laps) return update.laps < known.laps;
  const lateSec = (known.current.sec ?? 0) - (update.current.sec ?? 0);
  if (lateSec !== 0) return lateSec > 0 && lateSec < LATE_SEC;
  const latePct = known.pct - update.pct;
  return latePct > 0 && latePct < LATE_PCT;
}

function placeOf({ location, speedKph }: CarUpdate): RawCar['loc'] {
  if (location === locations.pitLane && speedKph < 1) return 'in-pit-stall';
  return location === locations.pitLane || location === locations.pitEntry ? 'approaching-pits' : 'on-track';
}
