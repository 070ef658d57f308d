// What the incident detector remembers from one frame to the next.
import type { CarFlag, IncidentKind, TrackLoc } from '../../domain/enums.ts';
import type { UsualSpeeds } from './usualSpeeds.ts';

/** One car in one frame. */
export interface Sighting {
  /** Session clock, ms. */
  at: number;
  kph: number;
  /** Of the lap. */
  pct: number;
  /** Its speed as a share of what is usual at that place. */
  pace: number;
}

/** What goes on for a while. */
export type HeldState = 'off' | 'stopped' | 'mech' | 'slow';

/** Times are of the session clock, in ms, where they aren't called "wall": that is the service's clock. */
export interface CarTrack {
  /** Frames since it was first seen or jumped. */
  seen: number;
  maxRecentKph: number;
  /** When it last touched another car or the wall. */
  pairCoolWall: number;
  /** The last moments, the newest at the end. */
  recent: Sighting[];
  /** Where it is; a new reading counts after some frames. */
  loc: TrackLoc;
  nextLoc: TrackLoc;
  nextLocTicks: number;
  /** When it left the track for somewhere else than the pits. */
  leftAt: number | null;
  /** It was on the track since its last stop. */
  hasDriven: boolean;
  since: Map<HeldState, number>;
  /** Each state is reported once, until it ends. */
  reported: Set<HeldState>;
  /** When it lost control; null once that is over. */
  hitAt: number | null;
  wallAt: number | null;
  flag: CarFlag;
  points: number | null;
  last: OpenIncident | null;
}

/** The newest record of a car, or of several that met in it. It may turn out to be worse than it looked. */
export interface OpenIncident {
  id: number;
  kind: IncidentKind;
  wallTime: number;
  cars: Set<number>;
}

export interface RealTotal {
  total: number;
  carNumber: string;
  driverName: string;
}

export interface IncidentState {
  perCar: Map<number, CarTrack>;
  /** Cars whose points the simulator tells. */
  liveCarsSeen: Set<number>;
  /** Car index → points that the simulator has counted. */
  realTotals: Map<number, RealTotal>;
  /** The newest id; markers that others add to the list count on with it. */
  seq: number;
  usual: UsualSpeeds;
  /** Of the last frame, ms. */
  at: number | null;
  /** The last frame before the yellow that is out now: whoever is slow since then may be so for the flag. */
  flagAt: number | null;
}

export function createIncidentState(): IncidentState {
  return {
    perCar: new Map(),
    liveCarsSeen: new Set(),
    realTotals: new Map(),
    seq: 0,
    usual: new Map(),
    at: null,
    flagAt: null,
  };
}
