// Keeps the laps of the running session and makes the lap chart's frame from them when there is something new.
import isEqual from 'fast-deep-equal';
import type { HistoryPayload } from '../../../common/domain/live/payloads.ts';
import type { SimState, StintRecord } from '../../../common/domain/live/simState.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';
import { type CompletedLap, type LapRecorder, recordLaps } from '../steppers/lapRecorder.ts';
import { HISTORY_INCIDENTS, HISTORY_LAPS, HISTORY_REBUILD_MS } from './constants.ts';
import { buildHistoryFrame, type IncidentRecord } from './historyFrame.ts';

export interface LapHistory {
  /** "" before the first snapshot. */
  sessionKey: string;
  /** Of the session that the laps belong to; a replay may show another one. */
  ids: { subSessionId: number; sessionNum: number };
  recorder: LapRecorder;
  incidents: readonly IncidentRecord[];
  stints: readonly StintRecord[];
  /** The last published one. */
  frame: HistoryPayload | null;
  /** Something came in since the frame was built. */
  isStale: boolean;
  /** Wall clock, milliseconds. */
  builtAt: number;
}

export function createLapHistory(): LapHistory {
  return {
    sessionKey: '',
    ids: { subSessionId: 0, sessionNum: 0 },
    recorder: new Map(),
    incidents: [],
    stints: [],
    frame: null,
    isStale: true,
    builtAt: 0,
  };
}

/** Takes the newest first. */
export function setIncidents(history: LapHistory, incidents: readonly IncidentRecord[] | null): void {
  history.incidents = Array.isArray(incidents) ? incidents.slice(0, 2 * HISTORY_INCIDENTS) : [];
  history.isStale = true;
}

/** Changes the history; true when there is a new frame to publish. */
export function stepLapHistory(history: LapHistory, state: SimState, live: boolean, now: number): boolean {
  const sessionKey = historySessionKey(state);
  const isNewSession = (live || history.sessionKey === '') && sessionKey !== history.sessionKey;
  if (isNewSession) {
    const { subSessionId, sessionNum } = state;
    Object.assign(history, { sessionKey, ids: { subSessionId, sessionNum }, recorder: new Map() });
  }
  if (live) noteLaps(history, state);
  if (state.stintHistory !== history.stints) {
    history.stints = state.stintHistory;
    history.isStale = true;
  }

  const isDue = now - history.builtAt >= HISTORY_REBUILD_MS || now < history.builtAt;
  if (!isNewSession && history.frame && !(history.isStale && isDue)) return false;
  history.builtAt = now;
  history.isStale = false;
  const frame = buildHistoryFrame({
    ...history.ids,
    laps: lapsByCar(history.recorder, state),
    stints: history.stints,
    incidents: history.incidents,
  });
  if (isEqual(frame, history.frame)) return false;
  history.frame = frame;
  return true;
}

function noteLaps(history: LapHistory, { cars }: SimState): void {
  const completed: CompletedLap[] = [];
  recordLaps(history.recorder, cars, completed);
  for (const { carIdx } of completed) {
    const rows = history.recorder.get(carIdx)?.rows;
    if (rows && rows.length > HISTORY_LAPS) rows.splice(0, rows.length - HISTORY_LAPS);
    history.isStale = true;
  }
}

function lapsByCar(recorder: LapRecorder, { cars }: SimState) {
  const custIds = new Map(cars.map((car) => [car.carIdx, car.custId]));
  return [...recorder].map(([carIdx, { rows }]) => ({
    carIdx,
    custId: custIds.get(carIdx) ?? 0,
    laps: rows,
  }));
}
