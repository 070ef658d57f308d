// Flags for single cars: penalties and their service, warnings, blue flags.
import { callIn } from './pitLane.ts';
import type { Race } from './race.ts';
import { isAtSpeed, type Racer } from './racer.ts';
import { secondsTo } from './traffic.ts';

/** A lapped car sees the blue flag when the leader is this near. */
const BLUE_FLAG_SEC = 1.5;

/** Black flag; `boxSec` 0 is a drive-through. */
export function penalise(racer: Racer, boxSec: number, servesAt: number): void {
  // A disqualification outranks a penalty and keeps its own flag and visit.
  if (racer.flag === 'dsq') return;
  racer.flag = 'black';
  racer.plan = { purpose: 'penalty', at: servesAt, boxSec };
}

export function disqualify(race: Race, racer: Racer): void {
  // Whatever stop was planned or under way is dropped first, so that the call to retire takes its
  // place.
  racer.flag = 'dsq';
  racer.disqualified = true;
  racer.plan = null;
  racer.visit = null;
  callIn(racer, 'retire', Infinity);
  race.times.touch();
}

export function pardon(race: Race, racer: Racer): void {
  racer.flag = 'none';
  racer.disqualified = false;
  if (racer.plan?.purpose === 'penalty') racer.plan = null;
  // A visit to retire at full effort is taken for the one `disqualify` ordered; with less effort
  // the car retires for its own reasons, and the visit stays.
  const isPenalty =
    racer.visit?.purpose === 'penalty' || (racer.visit?.purpose === 'retire' && racer.effort === 1);
  // Only a car still on the track and not yet coming in can be spared the visit.
  if (isPenalty && racer.where === 'track' && !racer.visit?.isComing) racer.visit = null;
  race.times.touch();
}

export function followFlags(race: Race, time: number): void {
  const { leader } = race;
  for (const racer of race.racers) {
    if (racer.flag === 'warning' && time >= racer.warnedUntil) racer.flag = 'none';
    // Black flags, disqualifications and warnings that still run are left alone. A warning that
    // has just expired goes on, and may turn blue in the same step.
    if (racer.flag !== 'none' && racer.flag !== 'blue') continue;
    const isLapped = racer.where === 'track' && leader.dist - racer.dist > 0.9;
    const isNear = isLapped && race.isUnderGreen && isAtSpeed(leader, race.event.circuit);
    racer.flag = isNear && secondsTo(leader, racer) < BLUE_FLAG_SEC ? 'blue' : 'none';
  }
}
