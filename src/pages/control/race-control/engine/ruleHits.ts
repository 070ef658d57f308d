// Which of the operator's rules have just been met, and by whom.

import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoRaceControlRule } from '#common/domain/scene/autoRaceControl.ts';
import { usualLapSec } from '#common/race/laps.ts';
import { findCluster } from './clusters.ts';
import {
  type AutoRaceControlSnapshot,
  type AutoRaceControlState,
  type CarMemory,
  carOf,
  isInFinalLaps,
} from './raceControlState.ts';

export interface RuleHit {
  readonly car: StandingsCar | null;
  /** Tells this time from the next. */
  readonly occurrence: string;
  /** Incidents that are dealt with. */
  readonly consumed?: readonly number[];
}

interface Look {
  readonly state: AutoRaceControlState;
  readonly snapshot: AutoRaceControlSnapshot;
  /** What the cars look like now; the state still has what they looked like before. */
  readonly cars: ReadonlyMap<number, CarMemory>;
}

export function ruleHits(look: Look, rule: AutoRaceControlRule): RuleHit[] {
  const { state, snapshot, cars } = look;
  const { trigger, scope, guardFinalLaps } = rule;
  // Comes before any trigger is looked at, so a guarded rule doesn't touch its heldSince timers
  // either.
  if (isInFinalLaps(snapshot, guardFinalLaps)) return [];
  // Class names match whatever their case. Without a list every car is meant; with one, a null car
  // is not, and an empty list matches nobody.
  const classes = scope.classes?.map((name) => name.toLowerCase());
  const isMeant = (car: StandingsCar | null) =>
    !classes || (car !== null && classes.includes(car.className.toLowerCase()));

  if (trigger.type === 'incCluster') {
    // A cluster belongs to the race and not to one car, so the hit has no car. The time of its
    // first row, rounded to whole seconds, names the occurrence (612.4 gives "612"), and the ids
    // of all its rows are passed on as consumed.
    const cluster = findCluster(state, snapshot, trigger, (carIdx) => isMeant(carOf(snapshot, carIdx)));
    const at = cluster?.rows[0]?.sessionTime;
    if (!cluster || at === undefined) return [];
    return [{ car: null, occurrence: String(Math.round(at)), consumed: cluster.rows.map(({ id }) => id) }];
  }

  return snapshot.cars.filter(isMeant).flatMap((car) => {
    const before = state.cars.get(car.carIdx);
    const now = cars.get(car.carIdx);
    // A car must be in both maps: one seen for the first time has nothing to be compared with and
    // can't hit.
    const occurrence = before && now && occurrenceOf(rule, { car, before, now }, look);
    return occurrence ? [{ car, occurrence }] : [];
  });
}

interface CarLook {
  readonly car: StandingsCar;
  readonly before: CarMemory;
  readonly now: CarMemory;
}

function occurrenceOf(
  { name, trigger }: AutoRaceControlRule,
  { car, before, now }: CarLook,
  { state, snapshot }: Look,
): string | null {
  switch (trigger.type) {
    case 'incCluster':
      return null;
    case 'carTotalInc':
    case 'firstLapInc': {
      const isInTime = trigger.type === 'carTotalInc' || car.lapsCompleted < 1;
      // Only the step across the limit counts: with a limit of 8, going from 4 to 8 hits, and from
      // 8 to 9 doesn't. The occurrence is a constant, so a second crossing by the same car can't
      // be told from the first.
      return isInTime && before.points < trigger.points && now.points >= trigger.points ? 'points' : null;
    }
    case 'carEveryNthInc': {
      const times = Math.floor(now.incidents / trigger.n);
      // With n = 3, going from 2 to 7 incidents raises the count from 0 to 2. That is one hit, not
      // two, and it carries the new count.
      return times > Math.floor(before.incidents / trigger.n) ? `lap ${car.lap} ${times}` : null;
    }
    case 'cleanDriving': {
      // Both lap counts are measured from the present cleanSince. With 5 laps and cleanSince 3,
      // going from 7 to 8 laps hits. Without the floor at 0, going from 2 to 3 laps would rise
      // from -1 to 0 and pass for a hit.
      const times = (laps: number) => Math.max(0, Math.floor((laps - now.cleanSince) / trigger.laps));
      return times(now.lapsCompleted) > times(before.lapsCompleted) ? `lap ${car.lap}` : null;
    }
    case 'blueFlagHeld': {
      // Name, limits and car together make the key, so each rule times each car by itself unless
      // two rules agree in all of these.
      const key = `${name} ${trigger.secondsBehind} ${trigger.minTimeSec} ${car.carIdx}`;
      if (!isHeldUp(car, snapshot.cars, trigger.secondsBehind)) {
        state.heldSince.delete(key);
        return null;
      }
      // Keeps the first moment for as long as the car is held up; a single look without it deletes
      // the entry above and starts the wait again. Once the time is reached, every look on the
      // same lap gives the same occurrence.
      const since = state.heldSince.get(key) ?? snapshot.now;
      state.heldSince.set(key, since);
      return snapshot.now - since >= trigger.minTimeSec * 1000 ? `lap ${car.lap}` : null;
    }
  }
}

/** Somebody who is laps ahead sits right behind it. */
function isHeldUp(car: StandingsCar, cars: readonly StandingsCar[], secondsBehind: number): boolean {
  const isOnTrack = (one: StandingsCar) => one.trackLoc === 'on-track' && !one.onPitRoad;
  if (!isOnTrack(car)) return false;
  return cars.some((other) => {
    const lapSec = other.lastLapTimeSec ?? usualLapSec(other);
    if (other === car || !lapSec || !isOnTrack(other)) return false;
    // The second modulo lifts negative gaps across the line into 0 to 1: a car at 0.02 and another
    // at 0.98 give -0.96, which becomes 0.04. At 90 s a lap that is 3.6 s.
    const apart = (((car.lapDistPct - other.lapDistPct) % 1) + 1) % 1;
    // Distance in laps over the whole race. A rival on the same lap just behind gives about -0.04,
    // one who is a lap up about 0.96, so 0.5 parts the two.
    const ahead = other.lapsCompleted + other.lapDistPct - car.lapsCompleted - car.lapDistPct;
    return ahead > 0.5 && apart * lapSec <= secondsBehind;
  });
}
