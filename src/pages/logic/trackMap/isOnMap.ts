import type { SimCar } from '#common/domain/live/simState.ts';

/** A car that has gone home still has a place in the order, but none on the track. */
export function isOnMap({ trackLoc, lapDistPct }: Pick<SimCar, 'trackLoc' | 'lapDistPct'>): boolean {
  return trackLoc !== 'not-in-world' && lapDistPct >= 0;
}

/** A replay moves the cars on the map, while all else stays as it is now: one that sits in its box now can race there. */
export function isInPitsOnMap({
  liveRoad,
  trackLoc,
  onPitRoad,
}: Pick<SimCar, 'liveRoad' | 'trackLoc' | 'onPitRoad'>): boolean {
  return liveRoad ? trackLoc === 'in-pit-stall' || trackLoc === 'approaching-pits' : onPitRoad;
}
