// Runs automatic race control for one window: looks at the race, keeps the log, sends what may go out. A log survives a
// page that is loaded anew, so nothing is sent twice.
import type { ChatLine, SessionPayload } from '#common/domain/live/payloads.ts';
import type { AutoRaceControl } from '#common/domain/scene/autoRaceControl.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { DirectorAnswer } from '../../core/server/askDirector.ts';
import type { ActionRequest, AutoRaceControlLogEntry, RuledRace } from './actionLog.ts';
import {
  addActions,
  answerRequest,
  dropOutdated,
  dropWaiting,
  fireDue,
  followChat,
  type LogStep,
  renameDrivers,
  restoreLog,
} from './actionSteps.ts';
import { evaluateAutoRaceControl } from './engine/evaluateAutoRaceControl.ts';
import { type AutoRaceControlSnapshot, createAutoRaceControlState } from './engine/raceControlState.ts';

type Log = readonly AutoRaceControlLogEntry[];

export interface DeskOptions {
  /** Tells of it, and keeps it for `recall`: also for another window. */
  readonly keep: (race: RuledRace) => void;
  readonly recall: () => RuledRace | null;
  /** `once` names the line: the service types it a single time, whoever asks. */
  readonly send: (entry: AutoRaceControlLogEntry, once: string) => Promise<DirectorAnswer>;
  /** Tells the service that nobody may send it any more. */
  readonly stop: (entry: AutoRaceControlLogEntry, once: string) => void;
  readonly now: () => number;
}

export interface DeskFrame extends Omit<AutoRaceControlSnapshot, 'now' | 'done' | 'unsent'> {
  readonly sessionTime: number;
  /** Rises when the session is run again. */
  readonly epoch: number;
  readonly chatLines: readonly ChatLine[];
  readonly raceAdmin: SessionPayload['raceAdmin'];
}

export interface RaceControlDesk {
  /** Call it with every payload of the standings. */
  look(frame: DeskFrame, settings: AutoRaceControl): void;
  answer(request: ActionRequest): void;
}

const LOOK_MS = 1000;
/** Clocks of the same race agree within this time; those of the next one don't. */
const SAME_RACE_MS = 60_000;

type Run = Pick<RuledRace, 'sessionId' | 'startedAt'>;

export function createRaceControlDesk({ keep, recall, send, stop, now }: DeskOptions): RaceControlDesk {
  let log: Log = [];
  let done: ReadonlySet<string> = new Set();
  let run: Run | null = null;
  let savedAt = 0;
  let state = createAutoRaceControlState();
  let newestIncident: number | undefined;
  let frame: DeskFrame | null = null;
  let sending = Promise.resolve();

  function save(): void {
    savedAt = now();
    if (run) keep({ ...run, log, done: [...done] });
  }

  function change(next: Log): void {
    if (next === log) return;
    log = next;
    done = new Set([...next.map(({ key }) => key), ...done]);
    // Before anything goes out: a page that is loaded anew at this moment must know of it.
    save();
  }

  function take(step: LogStep): void {
    change(step.log);
    for (const entry of step.send) sending = sending.then(() => sendEntry(entry));
  }

  const nameOf = ({ key, attempt = 0 }: AutoRaceControlLogEntry) =>
    [run?.sessionId, frame?.epoch, key, attempt].join('|');

  async function sendEntry(entry: AutoRaceControlLogEntry): Promise<void> {
    const patch = (changes: Partial<AutoRaceControlLogEntry>) =>
      change(log.map((one) => (one.key === entry.key ? { ...one, ...changes } : one)));
    if (frame?.raceAdmin === 'no') return patch({ status: 'refused', refusal: 'notAdmin' });
    patch({ chatFloor: Math.max(0, ...(frame?.chatLines ?? []).map(({ id }) => id)) });
    const answer = await send(entry, nameOf(entry));
    if (!answer.ok) patch({ status: 'refused', refusal: answer.error });
  }

  /** Another session, or the same one from its beginning, starts with an empty log. */
  function followRun({ sessionId, sessionTime }: DeskFrame): void {
    const startedAt = now() - sessionTime * 1000;
    const isSame = (known: Run | null) =>
      known?.sessionId === sessionId && Math.abs(known.startedAt - startedAt) < SAME_RACE_MS;
    const before = run;
    run = { sessionId, startedAt };
    if (isSame(before)) {
      // A paused race moves its beginning along.
      if (now() - savedAt > SAME_RACE_MS / 4) save();
      return;
    }
    state = createAutoRaceControlState();
    const stored = before ? null : recall();
    const known = stored && isSame(stored) ? stored : null;
    done = new Set(known?.done);
    change(known ? restoreLog(known.log) : []);
  }

  return {
    look(next, settings) {
      frame = next;
      // In a replay the race goes on: what was decided before it is still due in time.
      if (next.observeOnly && run?.sessionId !== next.sessionId) return;
      if (!next.observeOnly) followRun(next);
      change(renameDrivers(followChat(log, next.chatLines), next.cars));
      const mayAct = settings.enabled && settings.armed;
      if (!mayAct || settings.mode === 'suggest') change(dropWaiting(log));
      if (!mayAct) {
        state = createAutoRaceControlState();
        return;
      }
      if (!next.observeOnly && isFlagOut(next.racePhase, next.flag)) change(dropOutdated(log, 'over'));
      else if (!next.observeOnly && next.flag === 'caution') change(dropOutdated(log, 'caution'));
      // A page that is loaded anew doesn't know what was before.
      else if (!next.observeOnly && state.wasUnderCaution !== false) change(dropOutdated(log, 'green'));
      take(fireDue(log, now()));
      const newest = next.incidents[0]?.id;
      if (now() - state.lookedAt < LOOK_MS && newest === newestIncident) return;
      newestIncident = newest;
      const unsent = new Set(log.filter(isUnsent).map(({ key }) => key));
      const snapshot = { ...next, now: now(), done, unsent };
      const actions = evaluateAutoRaceControl(state, snapshot, settings.config);
      const { sessionTime, leaderLap: lap } = next;
      if (actions.length > 0) take(addActions(log, actions, settings, { wall: now(), sessionTime, lap }));
    },
    answer(request) {
      take(answerRequest(log, request, now()));
      const entry = log.find(({ key }) => key === request.key);
      if (request.do !== 'confirm' && entry?.status === 'dropped') stop(entry, nameOf(entry));
    },
  };
}

function isUnsent({ status }: AutoRaceControlLogEntry): boolean {
  return status === 'suggested' || status === 'pending' || status === 'dropped';
}
