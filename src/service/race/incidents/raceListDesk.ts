// The lists of what happened in the event, as all windows show them: one's own or, on a receiver, those of the sender.
import { isCautionFlag } from '#common/domain/enums.ts';
import type { CautionCause } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { detectorSettings } from '#common/race/incidents/detectorSettings.ts';
import type { IncidentStep } from '#common/race/incidents/incidentRecords.ts';
import { emptyRaceLists, type RaceLists } from '#common/race/incidents/raceLists.ts';
import { createEventLog, stepEventLog } from './eventLog.ts';
import {
  clearRows,
  createIncidentWatch,
  goOnWith,
  judgeSession,
  type WatchFrame,
  watchSession,
  watchStandings,
} from './incidentWatch.ts';
import type { RaceListMemory } from './raceListMemory.ts';
import { ruledRows } from './ruledRows.ts';
import { sessionSummary } from './sessionSummary.ts';
import { type RecorderCapture, TickRecorder, tickCar } from './tickRecorder.ts';

/**
 * Names one of the two lists; each is published and announced on its own.
 */
export type RaceListName = keyof RaceLists;

export interface RaceListOptions {
  now: () => number;
  /** Without it a restart begins with empty lists. */
  memory?: RaceListMemory | undefined;
  /** For the developers of the detection. */
  saveCapture?: ((capture: RecorderCapture) => void) | undefined;
  onChange(name: RaceListName): void;
  /** Who brought the caution out, for the graphics on air. */
  onCause(cause: CautionCause | null): void;
  note(line: string): void;
}

/**
 * Owns the watch for incidents, the event log and the recorder, and publishes their results as a
 * snapshot. A look follows the session first, then steps the watch, applies the rulings of race
 * control and at last feeds the log, which needs the ruled rows. Lists are compared by identity to
 * decide whether to publish, so they have to be replaced and not changed in place.
 */
export class RaceListDesk {
  readonly #options: RaceListOptions;
  readonly #watch = createIncidentWatch();
  readonly #log;
  readonly #recorder = new TickRecorder();
  /**
   * The snapshot that is shown. On a receiver it is the sender's own object, while the watch and
   * the log keep what belongs to this desk.
   */
  #lists = emptyRaceLists;
  #isCaptureAsked = false;
  #isMirror = false;

  constructor(options: RaceListOptions) {
    this.#options = options;
    this.#log = createEventLog(options.now());
    // Clearing also publishes, which hands the emptied lists back to the memory.
    options.memory?.onForget(() => {
      this.clear('incidents');
      this.clear('events');
    });
  }

  get lists(): RaceLists {
    return this.#lists;
  }

  /**
   * After switching off, the sender's lists stay until the next live look, which finds that its
   * own rows are not the ones shown and publishes them.
   */
  setMirror(on: boolean): void {
    this.#isMirror = on;
  }

  mirror(lists: RaceLists): void {
    if (!this.#isMirror) return;
    const before = this.#lists;
    this.#lists = lists;
    // Tells only of a list whose object differs from the one before; a sender's update that
    // touches one list leaves the other quiet.
    for (const name of ['incidents', 'events'] as const)
      if (lists[name] !== before[name]) this.#options.onChange(name);
  }

  /**
   * On a receiver this empties the desk's own list and changes nothing on show, because publishing
   * stops there.
   */
  clear(name: RaceListName): void {
    if (name === 'incidents') clearRows(this.#watch);
    else this.#log.events = [];
    this.#publish(name);
  }

  /** The league's stewards have been told of the incident. */
  noteReport(id: unknown): void {
    // An id that matches no row changes no row, but the list is published all the same.
    this.#watch.rows = this.#watch.rows.map((row) => (row.id === id ? { ...row, isReported: true } : row));
    this.#publish('incidents');
  }

  /** Keeps the next moments for the developers of the detection. */
  capture(): void {
    // Only a wish: a later look takes it up, once the developer setting is on and no other moment
    // is pending.
    this.#isCaptureAsked = true;
  }

  /** A few times a second. `state`: as pages see it. */
  look(state: SimState, config: SceneConfig): void {
    // A simulator that starts or is away for a moment names no track, and a replay may show another session: the lists
    // of the event wait for the live race.
    if (this.#isMirror || !state.trackName || state.replay.state !== 'live') return;
    // Has to come before the watch is stepped, so that the rows of a new event do not land in the
    // lists of the old one.
    const session = this.#followSession(state);
    const { cars, sessionTime, flag } = state;
    const stages = state.stageResults.length;
    const wallTime = this.#options.now();
    const settings = detectorSettings(config.incidentDetection, state);
    const frame: WatchFrame = { cars, sessionTime, wallTime, flag, stages, settings };
    const { cause, caution, notes, seen, step, mode } = watchStandings(this.#watch, frame);
    const penalties = state.raceControl?.penalties ?? [];
    // Right after the watch, so that a row added in this look gets its ruling before anyone sees
    // it. The same array comes back when nothing is new, which keeps the comparison below quiet.
    this.#watch.rows = ruledRows(this.#watch.rows, penalties, { cars, sessionKey: session.row.sessionKey });
    // Undefined means that nothing changes on air; null is passed on as a value of its own.
    if (cause !== undefined) this.#options.onCause(cause);
    for (const note of notes) this.#options.note(note);
    if (step && config.devAdjustments) this.#keepMoment(frame, step, mode);
    const { incidents, events } = this.#lists;
    // The simulator's points can change without a new row, and the accuracy depends on them, so a
    // change of the points publishes too.
    if (this.#watch.rows !== incidents.rows || step?.realChanged || mode !== incidents.mode)
      this.#publish('incidents', mode);

    const { trackType } = settings;
    const told = step?.added ?? [];
    const { rows } = this.#watch;
    // The log gets the rows added in this look and the whole ruled list, read again after the
    // rulings.
    if (seen) stepEventLog(this.#log, { seen, caution, told, rows, session: session.row, trackType });
    if (this.#log.events !== events.events) this.#publish('events');
  }

  /**
   * Returns the running session. When it changes, the old one is summed up for the log; when the
   * event changes as well, the lists start from what the memory kept, or empty.
   */
  #followSession(state: SimState) {
    // Copied first, because the watch may hold the new session after the next call, and the old
    // one is still to be judged.
    const before = { ...this.#watch };
    const session = watchSession(this.#watch, state);
    if (session === before.session) return session;
    if (before.session) {
      const { found, accuracy } = judgeSession(before);
      this.#options.note(sessionSummary(before.session.kind, found, accuracy));
    }
    const { event, row } = session;
    // A next session of the same event goes on with the lists. After a restart there is no session
    // before, so this does not hold and the memory is asked.
    if (event === before.session?.event) return session;
    const { sessionTime } = state;
    const kept = this.#options.memory?.recall({ event, sessionKey: row.sessionKey, sessionTime });
    goOnWith(this.#watch, kept?.incidents ?? []);
    this.#log.events = kept?.events ?? [];
    return session;
  }

  /**
   * Builds a new snapshot in which the other list stays the same object. Without a given mode, as
   * after clearing, the last published one stays.
   */
  #publish(name: RaceListName, mode = this.#lists.incidents.mode): void {
    // Those of the sender are shown.
    if (this.#isMirror) return;
    const { rows, session } = this.#watch;
    const { events } = this.#log;
    this.#lists = {
      ...this.#lists,
      ...(name === 'incidents'
        ? { incidents: { rows, accuracy: judgeSession(this.#watch).accuracy, mode } }
        : { events: { events } }),
    };
    this.#options.onChange(name);
    // Both lists are kept together, whichever of them changed. Before the first session there is
    // no event to keep them under.
    if (session) this.#options.memory?.keep({ event: session.event, incidents: rows, events });
  }

  /**
   * Picks at most one reason per look: a predicted incident goes before a change of the real
   * points, and that before a request by hand. The first two are dropped while a moment is
   * pending; the request stays until its turn.
   */
  #keepMoment(frame: WatchFrame, step: IncidentStep, mode: 'live' | 'predicted'): void {
    const { cars, sessionTime, wallTime, flag, settings } = frame;
    const { profile, trackType, tuning: config } = settings;
    const seen = step.added.find(({ source }) => source === 'predicted');
    let reason = '';
    if (seen) reason = `predicted-${seen.kind}-${seen.carNumber}`;
    else if (step.realChanged) reason = 'real-incident';
    // The one before is still being taken: it waits.
    else if (this.#isCaptureAsked && !this.#recorder.hasPending) {
      reason = 'manual';
      this.#isCaptureAsked = false;
    }
    // Noted before the tick is recorded, so that the tick with the incident can count towards the
    // moment.
    if (reason) this.#recorder.note(reason, { profile, trackType, config }, wallTime);
    const underCaution = isCautionFlag(flag) || flag === 'yellow';
    const tick = { sessionTime, wallTime, mode, underCaution, cars: cars.map(tickCar) };
    const capture = this.#recorder.record(tick);
    if (capture) this.#options.saveCapture?.(capture);
  }
}
