import type { RawCar } from '../types.ts';

/** What simulators without flags, pace cars and tyres leave open. */
export const untold = {
  classPlace: 0,
  gapSec: null,
  flag: 'none',
  paceFlags: null,
  paceLine: null,
  paceRow: null,
  surface: null,
  steerRad: null,
  tyre: null,
  qualTyre: null,
  fastRepairs: null,
} as const satisfies Partial<RawCar>;

/** The same of their drivers: only iRacing's have numbers and ratings. */
export const unratedDriver = {
  custId: 0,
  paintUrl: null,
  iRating: null,
  licString: null,
  incidentCount: null,
} as const;
