// Remembers what chosen sources said at the end of each of a driver's last laps.
import { calcLimits } from '../../domain/calcLimits.ts';
import type { SimCar, SimState } from '../../domain/live/simState.ts';
import { sessionKey } from '../../race/sessionKeys.ts';
import {
  type CalculationSource,
  findCalculationSource,
  type RaceSources,
} from '../data/calculationSources.ts';
import type { CustomCellValue } from '../data/types.ts';
import { raceSourcesOf } from './raceSources.ts';

/** The simulator counts the lap first and posts its time up to this much later. */
const SETTLE_MS = 3000;
/** Sixty cars with all their drivers of a long race. */
const MAX_DRIVERS = 512;

interface DriverLaps {
  /** By source, newest lap first; null for a lap that nobody saw. */
  readonly rings: Map<string, CustomCellValue[]>;
  /** Values of the newest lap that may still be those of the lap before. */
  readonly held: Map<string, CustomCellValue>;
  heldUntil: number;
}

export type LapMemoryExtras = Pick<RaceSources, 'championship' | 'profiles'>;

export class LapMemory {
  readonly #now: () => number;
  #sources: CalculationSource[] = [];
  #session: string | null = null;
  /** Laps completed, by car index. */
  readonly #laps = new Map<number, number>();
  /** By member id, first seen first. */
  readonly #drivers = new Map<number, DriverLaps>();

  /** `now`: milliseconds of a clock that never jumps. */
  constructor(now: () => number) {
    this.#now = now;
  }

  /** Keys that name no source of drivers are left out. */
  setSources(keys: readonly string[]): void {
    this.#sources = [...new Set(keys)].flatMap((key) => {
      const source = findCalculationSource(key, 'driver');
      return source?.scope === 'driver' ? [source] : [];
    });
    if (this.#sources.length === 0) this.clear();
    const tracked = new Set(this.trackedSources());
    for (const { rings, held } of this.#drivers.values())
      for (const key of [...rings.keys()].filter((key) => !tracked.has(key))) {
        rings.delete(key);
        held.delete(key);
      }
  }

  trackedSources(): string[] {
    return this.#sources.map(({ key }) => key);
  }

  /** Wants every state: a lap that it doesn't see end is remembered without a value. */
  observe(state: SimState | null, extras: LapMemoryExtras): void {
    if (!state || this.#sources.length === 0 || state.replay.state !== 'live') return;
    const session = sessionKey(state);
    if (session !== this.#session) {
      this.clear();
      this.#session = session;
    }
    const race = raceSourcesOf(state, extras);
    for (const car of state.cars) {
      const { carIdx, lapsCompleted } = car;
      if (!isCount(carIdx) || !isCount(lapsCompleted)) continue;
      const before = this.#laps.get(carIdx);
      this.#laps.set(carIdx, lapsCompleted);
      if (!(car.custId > 0)) continue;
      if (before !== undefined && lapsCompleted > before) this.#record(car, lapsCompleted - before, race);
      else this.#settle(car, race);
    }
  }

  /** Of 1, the last completed lap, up to 10 laps back. */
  read(custId: number, key: string, lapsBack: number): CustomCellValue {
    return this.#drivers.get(custId)?.rings.get(key)?.[lapsBack - 1] ?? null;
  }

  clear(): void {
    this.#drivers.clear();
    this.#laps.clear();
  }

  #record(car: SimCar, laps: number, race: RaceSources): void {
    const driver = this.#driver(car.custId);
    driver.held.clear();
    driver.heldUntil = this.#now() + SETTLE_MS;
    const unseen = Array<null>(Math.min(laps - 1, calcLimits.memoryLaps)).fill(null);
    for (const source of this.#sources) {
      const value = capture(source, car, race);
      const ring = driver.rings.get(source.key) ?? [];
      if (value === null || (laps === 1 && value === ring[0])) driver.held.set(source.key, value);
      driver.rings.set(source.key, [value, ...unseen, ...ring].slice(0, calcLimits.memoryLaps));
    }
  }

  /** Takes values over that change right after the line: they belong to the lap that has just ended. */
  #settle(car: SimCar, race: RaceSources): void {
    const driver = this.#drivers.get(car.custId);
    if (!driver || driver.held.size === 0) return;
    if (this.#now() > driver.heldUntil) {
      driver.held.clear();
      return;
    }
    for (const source of this.#sources) {
      if (!driver.held.has(source.key)) continue;
      const value = capture(source, car, race);
      if (value === null || value === driver.held.get(source.key)) continue;
      driver.rings.get(source.key)?.splice(0, 1, value);
      driver.held.delete(source.key);
    }
  }

  #driver(custId: number): DriverLaps {
    let driver = this.#drivers.get(custId);
    if (!driver) {
      const [oldest] = this.#drivers.keys();
      if (this.#drivers.size >= MAX_DRIVERS && oldest !== undefined) this.#drivers.delete(oldest);
      driver = { rings: new Map(), held: new Map(), heldUntil: 0 };
      this.#drivers.set(custId, driver);
    }
    return driver;
  }
}

function capture(source: CalculationSource, car: SimCar, race: RaceSources): CustomCellValue {
  return source.read({ ...race, car, custId: car.custId }) ?? null;
}

function isCount(value: number): boolean {
  return Number.isInteger(value) && value >= 0;
}
