// Foresees under caution which car gets the free pass, until the simulator says so itself.
import { paceFlag } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import {
  createStaleFreePassState,
  firstFreePassCandidate,
  hasFreePassBit,
  isBarredFromFreePass,
  type StaleFreePassState,
  updateStaleFreePass,
} from '#common/race/freePass.ts';
import { lapsDownTo } from '#common/race/lapsDown.ts';
import { FREE_PASS_CONFIRM_SEC, MAX_STEP_SEC } from './constants.ts';

/** Laps down, believed once they have stood for a while: at the line they flicker. */
interface Deficit {
  stable: number | null;
  /**
   * A differing value that is waiting to be believed; null while the reading agrees with `stable`.
   */
  pending: number | null;
  pendingSec: number;
}

interface CautionPart {
  caution: boolean;
  /** The simulator has given the free pass of this caution. */
  awarded: boolean;
  /**
   * The car foreseen for the free pass, kept until it is dropped, another car is awarded or the
   * green comes.
   */
  latched: number | null;
  /**
   * The candidate before it is latched, and for how long it has been the same car.
   */
  pick: { carIdx: number; sec: number } | null;
  /** The car to show; null for none. */
  published: number | null;
  /** Cars that lost their claim in this caution. */
  dropped: ReadonlySet<number>;
  /** For how long the latched car has failed to qualify. */
  dropoutSec: number;
}

/**
 * The inherited part is reset at each green; the rest outlives the caution, as laps down and old
 * marks are needed when the next one starts.
 */
export interface FreePassTracker extends CautionPart {
  sessionKey: string;
  lastTime: number | null;
  deficits: Map<number, Deficit>;
  bits: StaleFreePassState;
}

export interface FreePassInput extends Pick<SimState, 'sessionKind' | 'sessionTime' | 'cars'> {
  /** `epochSessionKey`. */
  sessionKey: string;
  caution: boolean;
}

export type FreePassEvent =
  | { event: 'latched'; carIdx: number }
  | { event: 'dropped'; carIdx: number; reason: string }
  | { event: 'awarded'; carIdx: number; reason: 'official free pass' }
  | { event: 'cleared'; carIdx: number | null; reason: 'green' };

/**
 * Copied into trackers by `Object.assign`, so they share this one `dropped` set. It has to be
 * replaced, never added to.
 */
const noCaution: CautionPart = {
  caution: false,
  awarded: false,
  latched: null,
  pick: null,
  published: null,
  dropped: new Set(),
  dropoutSec: 0,
};

export function createFreePassTracker(sessionKey = ''): FreePassTracker {
  return {
    ...noCaution,
    sessionKey,
    lastTime: null,
    deficits: new Map(),
    bits: createStaleFreePassState(),
  };
}

/** Changes the tracker. */
export function stepFreePass(tracker: FreePassTracker, input: FreePassInput): FreePassEvent | null {
  const { sessionKey, sessionTime, caution } = input;
  // Overwritten in place, as the caller holds on to this object.
  if (tracker.sessionKey !== sessionKey) Object.assign(tracker, createFreePassTracker(sessionKey));
  // Zero on the first frame and when the clock runs back. A gap of 5 s counts as 1 s, so one late
  // frame can't confirm anything alone.
  const dt = Math.min(MAX_STEP_SEC, Math.max(0, sessionTime - (tracker.lastTime ?? sessionTime)));
  tracker.lastTime = sessionTime;
  // Needs the marks as they came, so it runs before they are masked in the next line.
  updateStaleFreePass(tracker.bits, caution, input.cars);
  const cars = withoutOldMarks(input.cars, tracker.bits);
  if (input.sessionKind !== 'race') {
    tracker.deficits.clear();
    Object.assign(tracker, noCaution);
    return null;
  }
  const leader = cars.find((car) => car.position === 1);
  // Done under green too, so that the laps down are already believed when a caution starts.
  // Without a leader the old values stand.
  if (leader) confirmDeficits(tracker.deficits, leader, cars, dt);
  if (!caution) {
    // Read before the reset, which also makes the event come on the first green frame only.
    const { awarded, latched } = tracker;
    Object.assign(tracker, noCaution);
    return awarded || latched !== null ? { event: 'cleared', carIdx: latched, reason: 'green' } : null;
  }
  tracker.caution = true;
  const winner = tracker.awarded ? undefined : cars.find((car) => hasFreePassBit(car.paceFlags));
  if (winner) {
    Object.assign(tracker, { awarded: true, latched: null, pick: null, published: null });
    return { event: 'awarded', carIdx: winner.carIdx, reason: 'official free pass' };
  }
  // After the award nobody is foreseen until the green.
  if (tracker.awarded) return null;
  // One or the other in a frame: a successor can be picked from the frame after a drop at the
  // earliest.
  const event =
    tracker.latched === null ? latchCandidate(tracker, leader, cars, dt) : dropLatched(tracker, cars, dt);
  tracker.published = tracker.latched;
  return event;
}

/** Some simulators keep the free pass and the wave-arounds of one caution into the next. */
export function withoutOldMarks(cars: SimCar[], { stale, staleWave }: StaleFreePassState): SimCar[] {
  if (stale.size === 0 && staleWave.size === 0) return cars;
  return cars.map((car) => {
    const old =
      (stale.has(car.carIdx) ? paceFlag.freePass : 0) |
      (staleWave.has(car.carIdx) ? paceFlag.wavedAround : 0);
    // Only the old bits are taken out, and on a copy: the car that was passed in stays as it is.
    return old ? { ...car, paceFlags: (car.paceFlags ?? 0) & ~old } : car;
  });
}

function confirmDeficits(
  deficits: Map<number, Deficit>,
  leader: SimCar,
  cars: readonly SimCar[],
  dt: number,
): void {
  for (const car of cars) {
    const laps = lapsDownTo(leader, car);
    if (laps === null) continue;
    const deficit = deficits.get(car.carIdx) ?? { stable: null, pending: null, pendingSec: 0 };
    deficits.set(car.carIdx, deficit);
    // With quarter-second frames a new value starts at 0 s and becomes stable twelve frames later,
    // at 3 s. A single frame that reads 2 between frames of 1 sets `pending` to 2 and then back to
    // null; `stable` remains 1 throughout.
    const isSame = deficit.pending === laps;
    deficit.pendingSec = isSame ? deficit.pendingSec + dt : 0;
    deficit.pending = laps === deficit.stable ? null : laps;
    if (!isSame || deficit.pendingSec < FREE_PASS_CONFIRM_SEC) continue;
    deficit.stable = laps;
    deficit.pending = null;
  }
}

function latchCandidate(
  tracker: FreePassTracker,
  leader: SimCar | undefined,
  cars: readonly SimCar[],
  dt: number,
): FreePassEvent | null {
  // While the leader is in the pits another car may take the lead, and all laps down change.
  if (!leader || leader.trackLoc === 'not-in-world' || leader.onPitRoad) return null;
  const { deficits, dropped: exclude, pick } = tracker;
  const candidate = firstFreePassCandidate(cars, {
    deficitOf: (car) => deficits.get(car.carIdx)?.stable ?? null,
    exclude,
  });
  const carIdx = candidate?.carIdx ?? null;
  // Another candidate, or none, starts the wait anew. While the leader is in the pits this isn't
  // reached, so the wait pauses instead.
  if (carIdx === null || pick?.carIdx !== carIdx) {
    tracker.pick = carIdx === null ? null : { carIdx, sec: 0 };
    return null;
  }
  pick.sec += dt;
  if (pick.sec < FREE_PASS_CONFIRM_SEC) return null;
  Object.assign(tracker, { latched: carIdx, pick: null, dropoutSec: 0 });
  return { event: 'latched', carIdx };
}

/**
 * Gives up the latched car once it has failed for long enough, whatever the mix of reasons; the
 * event tells the one of the last frame.
 */
function dropLatched(tracker: FreePassTracker, cars: readonly SimCar[], dt: number): FreePassEvent | null {
  const carIdx = tracker.latched;
  if (carIdx === null) return null;
  const reason = dropoutReason(
    tracker,
    cars.find((car) => car.carIdx === carIdx),
  );
  // One good frame sets the time back to zero. Unlike the wait of a candidate, the first failing
  // frame already counts.
  tracker.dropoutSec = reason === null ? 0 : tracker.dropoutSec + dt;
  if (reason === null || tracker.dropoutSec < FREE_PASS_CONFIRM_SEC) return null;
  // The dropped car is excluded for the rest of the caution, even if it qualifies again.
  Object.assign(tracker, {
    dropped: new Set([...tracker.dropped, carIdx]),
    latched: null,
    pick: null,
    dropoutSec: 0,
  });
  return { event: 'dropped', carIdx, reason };
}

function dropoutReason({ deficits }: FreePassTracker, car: SimCar | undefined): string | null {
  if (!car || car.trackLoc === 'not-in-world') return 'left the track';
  if (isBarredFromFreePass(car)) return 'penalised or waved around';
  // Uses the confirmed laps down, so a car that gets its lap back is dropped about six seconds
  // later: three to believe it, three of failing.
  return deficits.get(car.carIdx)?.stable === 1 ? null : 'no longer one lap down';
}
