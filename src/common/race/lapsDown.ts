// How many laps a car is behind another one.
import type { SimCar } from '../domain/live/simState.ts';

type RoadCar = Pick<SimCar, 'lapsCompleted' | 'lapDistPct' | 'trackLoc' | 'liveRoad'>;

export interface LapsMoment {
  /** Practice or qualifying. */
  isNonRace: boolean;
  /** The race is over, also where nobody knows how the cars finished. */
  isOver?: boolean;
}

/**
 * Whole laps behind another car; null while that isn't known. After the finish those at the line count, for from there
 * on cars drive as they like. Outside races nobody is laps down.
 */
export function lapsBehind(
  ahead: RoadCar & Pick<SimCar, 'finish'>,
  car: RoadCar & Pick<SimCar, 'finish'>,
  { isNonRace, isOver = false }: LapsMoment,
): number | null {
  if (isNonRace) return 0;
  const atLine = car.finish?.lapsDown ?? null;
  const ofAhead = ahead.finish ? ahead.finish.lapsDown : 0;
  if (atLine !== null && ofAhead !== null) return Math.max(0, atLine - ofAhead);
  // Without a finish, as after a race that was stopped, the road tells for as long as both are there.
  const onRoad = car.finish ? null : lapsDownTo(ahead, car);
  if (onRoad !== null || (!isOver && !car.finish)) return onRoad;
  const isKnown = ahead.lapsCompleted >= 0 && car.lapsCompleted >= 0;
  return isKnown ? Math.max(0, ahead.lapsCompleted - car.lapsCompleted) : null;
}

/**
 * The same on the road, in a race that runs: a car just behind is not a lap down. Null while one of the two isn't there.
 */
export function lapsDownTo(leader: RoadCar, car: RoadCar): number | null {
  if (!hasLapData(leader) || !hasLapData(car)) return null;
  const rest = (car.liveRoad ?? car).lapDistPct > (leader.liveRoad ?? leader).lapDistPct ? 1 : 0;
  return Math.max(0, leader.lapsCompleted - car.lapsCompleted - rest);
}

/** "+2L"; empty on the lead lap. */
export function lapsDownText(laps: number | null | undefined): string {
  return laps && laps >= 1 ? `+${laps}L` : '';
}

function hasLapData(car: RoadCar): boolean {
  const { lapDistPct, trackLoc } = car.liveRoad ?? car;
  const known = (value: number) => Number.isFinite(value) && value >= 0;
  return known(car.lapsCompleted) && known(lapDistPct) && trackLoc !== 'not-in-world';
}
