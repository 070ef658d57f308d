// What happened in the race so far, for every panel that tells of it. One window watches the race; the others hear from it.
import type { SessionKind } from '#common/domain/enums.ts';
import { useWindowShare, windowShare } from '../../core/windows/windowShare.ts';
import type { IncidentRecord } from '../../logic/incidents/incidentRecords.ts';
import type { AccuracyRow } from './predictionAccuracy.ts';

interface RowContext {
  /** `sessionKey` of the session in which it happened: the list keeps all sessions of an event. */
  readonly sessionKey: string;
  readonly sessionKind: SessionKind;
  /** The simulator's own number of that session; a jump into the replay needs it. */
  readonly simSessionNum: number;
  /** This car brought the caution out. */
  readonly causedCaution?: boolean;
  /** The car that is named is only the likely cause. */
  readonly likelyCause?: boolean;
  /** Incident points that the simulator has counted for the car, beside those that were expected. */
  readonly realTotal?: number;
}

/** A caution or the end of a session. `carIdx` is -1 and the number empty while no car is named as the cause. */
export interface IncidentMarker extends Readonly<Omit<IncidentRecord, 'kind' | 'source'>> {
  readonly kind: 'caution' | 'checkered';
  readonly source: 'event';
}

export type IncidentRow = (Readonly<IncidentRecord> | IncidentMarker) & RowContext;

/** All that the watching window knows. */
export interface IncidentLog {
  /** The newest first. Each change makes a new list. */
  readonly rows: readonly IncidentRow[];
  readonly accuracy: readonly AccuracyRow[];
  /** Whether incidents are counted by the simulator or seen in how the cars move. */
  readonly mode: 'live' | 'predicted';
}

export type WatchRequest = 'clear' | 'capture';

const nothingYet: IncidentLog = { rows: [], accuracy: [], mode: 'predicted' };

export const incidentLog = windowShare<IncidentLog, WatchRequest>('qor.incidents', nothingYet, (show) => {
  // It only looks: the caution's cause is named by the control window.
  const watching = import('./watchIncidents.ts').then((m) => m.watchIncidents(show, { speaks: false }));
  return () => void watching.then(({ end }) => end());
});

/** The newest first. Each change makes a new list. */
export function readIncidentTimeline(): readonly IncidentRow[] {
  return incidentLog.read().rows;
}

export function useIncidentTimeline(): readonly IncidentRow[] {
  return useWindowShare(incidentLog).rows;
}

export function useIncidentLog(): IncidentLog {
  return useWindowShare(incidentLog);
}

/** Empties the list in all windows. */
export const clearIncidentTimeline = () => incidentLog.ask('clear');
/** Keeps the next moments for the developers of the detection. */
export const requestIncidentCapture = () => incidentLog.ask('capture');
