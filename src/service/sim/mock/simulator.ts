// The simulated race as a telemetry source: ten snapshots a second, made by the code that serves real simulators.

import type { SimState } from '#common/domain/live/simState.ts';
import type { GridInvert } from '#common/domain/scene/grid.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Log } from '../../lib/log.ts';
import { LiveSource } from '../liveSource.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { MockField, RawFrame, TelemetrySource } from '../types.ts';
import { Cameras, cameraGroups } from './cameras.ts';
import { MAX_DRIVERS } from './drivers.ts';
import { club, endurance, type MockEvent, oval, ovalHeats, road, roadHeats } from './events.ts';
import type { Mishap } from './mishaps.ts';
import { isAt, type Moment } from './moments.ts';
import { OverrideLayer } from './overrides.ts';
import { pedalsOf } from './readings.ts';
import { ReplayDeck } from './replayDeck.ts';
import { FRAMES_PER_SEC, ReplayTape } from './replayTape.ts';
import { STEP_SEC } from './session.ts';
import { phaseAt } from './track.ts';
import { MockWeekend } from './weekend.ts';

/** Oval and road take turns; the others are followed by their like. */
const weekends = { oval, road, endurance, club };
export type Weekend = keyof typeof weekends;

const heats: Partial<Record<Weekend, MockEvent>> = { road: roadHeats };

/** What the settings say about the weekend; anything unknown is the oval. */
export function readWeekend(text: string): Weekend {
  return Object.hasOwn(weekends, text) ? (text as Weekend) : 'oval';
}

export interface MockSimulatorOptions {
  log: Pick<Log, 'debug' | 'error'>;
  cars?: number | null;
  /** The first weekend. */
  event?: Weekend;
  heats?: boolean;
  start?: Moment;
  /** Steps for each tenth of a second, 1 to 10. */
  speed?: number;
  seed?: number;
  /** Wall clock, in ms. */
  now?: () => number;
  paintUrl?: (custId: number) => string | null;
  /** What shall happen in the races, on top of what they bring by themselves. */
  mishaps?: readonly Mishap[];
  /** Laps are deleted, whatever the event. */
  trackLimits?: boolean;
}

const MIN_CARS = 2;
const DEFAULT_CARS = 26;
const FIRST_SUB_SESSION = 50_000_000;
const FRAMES_PER_STEP = FRAMES_PER_SEC * STEP_SEC;
/** What lies before the start is built into a state at every fourth step: the builder bridges up to a second. */
const PAST_STEPS = 4;
/** No moment of a weekend is further away. */
const LONGEST_SKIP_SEC = 3600;

export class MockSimulator extends LiveSource implements TelemetrySource, MockField {
  readonly cameras = new Cameras();
  readonly deck = new ReplayDeck();
  tape: ReplayTape;
  weekend: MockWeekend;
  /** Frames of the tape at which a car got into trouble. */
  readonly incidents: { frame: number; carIdx: number }[] = [];
  readonly #options: MockSimulatorOptions;
  #builder: SnapshotBuilder;
  readonly #overrides = new OverrideLayer();
  readonly #firstSubSession: number;
  #weekends = 0;
  #carCount: number;
  #isReady = false;
  #latest: SimState | null = null;
  #timer: NodeJS.Timeout | null = null;
  /** Tenths of a second that `advance` was asked for and hasn't simulated yet. */
  #owedSteps = 0;

  constructor(options: MockSimulatorOptions) {
    super(options.log, options.now);
    this.#options = options;
    this.#builder = new SnapshotBuilder({ log: options.log, useOfficialRows: false });
    this.#carCount = fieldSize(options.cars ?? DEFAULT_CARS);
    // Another number for each run: the records of yesterday's race are not continued.
    this.#firstSubSession = FIRST_SUB_SESSION + (Math.floor((options.now ?? Date.now)() / 1000) % 10_000_000);
    const { event = 'oval' } = options;
    this.weekend = this.#newWeekend(options.heats ? (heats[event] ?? ovalHeats) : weekends[event]);
    this.tape = new ReplayTape(this.#carCount);
  }

  start(): void {
    if (this.#timer) return;
    this.#prepare();
    const speed = clamp(Math.round(this.#options.speed ?? 1), 1, 10);
    this.#timer = setInterval(() => this.#run(speed), STEP_SEC * 1000);
  }

  stop(): void {
    if (this.#timer) clearInterval(this.#timer);
    this.#timer = null;
  }

  /** Without the clock: the same snapshots as if this time had passed, however it is cut into calls. */
  advance(seconds: number): void {
    this.#prepare();
    this.#owedSteps += seconds / STEP_SEC;
    const steps = Math.floor(this.#owedSteps + 1e-6);
    this.#owedSteps -= steps;
    this.#run(steps);
  }

  skipTo(moment: Moment): void {
    this.#prepare();
    for (let sec = 0; sec < LONGEST_SKIP_SEC && !isAt(moment, this.weekend); sec += STEP_SEC) this.#run(1);
  }

  /** As when the service is started anew in the middle of a race: it goes on from what it has saved. */
  restart(): void {
    const restore = JSON.parse(JSON.stringify(this.#builder.save()));
    this.#builder = new SnapshotBuilder({ log: this.#options.log, useOfficialRows: false, restore });
  }

  setLiveOrder(on: boolean): void {
    this.#builder.setLiveOrder(on);
  }

  setGridInvert(invert: { heat: GridInvert; feature: GridInvert }): void {
    this.#builder.setGridInvert(invert);
  }

  setOverrides(patch: Record<string, unknown>): void {
    this.#overrides.set(patch);
  }

  clearOverride(key: string): void {
    this.#overrides.clear(key);
  }

  clearAllOverrides(): void {
    this.#overrides.clearAll();
  }

  getOverrides(): Record<string, unknown> {
    return this.#overrides.get();
  }

  getFieldSize(): number {
    return this.#carCount;
  }

  /** Another field drives another race: the same weekend anew, up to where this one is. */
  setFieldSize(size: number): void {
    const carCount = fieldSize(size);
    if (carCount === this.#carCount) return;
    this.#carCount = carCount;
    const { sessionNum, time, event } = this.weekend;
    this.#begin(event);
    if (!this.#isReady) return;
    this.#fastForward((weekend) => weekend.sessionNum === sessionNum && weekend.time >= time);
  }

  /** What the field of a league would drive here. */
  get carPath(): string {
    return this.weekend.event.classes[0]?.carPath ?? '';
  }

  #run(steps: number): void {
    for (let step = 0; step < steps; step++) {
      const { still, away } = this.#overrides.get();
      if (!this.#latest || !still) {
        this.#step();
        if (away) continue;
        this.#latest = this.#builder.build(this.#frame());
      }
      this.publish(this.#overrides.apply(this.#latest));
    }
  }

  #prepare(): void {
    if (this.#isReady) return;
    this.#isReady = true;
    const start = this.#options.start ?? 'qualifying';
    // With few cars there may be no caution, for example: then the show begins as usual.
    if (!this.#fastForward((weekend) => isAt(start, weekend)))
      this.#fastForward((weekend) => isAt('qualifying', weekend));
    this.setStatus('connected');
  }

  /** What happened before is driven too, so that its results are true. False: the weekend ended without it. */
  #fastForward(isThere: (weekend: MockWeekend) => boolean): boolean {
    const { weekend } = this;
    for (let step = 0; !isThere(this.weekend); step++) {
      this.#step();
      if (this.weekend !== weekend) return false;
      if (step % PAST_STEPS === 0) this.#builder.build(this.#frame());
    }
    return true;
  }

  #step(): void {
    this.weekend.step();
    if (this.weekend.isOver) {
      this.#begin(this.#nextEvent());
      this.weekend.step();
    }
    this.deck.step(this.tape, STEP_SEC);
  }

  #begin(event: MockEvent): void {
    this.#latest = null;
    this.weekend = this.#newWeekend(event);
    this.tape = new ReplayTape(this.#carCount);
    this.incidents.length = 0;
    this.deck.goLive();
    this.cameras.carIdx = null;
  }

  #nextEvent(): MockEvent {
    const { event } = this.weekend;
    if (event === oval) return road;
    return event === road ? oval : event;
  }

  #newWeekend(event: MockEvent): MockWeekend {
    const subSessionId = this.#firstSubSession + this.#weekends;
    this.#weekends += 1;
    return new MockWeekend({
      event,
      carCount: this.#carCount,
      seed: this.#options.seed ?? 1,
      subSessionId,
      paintUrl: this.#options.paintUrl ?? (() => null),
      mishaps: this.#options.mishaps ?? [],
      trackLimits: this.#options.trackLimits ?? false,
    });
  }

  #frame(): RawFrame {
    const { weekend, tape, deck } = this;
    const frame = weekend.frame();
    const frameNum = Math.round(weekend.steps * FRAMES_PER_STEP);
    tape.record(frameNum, frame);
    this.#noteTrouble(frameNum);
    const replay = deck.record(tape);
    const cars = replay.state === 'live' ? frame.cars : this.#carsOf(frame, deck.frame(tape));
    this.cameras.carIdx ??= weekend.run.times.order[0]?.carIdx ?? null;
    const focused = cars.find((car) => car.who.carIdx === this.cameras.carIdx);
    const racer = weekend.racers.find((other) => other.carIdx === this.cameras.carIdx);
    return {
      ...frame,
      cars,
      state: {
        ...frame.state,
        replay,
        cameraGroups,
        focusedCarIdx: this.cameras.carIdx,
        camGroupNumber: this.cameras.groupNumber,
        camCameraState: this.cameras.state,
        sim: 'iracing',
        capabilities: simCapabilities.iracing,
        focusedCarTelemetry: focused
          ? {
              speedKph: focused.speedKph,
              gear: focused.gear,
              rpm: focused.rpm,
              ...(racer && replay.state === 'live' && pedalsOf(racer, weekend.event)),
            }
          : null,
      },
    };
  }

  #carsOf({ cars }: RawFrame, frameNum: number): RawFrame['cars'] {
    const { circuit } = this.weekend.event;
    return cars.map((car) => {
      const shown = this.tape.carAt(frameNum, car);
      return { ...shown, intoLapSec: phaseAt(circuit, shown.pct ?? 0) * (car.who.classLapSec ?? 0) };
    });
  }

  #noteTrouble(frame: number): void {
    const inTrouble = this.weekend.race?.inTrouble;
    if (!inTrouble || this.incidents.at(-1)?.carIdx === inTrouble.carIdx) return;
    this.incidents.push({ frame, carIdx: inTrouble.carIdx });
  }
}

function fieldSize(size: number): number {
  return clamp(Math.floor(size), MIN_CARS, MAX_DRIVERS);
}
