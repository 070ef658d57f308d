import type { IncidentKind } from '../../domain/enums.ts';

/** Why an incident is on the list; `n` is what the sign names. */
export interface Evidence {
  readonly sign:
    | 'points'
    /** km/h. */
    | 'lostSpeed'
    /** The other car's number. */
    | 'beside'
    | 'atWall'
    | 'offTrack'
    /** Seconds. */
    | 'lasted'
    | 'leftBeforeYellow'
    | 'leftAfterYellow'
    | 'slowAfterYellow';
  readonly n?: number | string;
}

/** What the automatic director needs to know of one. */
export interface DirectorIncident {
  id: number;
  carIdx: number;
  otherCarIdx?: number;
  kind: IncidentKind | 'live';
  /** The service's clock, ms. */
  wallTime: number;
  /** 0 to 1; absent: certain. */
  confidence?: number;
  causedCaution?: boolean;
}

export interface IncidentRecord extends DirectorIncident {
  kind: IncidentKind;
  /** Counted by the simulator, told by it, or seen in how the cars move. */
  source: 'live' | 'event' | 'predicted';
  sessionTime: number;
  carNumber: string;
  driverName: string;
  /** Who drove then, by his member id; absent where the simulator has none. */
  custId?: number;
  lap: number;
  confidence: number;
  evidence: readonly Evidence[];
  /** Incident points, counted or expected. */
  delta?: number;
  /** Cars in a pile-up. */
  count?: number;
  otherCarNumber?: string;
  otherCustId?: number;
  /** Brought back to the pits without driving there. */
  towed?: boolean;
  /** Session seconds. */
  leftWorldAt?: number;
}

/** New values for a record that was given before. */
export type IncidentUpgrade = Pick<
  IncidentRecord,
  | 'id'
  | 'kind'
  | 'evidence'
  | 'confidence'
  | 'delta'
  | 'count'
  | 'otherCarIdx'
  | 'otherCarNumber'
  | 'otherCustId'
>;

export interface IncidentStep {
  added: IncidentRecord[];
  upgrades: IncidentUpgrade[];
  /** The simulator has counted new points. */
  realChanged: boolean;
}
