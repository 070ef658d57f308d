// What the automatic director looks at.
import type { IncidentKind } from '../../../common/domain/enums.ts';
import type { StandingsCar } from '../../../common/domain/live/payloads.ts';

export interface DirectorBattle {
  className: string;
  /** The smallest gap inside the battle, seconds. */
  minGap: number;
  /** The first one is the car that the camera follows. */
  cars: readonly { car: StandingsCar }[];
}

export interface DirectorIncident {
  id: number;
  carIdx: number;
  otherCarIdx?: number;
  kind: IncidentKind | 'live';
  /** The page's clock, ms. */
  wallTime: number;
  /** 0 to 1; absent: certain. */
  confidence?: number;
  causedCaution?: boolean;
}

export interface DirectorContext {
  battles: readonly DirectorBattle[];
  incidents: readonly DirectorIncident[];
  lapsRemaining: number | null;
  underCaution: boolean;
  /** The same clock as `wallTime`. */
  now: number;
}

export function isInWorld({ trackLoc }: Pick<StandingsCar, 'trackLoc'>): boolean {
  return trackLoc !== 'not-in-world';
}

export function isInPits({ onPitRoad, trackLoc }: Pick<StandingsCar, 'onPitRoad' | 'trackLoc'>): boolean {
  return onPitRoad || trackLoc === 'in-pit-stall' || trackLoc === 'approaching-pits';
}
