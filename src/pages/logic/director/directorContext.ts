// What the automatic director looks at.
import type { SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DirectorIncident } from '#common/race/incidents/incidentRecords.ts';

export interface DirectorBattle {
  className: string;
  /** The smallest gap inside the battle, seconds. */
  minGap: number;
  /** The first one is the car that the camera follows. */
  cars: readonly { car: StandingsCar }[];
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

/** A pit stop that lasts longer is a repair, or the end of a race. */
const PIT_STOP_SEC = 60;
/** Nobody drives down the pit road in less: the car was brought to its stall. */
const LANE_SEC = 1;

/** It stands in its stall, or comes home after the finish: nothing will happen there. */
export function isParked(car: StandingsCar, kind: SessionKind): boolean {
  if (car.finish?.status === 'finished') return isInPits(car);
  if (car.trackLoc !== 'in-pit-stall') return false;
  const standingSec = car.pitBoxTimeSec ?? 0;
  const laneSec = (car.pitTimeSec ?? 0) - standingSec;
  return kind !== 'race' || standingSec > PIT_STOP_SEC || laneSec < LANE_SEC;
}

export function isInPits({ onPitRoad, trackLoc }: Pick<StandingsCar, 'onPitRoad' | 'trackLoc'>): boolean {
  return onPitRoad || trackLoc === 'in-pit-stall' || trackLoc === 'approaching-pits';
}
