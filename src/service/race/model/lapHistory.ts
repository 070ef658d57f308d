// Keeps the laps of the running session and makes the lap chart's frame from them when there is something new.
import isEqual from 'fast-deep-equal';
import type { HistoryLap, HistoryPayload } from '#common/domain/live/payloads.ts';
import type { SimState, StintRecord } from '#common/domain/live/simState.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import { type CompletedLap, type LapsByCar, recordLaps } from '../steppers/recordLaps.ts';
import { HISTORY_LAPS, HISTORY_REBUILD_MS } from './constants.ts';
import { buildHistoryFrame, type LoggedIncident } from './historyFrame.ts';

export interface LapHistory {
  /** "" before the first snapshot. */
  sessionKey: string;
  /** Of the session that the laps belong to; a replay may show another one. */
  ids: { subSessionId: number; sessionNum: number };
  recorder: LapsByCar;
  /** By car index, oldest first. A new lap makes a new list, so that what didn't change is known by identity. */
  laps: Map<number, HistoryLap[]>;
  incidents: readonly IncidentRow[];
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
    laps: new Map(),
    incidents: [],
    stints: [],
    frame: null,
    isStale: true,
    builtAt: 0,
  };
}

/** Goes on with the laps of before a restart. */
export function resumeLapHistory(history: LapHistory, kept: LapHistory): void {
  Object.assign(history, kept, { frame: null, isStale: true, builtAt: 0 });
}

/** Changes the history; true when there is a new frame to publish. */
export function stepLapHistory(
  history: LapHistory,
  state: SimState,
  incidents: readonly IncidentRow[],
  live: boolean,
  now: number,
): boolean {
  const sessionKey = epochSessionKey(state);
  const isNewSession = (live || history.sessionKey === '') && sessionKey !== history.sessionKey;
  if (isNewSession) {
    const { subSessionId, sessionNum } = state;
    Object.assign(history, {
      sessionKey,
      ids: { subSessionId, sessionNum },
      recorder: new Map(),
      laps: new Map(),
    });
  }
  if (live && noteLaps(history, state)) history.isStale = true;
  if (state.stintHistory !== history.stints) {
    history.stints = state.stintHistory;
    history.isStale = true;
  }
  if (incidents !== history.incidents) {
    history.incidents = incidents;
    history.isStale = true;
  }

  const isDue = now - history.builtAt >= HISTORY_REBUILD_MS || now < history.builtAt;
  if (!isNewSession && history.frame && !(history.isStale && isDue)) return false;
  history.builtAt = now;
  history.isStale = false;
  const frame = buildHistoryFrame({
    ...history.ids,
    laps: lapsByCar(history.laps, state),
    stints: history.stints,
    incidents: history.incidents.filter(isTold).map(logged),
  });
  if (isEqual(frame, history.frame)) return false;
  history.frame = frame;
  return true;
}

/**
 * What race control has taken back never happened, and a caution stands in the list without a car, or with one that may not
 * have caused it. Stops have a list of their own: those of one caution would fill this one.
 */
function isTold({ carIdx, isWithdrawn, likelyCause, kind }: IncidentRow): boolean {
  return carIdx >= 0 && !isWithdrawn && !likelyCause && kind !== 'pit';
}

/** Who has brought a caution out is certain enough to be on air. */
function logged(row: IncidentRow): LoggedIncident {
  return { ...row, sessionNum: row.simSessionNum, ...(row.causedCaution && { source: 'event' }) };
}

function noteLaps({ recorder, laps }: LapHistory, { cars }: SimState): boolean {
  const completed: CompletedLap[] = [];
  recordLaps(recorder, cars, completed);
  for (const { carIdx, ...lap } of completed) {
    laps.set(carIdx, [...(laps.get(carIdx) ?? []), lap].slice(-HISTORY_LAPS));
    recorder.get(carIdx)?.rows.splice(0);
  }
  return completed.length > 0;
}

function lapsByCar(laps: LapHistory['laps'], { cars }: SimState) {
  const custIds = new Map(cars.map((car) => [car.carIdx, car.custId]));
  return [...laps].map(([carIdx, own]) => ({ carIdx, custId: custIds.get(carIdx) ?? 0, laps: own }));
}
