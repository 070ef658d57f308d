import type { IncidentKind } from '../../domain/enums.ts';

/** Points that race control would expect for it. "checkered" is the marker of a session's end. */
export const incidentSeverityWeights: Readonly<Record<IncidentKind | 'checkered', number>> = {
  multi: 4,
  contact: 4,
  wall: 1,
  stopped: 0,
  spin: 2,
  off: 1,
  mech: 0,
  slow: 0,
  dnf: 0,
  caution: 0,
  meatball: 0,
  penalty: 0,
  warning: 0,
  dsq: 0,
  pit: 0,
  checkered: 0,
};

/** Which of several incidents of a car is shown; "live" is one that the simulator reports itself. */
export const incidentDisplayRanks: Readonly<Record<IncidentKind | 'checkered' | 'live', number>> = {
  live: 99,
  multi: 7,
  contact: 6,
  wall: 5,
  stopped: 4,
  spin: 3,
  off: 2,
  mech: 1,
  slow: 1,
  dnf: 0,
  caution: 0,
  meatball: 0,
  penalty: 0,
  warning: 0,
  dsq: 0,
  pit: 0,
  checkered: 0,
};
