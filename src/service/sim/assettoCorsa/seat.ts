// One driver on a server of Assetto Corsa.
import { keepSame } from '#common/lib/keepSame.ts';
import type { ClassPace } from '../own/classPace.ts';
import { driveOn } from '../own/driveOn.ts';
import { LapTracer } from '../own/lapTrace.ts';
import { numberOf } from '../own/numberOf.ts';
import { Overtaking } from '../own/overtaking.ts';
import { unratedDriver, untold } from '../own/untold.ts';
import type { SavedStanding } from '../snapshot/savedState.ts';
import type { RawCar, RawIdentity } from '../types.ts';
import type { CarUpdate, Standing } from './messages.ts';

export interface Person {
  driver: string;
  guid: string;
  model: string;
  team: string;
}

/** Numbers of classes and cars begin there, far from those of other simulators. */
const FIRST_NUMBER = 920_000;
export const CLASS_ID = FIRST_NUMBER;
const GONE_SEC = 5;
/** The server counts a lap this soon; later its word was lost. */
const COUNTED_SEC = 2;
/** A car that falls back by less on its lap was told late. */
const LATE_PCT = 0.01;

export class Seat {
  readonly slot: number;
  person: Person;
  /** Null until it is on the track for the first time. */
  carIdx: number | null = null;
  hasLeft = false;
  place = 0;
  gapSec: number | null = null;
  lastSec: number | null = null;
  bestSec: number | null = null;
  bestLapNum: number | null = null;
  #update: CarUpdate | null = null;
  #at = 0;
  #order = new Overtaking();
  #who: RawIdentity | null = null;
  #tracer = new LapTracer();
  /** Since the line; null until it was crossed. */
  #drivenM: number | null = null;
  /** Null until the server's first table. */
  #laps: number | null = null;
  #countedAt = Number.NEGATIVE_INFINITY;
  /** A lap that was driven in a race, and that the server has not counted yet. */
  #dueAt: number | null = null;
  /** The server has counted a lap whose end was not seen yet. */
  #isAtLine = false;
  /** Where it was before a restart; null once it was seen again. */
  #keptPct: number | null = null;

  constructor(slot: number, person: Person) {
    this.slot = slot;
    this.person = person;
  }

  get isSeen(): boolean {
    return this.#update !== null;
  }

  beginSession(): void {
    Object.assign(this, { place: 0, gapSec: null, lastSec: null, bestSec: null, bestLapNum: null });
    this.#tracer = new LapTracer();
    this.#drivenM = null;
    this.#laps = null;
    this.#countedAt = Number.NEGATIVE_INFINITY;
    this.#dueAt = null;
    this.#isAtLine = false;
    this.#keptPct = null;
  }

  get standing(): SavedStanding | null {
    const { place, gapSec, lastSec, bestSec, bestLapNum } = this;
    const isFinished = this.#isHome;
    const pct = this.#update?.pct ?? this.#keptPct;
    const times = { place, gapSec, lastSec, bestSec, bestLapNum };
    return pct === null ? null : { pct, laps: this.#laps, isFinished, ...times };
  }

  goOn(standing: SavedStanding | undefined): void {
    if (!standing) return;
    const { pct, laps, isFinished, ...times } = standing;
    Object.assign(this, times);
    this.#laps = laps;
    if (isFinished) this.#countedAt = Number.POSITIVE_INFINITY;
    this.#keptPct = pct;
  }

  get #isHome(): boolean {
    return this.#countedAt === Number.POSITIVE_INFINITY;
  }

  endLap(): void {
    this.#isAtLine = (this.#update?.pct ?? 0) > 0.5;
  }

  /** By the server's table. */
  count({ laps, isFinished }: Standing, at: number): void {
    const known = this.#laps ?? -1;
    if (laps > known || isFinished) {
      this.#laps = Math.max(known, laps);
      this.#countedAt = isFinished ? Number.POSITIVE_INFINITY : at;
      this.#dueAt = null;
    }
  }

  /** `at` on the session's clock; answers how long a whole lap was. */
  hear(update: CarUpdate, at: number, now: number, isRace: boolean): number | null {
    const known = this.#update;
    const late = (known?.pct ?? 0) - update.pct;
    if (!this.#order.accepts(late > 0 && late < LATE_PCT, now)) return null;
    this.#update = update;
    this.#at = at;
    this.hasLeft = false;
    if (update.pct < 0.5) this.#isAtLine = false;
    const hasEndedLap = this.#keptPct !== null && this.#keptPct - update.pct > LATE_PCT;
    this.#keptPct = null;
    // The server told it while nobody listened.
    if (isRace && hasEndedLap && this.#laps !== null && !this.#isHome) {
      this.#laps += 1;
      this.lastSec = null;
    }
    if (!known) return null;
    const [x, y, z] = known.at;
    const stepM = Math.hypot(update.at[0] - x, update.at[1] - y, update.at[2] - z);
    const lapM = this.#drivenM === null ? null : this.#drivenM + stepM;
    const isLine = late > 0.5;
    this.#drivenM = isLine ? 0 : lapM;
    if (!isLine) return null;
    // The server's word on this lap can come first.
    if (isRace && lapM !== null && at - this.#countedAt > COUNTED_SEC) this.#dueAt = at;
    return lapM;
  }

  read(time: number, pace: ClassPace, trackLengthM: number | null): RawCar | null {
    const update = this.#update;
    if (!update || this.carIdx === null) return null;
    const seenPct = driveOn(update.pct, time - this.#at, update.speedKph, trackLengthM);
    // Else it would be a whole lap further for a moment.
    const pct = this.#isAtLine ? 0 : seenPct;
    if (this.#dueAt !== null && time - this.#dueAt > COUNTED_SEC) {
      this.#laps = this.#laps === null ? null : this.#laps + 1;
      this.#dueAt = null;
    }
    const isGone = this.hasLeft || time - this.#at > GONE_SEC;
    const lap = isGone ? null : this.#tracer.step(seenPct, time);
    if (lap) pace.noteTrace(CLASS_ID, lap);
    const who = this.#identify(this.carIdx, pace.lapSec(CLASS_ID, trackLengthM));
    return {
      ...untold,
      who,
      pct,
      laps: this.#laps,
      loc: isGone ? 'not-in-world' : 'on-track',
      onPitRoad: false,
      arePitsUntold: true,
      place: this.place,
      gapSec: this.gapSec,
      intoLapSec: isGone ? null : pace.intoLapSec(CLASS_ID, pct, who.classLapSec),
      lastSec: this.lastSec,
      bestSec: this.bestSec,
      bestLapNum: this.bestLapNum,
      speedKph: isGone ? null : update.speedKph,
      gear: update.gear,
      rpm: update.rpm,
    };
  }

  #identify(carIdx: number, classLapSec: number | null): RawIdentity {
    const { driver, guid, model, team } = this.person;
    this.#who = keepSame(this.#who, {
      ...unratedDriver,
      carIdx,
      carNumber: String(this.slot + 1),
      driverName: driver,
      driverKey: `steam:${guid}`,
      teamName: team.trim() || null,
      carId: FIRST_NUMBER + numberOf(model),
      carPath: model,
      classId: CLASS_ID,
      className: '',
      classColor: '#ffcc00',
      classLapSec,
      country: null,
    });
    return this.#who;
  }
}
