// Assetto Corsa EVO as a telemetry source. It runs on this machine, and there is no way back to it.
import { loadSharedObjects, type SharedObjects } from '../../lib/sharedMemory.ts';
import { READ_MS, SEARCH_MS, STALE_MS } from '../constants.ts';
import type { OwnEvent } from '../own/ownEvent.ts';
import { OwnSource, type OwnSourceOptions } from '../own/ownSource.ts';
import { EvoPages, type Reading } from './pages.ts';
import { EvoRace } from './race.ts';

export interface EvoOptions extends OwnSourceOptions {
  /**
   * Lets a caller bring its own shared memory, as the tests do.
   */
  load?: () => Promise<SharedObjects>;
}

const OFF = 0;
/**
 * Holds in both directions, as a car can roll backwards.
 */
const FASTEST_KPH = 600;
/** Positions of several cars must have moved for so long before the field counts as live. */
const MOVING_MS = 10_000;
const FEWEST_CARS = 3;

/**
 * A timer reads the pages; a sound reading with a new picture goes through `EvoRace` and is shown.
 * Anything else closes the pages, and the search goes on after a pause.
 */
export class EvoTelemetry extends OwnSource {
  readonly #race: EvoRace;
  readonly #load: () => Promise<SharedObjects>;
  #pages: EvoPages | null = null;
  #timer: NodeJS.Timeout | null = null;
  /**
   * Minus infinity lets the first read search at once.
   */
  #searchedAt = Number.NEGATIVE_INFINITY;
  #isStopped = false;
  #isStrange = false;
  #movingSince: number | null = null;
  /**
   * The last reading shown; null means that the simulator is being searched for.
   */
  #before: Reading | null = null;

  constructor(options: EvoOptions) {
    super('ac-evo', options);
    this.#load = options.load ?? loadSharedObjects;
    this.#race = new EvoRace({
      log: options.log,
      restore: options.sessionStore.load(),
      configure: (builder) => this.configure(builder),
    });
  }

  protected get event(): OwnEvent | null {
    return this.#race.event;
  }

  protected open(): void {
    this.#isStopped = false;
    this.#load().then(
      (objects) => {
        // `close` may run while the objects still load. Without this check a timer would start
        // afterwards that nobody clears.
        if (this.#isStopped) return;
        this.#pages = new EvoPages(objects);
        this.#timer = setInterval(() => this.#read(), READ_MS);
      },
      (error) => this.log.warn('[sim] EVO can not be read on this machine', { reason: String(error) }),
    );
  }

  protected close(): void {
    this.#isStopped = true;
    if (this.#timer) clearInterval(this.#timer);
    this.#timer = null;
    this.#pages?.close();
    this.#pages = null;
  }

  protected look(silentMs: number): void {
    // Held open, the memory of a simulator that has ended stays as it was.
    if (silentMs >= STALE_MS) this.#pages?.close();
  }

  #read(): void {
    const now = this.now();
    // The pause between searches applies only while there is no reading; otherwise each tick
    // reads.
    if (!this.#before && now - this.#searchedAt < SEARCH_MS) return;
    const reading = this.#pages?.read() ?? null;
    const isThere = reading !== null && reading.status !== OFF && this.#isSound(reading);
    if (!isThere) {
      this.#pages?.close();
      this.#searchedAt = now;
      this.#before = null;
      return;
    }
    // An unchanged picture is not reported as heard, so a simulator that hangs counts as silent.
    if (reading.picture === this.#before?.picture) return;
    this.heard();
    // Compares with `#before`, so it has to run before that is replaced.
    this.#watchField(reading, now);
    this.#before = reading;
    this.show(this.#race.read(reading, now));
  }

  /** A build that lays out its memory in another way must not be shown. */
  #isSound({ version, track, cars, shown }: Reading): boolean {
    const { speedKph, pct, place } = shown;
    const isSound =
      /^[\x20-\x7e]+$/.test(version) &&
      track !== '' &&
      speedKph >= -FASTEST_KPH &&
      speedKph <= FASTEST_KPH &&
      pct >= 0 &&
      pct <= 1 &&
      place <= Math.max(100, cars.length);
    // Warns once for a run of unsound readings. An empty track is refused without a word.
    if (!isSound && !this.#isStrange && track !== '') {
      this.log.warn('[sim] EVO shares something unknown', { version });
    }
    this.#isStrange = !isSound;
    return isSound;
  }

  #watchField({ cars }: Reading, now: number): void {
    if (this.capabilities.liveField) return;
    // Counts cars whose place differs from the last reading; one that has just appeared has
    // nothing to compare with.
    const moved = cars.filter(({ id, at }) => {
      const before = this.#before?.cars.find((car) => car.id === id)?.at;
      return before && (before[0] !== at[0] || before[1] !== at[1]);
    });
    // One reading with fewer moving cars starts the wait over: after 6 seconds of movement and a
    // standstill, the full 10 are needed again.
    if (moved.length < FEWEST_CARS) this.#movingSince = null;
    else this.#movingSince ??= now;
    if (this.#movingSince !== null && now - this.#movingSince >= MOVING_MS) {
      this.capabilities = { ...this.capabilities, liveField: true };
    }
  }
}
