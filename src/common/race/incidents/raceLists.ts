// What happened in the event so far. The service finds it and keeps it: all windows show the same lists.
import type { PenaltyType, SessionKind } from '../../domain/enums.ts';
import type { EventDescription } from './describeEvent.ts';
import type { IncidentRecord } from './incidentRecords.ts';

interface RowContext {
  /** `sessionKey` of the session in which it happened: the list keeps all sessions of an event. */
  readonly sessionKey: string;
  readonly sessionKind: SessionKind;
  /** The simulator's own number of that session; a jump into the replay needs it. */
  readonly simSessionNum: number;
  /** This car brought the caution out. */
  readonly causedCaution?: boolean;
  /** The leader's lap at that caution; absent: that of the row. */
  readonly cautionLap?: number;
  /** The car that is named is only the likely cause. */
  readonly likelyCause?: boolean;
  /** The driver has done his penalty: what is cleared later, for all cars, takes nothing back. */
  readonly isServed?: boolean;
  /** What race control has given the car, where its flag only tells that it has a penalty. */
  readonly penalty?: PenaltyType;
  /** Race control has taken its decision back. */
  readonly isWithdrawn?: boolean;
  /** Incident points that the simulator has counted for the car, beside those that were expected. */
  readonly realTotal?: number;
  /** The league's stewards have been told of it. */
  readonly isReported?: boolean;
}

/** A caution or the end of a session. `carIdx` is -1 and the number empty while no car is named as the cause. */
export interface IncidentMarker extends Readonly<Omit<IncidentRecord, 'kind' | 'source'>> {
  readonly kind: 'caution' | 'checkered';
  readonly source: 'event';
}

export type IncidentRow = (Readonly<IncidentRecord> | IncidentMarker) & RowContext;

export interface AccuracyRow {
  readonly carIdx: number;
  readonly carNumber: string;
  readonly driverName: string;
  readonly predictedCount: number;
  readonly estPoints: number;
  readonly realTotal: number;
  readonly status: 'missed' | 'false' | 'under' | 'over' | 'ok';
}

export interface IncidentLog {
  /** The newest first. Each change makes a new list. */
  readonly rows: readonly IncidentRow[];
  readonly accuracy: readonly AccuracyRow[];
  /** Whether incidents are counted by the simulator or seen in how the cars move. */
  readonly mode: 'live' | 'predicted';
}

/** For the lists of events and clips. */
export interface SessionEvent
  extends EventDescription,
    Pick<IncidentRecord, 'sessionTime' | 'wallTime' | 'carIdx' | 'carNumber' | 'driverName' | 'lap'> {
  readonly id: string;
  /** As the detector calls it; "fastestLap" for those. */
  readonly srcKind: IncidentRecord['kind'] | 'fastestLap';
  readonly source: IncidentRecord['source'];
  readonly leftWorldAt?: number;
  /** `sessionKey` of the session in which it happened, and the simulator's own number of it. */
  readonly sessionKey: string;
  readonly sessionKind: SessionKind;
  readonly simSessionNum: number;
}

export interface SessionEvents {
  /** The newest first. Each change makes a new list. */
  readonly events: readonly SessionEvent[];
}

export interface RaceLists {
  readonly incidents: IncidentLog;
  readonly events: SessionEvents;
}

export const emptyRaceLists: RaceLists = {
  incidents: { rows: [], accuracy: [], mode: 'predicted' },
  events: { events: [] },
};
