// Keeps the last moments of the race, so that one incident can be looked at frame by frame later.
import { CONTRACT_VERSION, type StandingsCar } from '#common/domain/live/payloads.ts';
import type { IncidentTrackType, IncidentTuning } from '#common/race/incidents/incidentTuning.ts';

/**
 * The type below is derived from this list, so a field added here is recorded and typed at once,
 * and a name that the car does not have fails to compile.
 */
const carFields = [
  'carIdx',
  'carNumber',
  'driverName',
  'lap',
  'lapDistPct',
  'speedKph',
  'trackLoc',
  'trackSurfaceMaterial',
  'steerRad',
  'carFlag',
  'onPitRoad',
  'isStopped',
  'pitTimeSec',
  'gear',
  'rpm',
  'incidentCount',
  'lastLapTimeSec',
  'bestLapTimeSec',
] as const satisfies readonly (keyof StandingsCar)[];

export type TickCar = Pick<StandingsCar, (typeof carFields)[number]>;

/**
 * Picks the listed fields into a new object, so the recorder does not hold on to the whole car.
 */
export function tickCar(car: StandingsCar): TickCar {
  return Object.fromEntries(carFields.map((field) => [field, car[field]])) as unknown as TickCar;
}

export interface RecorderTick {
  readonly sessionTime: number;
  /** Wall clock, ms. */
  readonly wallTime: number;
  readonly mode: 'live' | 'predicted';
  readonly underCaution: boolean;
  readonly cars: readonly TickCar[];
}

export interface CaptureMeta {
  readonly profile: IncidentTrackType;
  readonly trackType: IncidentTrackType;
  readonly config: IncidentTuning;
}

export interface RecorderCapture extends CaptureMeta {
  readonly schema: 1;
  readonly triggeredAtMs: number;
  readonly reason: string;
  readonly contractVersion: number;
  readonly ticks: readonly RecorderTick[];
}

/**
 * The moment that is being taken: when it was noted, why, and the settings of that time, which go
 * into the capture even if they change before it is complete.
 */
interface Trigger {
  readonly at: number;
  readonly reason: string;
  readonly meta: CaptureMeta;
}

/** Frames come a little late. */
const SPARE_MS = 2000;

/**
 * Holds a sliding window of ticks and at most one trigger. For each tick the caller notes a reason
 * first, if there is one, and then records; the capture comes out of a later call to record.
 */
export class TickRecorder {
  readonly #preMs: number;
  readonly #postMs: number;
  #ticks: RecorderTick[] = [];
  #trigger: Trigger | null = null;

  constructor({ preMs, postMs } = { preMs: 8000, postMs: 6000 }) {
    this.#preMs = preMs;
    this.#postMs = postMs;
  }

  get hasPending(): boolean {
    return this.#trigger !== null;
  }

  /** Another moment is taken only once the last one is complete. */
  note(reason: string, meta: CaptureMeta, wallTime: number): void {
    // A note that comes while one is pending is dropped without a word; ask for the pending state
    // first if it must not be lost.
    this.#trigger ??= { at: wallTime, reason, meta };
  }

  /** Gives the moment that was noted once enough has followed it. */
  record(tick: RecorderTick): RecorderCapture | null {
    this.#ticks.push(tick);
    // With the defaults 16 seconds are kept. For a trigger at 20000 ms the capture spans 12000 to
    // 26000; if the closing tick comes as late as 27500, ticks from 11500 on are still there.
    const oldest = tick.wallTime - this.#preMs - this.#postMs - SPARE_MS;
    const fresh = this.#ticks.findIndex(({ wallTime }) => wallTime >= oldest);
    // The index is -1 when no tick is recent enough; it is raised to 0 so that nothing is removed
    // then.
    this.#ticks.splice(0, Math.max(0, fresh));
    const trigger = this.#trigger;
    if (!trigger || tick.wallTime - trigger.at < this.#postMs) return null;
    // Freed before the capture is returned, so the next note can start another moment.
    this.#trigger = null;
    return {
      schema: 1,
      triggeredAtMs: trigger.at,
      reason: trigger.reason,
      ...trigger.meta,
      contractVersion: CONTRACT_VERSION,
      ticks: this.#ticks.filter(
        ({ wallTime }) => wallTime >= trigger.at - this.#preMs && wallTime <= trigger.at + this.#postMs,
      ),
    };
  }
}
