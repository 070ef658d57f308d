// How every car runs beside its own usual speed and beside the field, to tell later who was in trouble first.
import type { StandingsCar } from '../../../domain/live/payloads.ts';
import * as tuning from './cautionTuning.ts';

export type LostKind = 'off-track' | 'stopped' | 'far-slower';

/**
 * One unbroken stretch of slow driving. beganGreen is fixed at its start, so slowness that began
 * under a flag never counts later as trouble under green.
 */
interface SlowEpisode {
  readonly since: number;
  readonly beganGreen: boolean;
}

/** Times are session seconds, paces shares of the usual speed at that place. */
export interface PaceTrack {
  carNumber: string;
  driverName: string;
  /** Usual km/h for each part of the lap. */
  usual: (number | undefined)[];
  slow: SlowEpisode | null;
  slowestPace: number | null;
  /**
   * Times of payloads at which it was slow under green for long enough; one episode leaves many
   * marks.
   */
  slowMarks: number[];
  goneSince: number | null;
  wentFromPit: boolean;
  /** The episode that it left in. */
  leftSlow: SlowEpisode | null;
  isInPit: boolean;
  fallingSince: number | null;
  fallingMarks: number[];
  /**
   * Kept under any flag, since the loss that likelyCauses looks for comes at the yellow or after
   * it.
   */
  lostMarks: { t: number; kind: LostKind; pace: number | null; fieldPace: number | null }[];
  /** Its pace beside that of the field, as it usually is. */
  norm: number | null;
  normAt: number;
}

export type PaceTracks = Map<number, PaceTrack>;

interface PaceFrame {
  readonly cars: readonly StandingsCar[];
  readonly sessionTime: number;
  /** No flag slows anybody down. */
  readonly green: boolean;
}

/** Changes the tracks. Call it for every payload of the standings. */
export function followPaces(tracks: PaceTracks, { cars, sessionTime, green }: PaceFrame): void {
  // All paces are taken before any track changes, so every car is compared with the same field and
  // with its usual speed from before this payload.
  const paces = new Map(cars.map((car) => [car.carIdx, paceOf(tracks.get(car.carIdx), car)]));
  const known = [...paces.values()].filter((pace) => pace !== null).sort((a, b) => a - b);
  // The middle pace, the upper one of an even number: of four it is the third. A few cars in
  // trouble hardly move it, as they would an average.
  const fieldPace = known[Math.floor(known.length / 2)] ?? null;
  for (const car of cars) {
    const track = trackOf(tracks, car);
    if (car.trackLoc === 'not-in-world') {
      leave(track, sessionTime);
      continue;
    }
    comeBack(track, sessionTime);
    track.isInPit = car.onPitRoad || car.trackLoc === 'in-pit-stall' || car.trackLoc === 'approaching-pits';
    const bin = binOf(car);
    // Slow driving in the pits is no trouble, so the episode ends here and no marks are added.
    if (track.isInPit || car.speedKph === null || bin === null) {
      track.slow = null;
      continue;
    }
    const pace = paces.get(car.carIdx) ?? null;
    followField(track, car, { sessionTime, green, pace, fieldPace });
    followSlowness(track, car.speedKph, bin, { sessionTime, green, pace });
    dropOldMarks(track, sessionTime - tuning.MARK_LIFE_SEC);
  }
  // A car that is missing from the payload counts as gone, just like one that is reported out of
  // the world.
  for (const [carIdx, track] of tracks) if (!paces.has(carIdx)) leave(track, sessionTime);
}

function trackOf(tracks: PaceTracks, { carIdx, carNumber, driverName }: StandingsCar): PaceTrack {
  const known = tracks.get(carIdx);
  if (known) return Object.assign(known, { carNumber, driverName });
  const track: PaceTrack = {
    carNumber,
    driverName,
    usual: [],
    slow: null,
    slowestPace: null,
    slowMarks: [],
    goneSince: null,
    wentFromPit: false,
    leftSlow: null,
    isInPit: false,
    fallingSince: null,
    fallingMarks: [],
    lostMarks: [],
    norm: null,
    normAt: 0,
  };
  tracks.set(carIdx, track);
  return track;
}

function binOf({ lapDistPct: pct }: StandingsCar): number | null {
  // Exactly 1 would give part 50, one past the end, so it goes into part 49. A place outside 0 to
  // 1 has no part.
  return pct >= 0 && pct <= 1 ? Math.min(tuning.BINS - 1, Math.floor(pct * tuning.BINS)) : null;
}

function paceOf(track: PaceTrack | undefined, car: StandingsCar): number | null {
  const bin = binOf(car);
  const usual = bin === null ? undefined : track?.usual[bin];
  const isRacing = car.trackLoc === 'on-track' || car.trackLoc === 'off-track';
  return usual && isRacing && !car.onPitRoad && car.speedKph !== null
    ? Math.max(0, car.speedKph) / usual
    : null;
}

function leave(track: PaceTrack, sessionTime: number): void {
  // Only the first payload without the car sets the time; later ones must not move it.
  if (track.goneSince !== null) return;
  track.goneSince = sessionTime;
  // isInPit still tells of the last payload with the car in the world, because followPaces doesn't
  // update it for one that is gone.
  track.wentFromPit = track.isInPit;
  track.leftSlow = track.slow;
}

function comeBack(track: PaceTrack, sessionTime: number): void {
  if (track.goneSince === null) return;
  if (sessionTime - track.goneSince < tuning.LEAVE_CONFIRMED_SEC && track.leftSlow)
    track.slow = track.leftSlow;
  track.goneSince = null;
}

interface Pace {
  readonly sessionTime: number;
  readonly green: boolean;
  readonly pace: number | null;
}

function followSlowness(track: PaceTrack, kph: number, bin: number, now: Pace): void {
  const { sessionTime, green, pace } = now;
  const usual = track.usual[bin];
  // Without a usual speed here only near standstill is slow. With 200 km/h as usual, anything
  // below 120 is.
  const isSlow = usual === undefined ? kph <= tuning.STOP_KPH : kph < usual * tuning.SLOW_FACTOR;
  if (!isSlow) {
    track.slow = null;
    // The first speed is taken as it is, later ones move it by a fifth: 200 usual and 190 now give
    // 198. Slow laps and laps under a flag never get in, or trouble would become usual.
    if (green) track.usual[bin] = (usual ?? kph) + tuning.REFERENCE_WEIGHT * (kph - (usual ?? kph));
    return;
  }
  if (!track.slow) {
    track.slow = { since: sessionTime, beganGreen: green };
    track.slowestPace = pace;
  } else if (pace !== null) track.slowestPace = Math.min(track.slowestPace ?? pace, pace);
  const isHeld = sessionTime - track.slow.since >= tuning.SLOW_HOLD_SEC;
  // Slow since 50 under green, a car gets marks from 51.5 on; a flag stops them.
  if (green && track.slow.beganGreen && isHeld) track.slowMarks.push(sessionTime);
}

function followField(
  track: PaceTrack,
  car: StandingsCar,
  { sessionTime, green, pace, fieldPace }: Pace & { fieldPace: number | null },
): void {
  const relative = pace !== null && fieldPace ? pace / fieldPace : null;
  // A car that usually runs at 0.9 of the field and now at 0.72 has a share of 0.8 and is falling,
  // as that is below 0.85. Until a norm is known, the field alone is the measure.
  const share = relative !== null && track.norm ? relative / track.norm : relative;
  if (green && relative !== null && share !== null) {
    if (share < tuning.FALLING_RATIO) {
      track.fallingMarks.push(sessionTime);
      track.fallingSince ??= sessionTime;
    } else track.fallingSince = null;
    // The norm stands still in the first 20 s of a fall, or it would follow the car down and hide
    // it.
    const isFalling = track.fallingSince !== null && sessionTime - track.fallingSince < tuning.NORM_HOLD_SEC;
    if (track.norm === null) track.norm = relative;
    else if (!isFalling) {
      const passed = Math.max(0, sessionTime - track.normAt);
      // The step depends on the time passed, not on the number of payloads: after 30 s about 63 %
      // of the gap is closed.
      track.norm += (1 - Math.exp(-passed / tuning.NORM_SETTLES_SEC)) * (relative - track.norm);
    }
    // Moves on during a fall too, so that the norm doesn't make up for all that time in one step
    // afterwards.
    track.normAt = sessionTime;
  }
  const kind = lostKind(car, share);
  if (kind) track.lostMarks.push({ t: sessionTime, kind, pace, fieldPace });
}

/**
 * The first sign wins: a car standing off the track is 'off-track', not 'stopped'.
 */
function lostKind({ trackLoc, speedKph }: StandingsCar, share: number | null): LostKind | null {
  if (trackLoc === 'off-track') return 'off-track';
  if (speedKph !== null && speedKph <= tuning.STOP_KPH) return 'stopped';
  return share !== null && share < tuning.FAR_SLOWER_RATIO ? 'far-slower' : null;
}

function dropOldMarks(track: PaceTrack, before: number): void {
  const isFresh = (t: number) => t >= before;
  // The oldest mark comes first, so it alone tells whether anything must go. An empty list counts
  // as fresh.
  if (!isFresh(track.slowMarks[0] ?? before)) track.slowMarks = track.slowMarks.filter(isFresh);
  if (!isFresh(track.fallingMarks[0] ?? before)) track.fallingMarks = track.fallingMarks.filter(isFresh);
  if (!isFresh(track.lostMarks[0]?.t ?? before))
    track.lostMarks = track.lostMarks.filter(({ t }) => isFresh(t));
}
