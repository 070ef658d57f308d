// The lap chart's frame: laps, stints and incidents of one session, cut to what a page can show.
import type { HistoryIncident, HistoryLap, HistoryPayload } from '#common/domain/live/payloads.ts';
import type { StintRecord } from '#common/domain/live/simState.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { HISTORY_CARS, HISTORY_INCIDENTS, HISTORY_LAPS, HISTORY_STINTS } from './constants.ts';

export interface LoggedIncident extends Omit<HistoryIncident, 'causedCaution'> {
  sessionNum?: number;
  source: 'live' | 'event' | 'predicted';
  causedCaution?: boolean;
}

export interface HistoryInput {
  subSessionId: number;
  sessionNum: number;
  laps: readonly { carIdx: number; custId: number; laps: HistoryLap[] }[];
  stints: readonly StintRecord[];
  incidents: readonly LoggedIncident[];
}

export function buildHistoryFrame(input: HistoryInput): HistoryPayload {
  return {
    sessionKey: historySessionKey(input),
    laps: input.laps
      .filter(({ carIdx, laps }) => Number.isFinite(carIdx) && carIdx >= 0 && Array.isArray(laps))
      .map(({ carIdx, custId, laps }) => ({
        carIdx,
        custId: Number.isFinite(custId) ? custId : 0,
        laps: newestLaps(laps),
      }))
      .filter(({ laps }) => laps.length > 0)
      .sort((a, b) => a.carIdx - b.carIdx)
      .slice(0, HISTORY_CARS),
    stints: newestStints(input.stints),
    incidents: input.incidents
      .filter(({ source }) => source === 'live' || source === 'event')
      .filter(({ sessionNum = input.sessionNum }) => sessionNum === input.sessionNum)
      .sort((a, b) => b.sessionTime - a.sessionTime || b.id - a.id)
      .slice(0, HISTORY_INCIDENTS)
      .map(incidentEntry),
  };
}

/** Lists in which nothing was wrong. A car's list stays the same until its next lap. */
const soundLists = new WeakSet<HistoryLap[]>();

/** The list itself when nothing is wrong with it. */
function newestLaps(laps: HistoryLap[]): HistoryLap[] {
  if (soundLists.has(laps)) return laps;
  const isInOrder = laps.every((lap, i) => isUsable(lap) && lap.lap >= (laps[i - 1]?.lap ?? lap.lap));
  if (isInOrder && laps.length <= HISTORY_LAPS) {
    soundLists.add(laps);
    return laps;
  }
  return laps
    .filter(isUsable)
    .sort((a, b) => a.lap - b.lap)
    .slice(-HISTORY_LAPS);
}

/** They come car by car: in a large field each car keeps its newest ones. */
function newestStints(stints: readonly StintRecord[]): StintRecord[] {
  if (stints.length <= HISTORY_STINTS) return [...stints];
  const cars = [...Map.groupBy(stints, ({ carIdx }) => carIdx).values()];
  const each = Math.max(1, Math.floor(HISTORY_STINTS / cars.length));
  return cars.flatMap((own) => own.slice(-each));
}

function isUsable({ lap, timeSec }: HistoryLap): boolean {
  return Number.isFinite(lap) && Number.isFinite(timeSec) && timeSec > 0;
}

function incidentEntry(incident: LoggedIncident): HistoryIncident {
  const { id, kind, lap, sessionTime, carNumber, driverName, otherCarNumber, causedCaution } = incident;
  return {
    id,
    kind,
    lap,
    sessionTime,
    carNumber,
    driverName,
    ...(otherCarNumber && { otherCarNumber }),
    ...(causedCaution && { causedCaution }),
  };
}
