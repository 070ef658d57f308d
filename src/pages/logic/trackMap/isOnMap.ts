import type { SimCar } from '#common/domain/live/simState.ts';

/** A car that has gone home still has a place in the order, but none on the track. */
export function isOnMap({ trackLoc, lapDistPct }: Pick<SimCar, 'trackLoc' | 'lapDistPct'>): boolean {
  return trackLoc !== 'not-in-world' && lapDistPct >= 0;
}
