// What happened in the race so far, for every panel that tells of it.
import type { SessionKind } from '#common/domain/enums.ts';
import type { IncidentRecord } from '../../logic/incidents/incidentRecords.ts';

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

/** Nobody watches the race for incidents yet. */
const rows: readonly IncidentRow[] = [];

/** The newest first. Each change makes a new list. */
export function readIncidentTimeline(): readonly IncidentRow[] {
  return rows;
}

export function useIncidentTimeline(): readonly IncidentRow[] {
  return rows;
}
