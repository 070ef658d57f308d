// Calls the action of practice and qualifying for the graphics: who is on a hot lap, how it goes and what it achieved.
import type { ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { ShowcallerSettings } from '#common/domain/scene/showcaller.ts';
import { isShowcallerActive } from '#common/domain/scene/showcallerRules.ts';
import { isBeforeStart, isFlagOut } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { Log } from '../../lib/log.ts';
import type { Showcaller, ShowcallerBests, ShowcallerStepInput } from '../contracts.ts';
import { BIG_FIELD_CARS } from '../model/constants.ts';
import { BestsKeeper } from './bestsKeeper.ts';
import { type CarSample, readCars } from './carSample.ts';
import {
  BIG_FIELD_BUILD_SEC,
  BUILD_SEC,
  CLOCK_TOLERANCE_SEC,
  FAILURES_TO_RESET,
  PURPOSE_FAULT_SEC,
  REWIND_SEC,
  WARNING_INTERVAL_MS,
} from './constants.ts';
import { stepHalts } from './halts.ts';
import { stepLapTracker } from './lapTracker.ts';
import { buildQualifyingBlock } from './qualifyingBlock.ts';
import { createRun, type HeldSession, type Run } from './run.ts';
import { forgetTimes, learnDriven, stepTimingModel } from './timingModel.ts';

export interface ShowcallerOptions {
  log: Pick<Log, 'warn'>;
  /** Wall clock, milliseconds. */
  now: () => number;
  /** Fails for a moment in each minute, to try out what happens then. */
  failsOnPurpose?: boolean;
}

type Mode = ShowcallerSettings['qualifying']['mode'];

/**
 * Also the starting value of `#last`, so publishing it before anything else has been published
 * emits nothing.
 */
const cleared: ShowcallerSnapshot = { v: 1, sessionKey: '', qualifying: null };

export class ShowcallerEngine implements Showcaller {
  readonly #emit: (snapshot: ShowcallerSnapshot) => void;
  readonly #options: ShowcallerOptions;
  readonly #bests = new BestsKeeper();

  #isMirroring = false;
  /** The session that the engine runs for; null while it doesn't. */
  #liveKey: string | null = null;
  #run = createRun();
  /** Fixed for the session, so that no graphic vanishes while somebody is on a lap. */
  #mode: Mode = 'off';

  #last = cleared;
  #lastJson = JSON.stringify(cleared);

  /**
   * Failed steps in a row: a step that gets through `#follow`, even by an early return, sets it
   * back to 0.
   */
  #failures = 0;
  #faults: ShowcallerSnapshot['faults'];
  /**
   * The session that `#faults` belongs to. `#stop` leaves both alone, so switching off and on
   * within one session keeps the reset count.
   */
  #faultKey: string | null = null;
  /**
   * Minus infinity lets the first warning of each kind through at once.
   */
  readonly #warnedAt = { reset: -Infinity, drop: -Infinity };

  constructor(emit: (snapshot: ShowcallerSnapshot) => void, options: ShowcallerOptions) {
    this.#emit = emit;
    this.#options = options;
  }

  snapshot(): ShowcallerSnapshot {
    return this.#last;
  }

  /**
   * Stays true while the simulator has no session; only `#stop` ends it.
   */
  isRunning(): boolean {
    return this.#liveKey !== null;
  }

  setStore(store: ShowcallerBests | null): void {
    this.#bests.setStore(store);
  }

  /**
   * Turning mirroring on publishes nothing: the last snapshot stands until `mirror` brings
   * another.
   */
  setMirror(on: boolean): void {
    this.#isMirroring = on;
    if (on) this.#stop();
  }

  /** On a machine that shows another machine's race: what that one calls. */
  mirror(payload: ShowcallerSnapshot | null): void {
    if (this.#isMirroring) this.#publish(payload ?? cleared);
  }

  reconcile(settings: ShowcallerSettings): void {
    if (!this.isRunning() || settings.enabled) return;
    // Stopping comes first, because `#publish` adds the faults only while the engine runs; the
    // cleared payload then goes out without them.
    this.#stop();
    this.#publish(cleared);
  }

  mayStep(settings: ShowcallerSettings): boolean {
    return !this.#isMirroring && settings.enabled;
  }

  /** A fault in here never stops the race. */
  step(input: ShowcallerStepInput): void {
    if (!this.mayStep(input.settings)) {
      this.reconcile(input.settings);
      return;
    }
    if (!input.live) return;
    try {
      this.#follow(input);
      this.#failures = 0;
    } catch (error) {
      this.#fail(error);
    }
  }

  /**
   * One frame: settle which session and run it belongs to, time the cars, and then, at a slower
   * pace, build and publish the payload. Whatever throws in here ends up in `#fail`.
   */
  #follow(input: ShowcallerStepInput): void {
    const { state, settings } = input;
    const { sessionTime: t } = state;
    // The first minute is spared. At t = 125 the remainder is 5, so the frame fails if the
    // constant is above 5.
    if (this.#options.failsOnPurpose && t >= 60 && t % 60 < PURPOSE_FAULT_SEC) {
      throw new Error('QOR_QA_ENGINE_FAULTS: a fault on purpose');
    }
    const session = readSession(state);
    if (!session) {
      // The run and its key are kept, so the same session can carry on when it returns; the reset
      // build time makes the next frame with a session build without waiting.
      if (this.isRunning()) this.#publish(cleared);
      this.#run.lastBuildAt = -Infinity;
      return;
    }
    const { key } = session;
    if (key !== this.#liveKey) {
      // Must come before the new run is filled, since it hands the old run to the bests as
      // practice.
      this.#renew();
      this.#liveKey = key;
      this.#mode = settings.qualifying.mode;
      this.#bests.find(key);
      // Faults are dropped only on a change to another session, not when the engine restarts in
      // the same one.
      if (this.#faultKey !== null && key !== this.#faultKey) this.#faults = undefined;
      this.#faultKey = key;
    } else if (t < this.#run.lastT - REWIND_SEC) {
      // The clock went back by more than the tolerance, as in a replay or restart, so what the run
      // holds lies in the future. Mode and faults stay, as the session is the same. A smaller step
      // back only skips the frame.
      this.#renew();
      this.#bests.forgetFound();
    } else if (t < this.#run.lastT) return;

    const run = this.#run;
    run.lastT = t;
    run.session = session;
    this.#bests.restoreIfDue(run, session, t);
    const cars = readCars(state.cars);
    this.#time(run, session, cars, input);
    // Waits until the model knows its sectors, hence after `#time`. The flag is set before the
    // call, so this is tried once a run even if it throws.
    if (!run.knowsPast && run.model.sectors > 0) {
      run.knowsPast = true;
      learnDriven(run.model, cars, input.driven);
    }
    this.#bests.save(run, session, t);

    const isBig = input.powerSaver || cars.length >= BIG_FIELD_CARS;
    const pauseSec = isBig ? BIG_FIELD_BUILD_SEC : BUILD_SEC;
    // Timing runs on every frame, but building is throttled; the tolerance keeps a frame that
    // arrives a hair early from waiting for the next one.
    if (t - run.lastBuildAt < pauseSec - CLOCK_TOLERANCE_SEC) return;
    run.lastBuildAt = t;
    const isActive = (mode: Mode) => isShowcallerActive(mode, state.sessionKind);
    const { mode } = settings.qualifying;
    // The one change allowed within a session: from a mode that shows nothing here to one that
    // does. Switching the other way has no effect until the session changes.
    if (isActive(mode) && !isActive(this.#mode)) this.#mode = mode;
    const qualifying = buildQualifyingBlock(run, withHalted(cars, run), {
      mode: this.#mode,
      active: isActive(this.#mode),
    });
    this.#publish({ v: 1, sessionKey: key, qualifying });
  }

  /** Laps first, then what became of them. */
  #time(
    run: Run,
    session: HeldSession,
    cars: readonly CarSample[],
    { state, settings, rostered }: ShowcallerStepInput,
  ): void {
    const { tracker, model, halts, lastSamples } = run;
    // A car index can pass to another driver. When the key differs from that of the last sample,
    // everything timed under the index goes, or the newcomer would inherit a lap, times and a
    // halt.
    for (const car of cars) {
      const { carIdx, key } = car;
      const before = lastSamples.get(carIdx);
      lastSamples.set(carIdx, car);
      if (!before || before.key === key) continue;
      tracker.cars.delete(carIdx);
      forgetTimes(model, carIdx);
      halts.delete(carIdx);
    }
    const { sessionTime: t, sectorStartPct, sessionKind, racePhase, sessionLapsTotal } = state;
    // The order matters: the tracker yields the events that both later steps read. The halts then
    // see the model as the previous frame left it, and the model gets each car's last movement as
    // the halts have just updated it.
    const events = stepLapTracker(tracker, {
      t,
      sectorStartPct,
      cars,
      isFormation: isBeforeStart(sessionKind, racePhase),
      chequered: isFlagOut(racePhase),
      lapAllowance: sessionLapsTotal,
    });
    const holdSec = settings.qualifying.resultHoldSec;
    const frame = { t, sectorStartPct, cars, holdSec, tracker, events };
    stepHalts(halts, {
      ...frame,
      tellsPits: state.capabilities?.pitStatus !== false,
      rostered,
      model,
      // This session's class best for the sector, else the one from practice. With neither, the
      // halt check counts the sector time as 0 and falls back on its fixed standstill time.
      reference: (classId, sector) =>
        model.classBest.get(classId)?.[sector] ?? this.#bests.practiceSplit(session, classId, sector),
    });
    stepTimingModel(model, { ...frame, progressAt: (carIdx) => halts.get(carIdx)?.movedAt });
  }

  #renew(): void {
    this.#bests.notePractice(this.#run);
    this.#run = createRun();
  }

  #stop(): void {
    this.#renew();
    this.#liveKey = null;
    this.#bests.forgetFound();
    this.#failures = 0;
  }

  /** Pages hear only of what is new. While the engine runs, they are told of its faults. */
  #publish(payload: ShowcallerSnapshot): void {
    // The faults are part of the compared text, so a new reset count is emitted even when the
    // graphics stay the same.
    const snapshot = this.isRunning() && this.#faults ? { ...payload, faults: this.#faults } : payload;
    const json = JSON.stringify(snapshot);
    if (json === this.#lastJson) return;
    // Stored before emitting, so a listener that calls `snapshot()` gets the new one.
    this.#last = snapshot;
    this.#lastJson = json;
    this.#emit(snapshot);
  }

  #fail(error: unknown): void {
    this.#failures += 1;
    const now = this.#options.now();
    // Equality, not "at least": the count runs on after a reset, so one unbroken series of
    // failures resets once, and later ones count as dropped frames until a step succeeds.
    const isReset = this.#failures === FAILURES_TO_RESET;
    if (isReset) {
      this.#faults = { resets: (this.#faults?.resets ?? 0) + 1, lastAt: now };
      // Without noting its practice: what it holds can't be trusted any more.
      this.#run = createRun();
      this.#bests.forgetFound();
    }
    const kind = isReset ? 'reset' : 'drop';
    // Each kind has its own interval, so a recent warning of a dropped frame doesn't silence that
    // of a reset.
    if (now - this.#warnedAt[kind] >= WARNING_INTERVAL_MS) {
      this.#warnedAt[kind] = now;
      this.#options.log.warn('showcaller-step-failed', {
        error: String(error),
        failures: this.#failures,
        action: isReset ? 'state reset and graphics cleared' : 'frame dropped, state and last payload held',
        ...(isReset && { resetsThisSession: this.#faults?.resets }),
      });
    }
    // After a mere drop, the last payload stays on screen.
    if (isReset) this.#publish(cleared);
  }
}

/** Null while the simulator has no session. */
function readSession(state: SimState): HeldSession | null {
  const { subSessionId, sessionNum, trackId, sessionKind: kind, sectorStartPct: bounds } = state;
  const key = sessionKey(state);
  if (key === null || !Number.isFinite(state.sessionTime)) return null;
  const isOnline = subSessionId > 0;
  // Offline there is no id to go by, so the track stands in: its id, or its name when the id is 0
  // or absent.
  const eventKey = isOnline ? String(subSessionId) : `offline:${trackId || state.trackName}`;
  return { key, eventKey, sessionNum, kind, trackId, bounds, isOnline };
}

/**
 * Adds cars that are missing from this frame but still watched, each with its last sample, so that
 * a halt can be shown after the car is gone. With cars 1 and 2 present and halts for 2 and 5, the
 * result is 1, 2 and the last known 5.
 */
function withHalted(cars: readonly CarSample[], { halts, lastSamples }: Run): readonly CarSample[] {
  const present = new Set(cars.map((car) => car.carIdx));
  const missing = [...halts.keys()].filter((carIdx) => !present.has(carIdx));
  return [...cars, ...missing.flatMap((carIdx) => lastSamples.get(carIdx) ?? [])];
}
