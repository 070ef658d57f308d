// Which cars may have brought out the caution, by how they ran before the yellow and left the world round it.

import * as tuning from './cautionTuning.ts';
import type { LostKind, PaceTrack, PaceTracks } from './paceTracks.ts';

interface Candidate {
  readonly carIdx: number;
  readonly carNumber: string;
  readonly driverName: string;
}

/**
 * A car that is gone from the world and was slow before. The rule tells on which side of the
 * yellow it left, and slowedAt is where its trouble is held to begin.
 */
export interface Leaver extends Candidate {
  readonly rule: 'before-yellow-leave' | 'after-yellow-leave';
  readonly slowedAt: number;
  readonly leftAt: number;
  /** It has stayed away long enough. */
  readonly isConfirmed: boolean;
}

/**
 * A weaker finding than a Leaver: the car need not have left. It fell behind the field at
 * fallingAt and lost its pace or the track at lostAt.
 */
export interface LikelyCause extends Candidate {
  readonly fallingAt: number;
  readonly lostAt: number;
  readonly lostKind: LostKind;
  readonly lostPace: number | null;
  readonly fieldPace: number | null;
}

/** Cars that were slow, and then gone before the yellow; the last one first. */
export function leaversBefore(tracks: PaceTracks, yellow: number, now: number): Leaver[] {
  return leavers(tracks, now, (track, leftAt) => {
    const lead = yellow - leftAt;
    // A car that left at the very moment of the yellow counts here, and leaversAfter asks for a
    // lag above 0, so no car is in both lists. With the yellow at 100, leaving from 80 to 100
    // fits.
    if (lead < 0 || lead > tuning.EARLY_LEAVE_SEC) return null;
    const lastSlow = lastWithin(track.slowMarks, leftAt - tuning.SLOW_BEFORE_LEAVE_SEC, leftAt);
    // The mark only proves that the car was slow shortly before it left. The start of the episode
    // it left in is the better time, and the mark stands in when it had already ended.
    return lastSlow === null ? null : (track.leftSlow?.since ?? lastSlow);
  })
    .map((leaver) => ({ ...leaver, rule: 'before-yellow-leave' as const }))
    .sort((a, b) => b.leftAt - a.leftAt);
}

/** Cars that were slow well before the yellow and gave up after it; the first to slow down first. */
export function leaversAfter(tracks: PaceTracks, yellow: number, now: number): Leaver[] {
  return leavers(tracks, now, ({ leftSlow }, leftAt) => {
    const lag = leftAt - yellow;
    // Slowing down under the yellow is normal, so only an episode that began under green counts.
    if (lag <= 0 || lag > tuning.LATE_LEAVE_SEC || !leftSlow?.beganGreen) return null;
    // It must have been slow for the full hold time by the yellow: with the yellow at 100, slow
    // since 98.5 counts and since 99 doesn't. The tiny margin absorbs rounding in the sum.
    return leftSlow.since + tuning.SLOW_HOLD_SEC <= yellow + 1e-9 ? leftSlow.since : null;
  })
    .map((leaver) => ({ ...leaver, rule: 'after-yellow-leave' as const }))
    .sort((a, b) => a.slowedAt - b.slowedAt || a.leftAt - b.leftAt);
}

/**
 * The part both rules share. The callback judges one absent car and returns when it slowed down,
 * or null to leave it out; cars still here or gone from the pits never reach it.
 */
function leavers(
  tracks: PaceTracks,
  now: number,
  slowedAtOf: (track: PaceTrack, leftAt: number) => number | null,
): Omit<Leaver, 'rule'>[] {
  return [...tracks].flatMap(([carIdx, track]) => {
    const { carNumber, driverName, goneSince: leftAt, wentFromPit } = track;
    const slowedAt = leftAt === null || wentFromPit ? null : slowedAtOf(track, leftAt);
    if (leftAt === null || slowedAt === null) return [];
    // Cars that have only just gone are listed too, with false, so that a caller can tell them
    // from confirmed ones and ask again with a later now.
    const isConfirmed = now - leftAt >= tuning.LEAVE_CONFIRMED_SEC;
    return [{ carIdx, carNumber, driverName, slowedAt, leftAt, isConfirmed }];
  });
}

/** Cars that fell behind before the yellow and lost it just after it. */
export function likelyCauses(tracks: PaceTracks, yellow: number, now: number): LikelyCause[] {
  return [...tracks]
    .flatMap(([carIdx, { carNumber, driverName, fallingMarks, lostMarks }]) => {
      // Marks are added in order of time, so the first match is the earliest in the window. With
      // the yellow at 200, falling must show from 190 to 200 and the loss from 200 to 208.
      const fallingAt = fallingMarks.find((t) => t >= yellow - tuning.FALLING_WINDOW_SEC && t <= yellow);
      // Before the waiting time is over the window ends at now, so the answer can still grow from
      // one call to the next.
      const until = Math.min(now, yellow + tuning.LIKELY_WAIT_SEC);
      const lost = lostMarks.find(({ t }) => t >= yellow && t <= until);
      if (fallingAt === undefined || !lost) return [];
      const { t: lostAt, kind: lostKind, pace: lostPace, fieldPace } = lost;
      return [{ carIdx, carNumber, driverName, fallingAt, lostAt, lostKind, lostPace, fieldPace }];
    })
    .sort((a, b) => a.fallingAt - b.fallingAt || a.lostAt - b.lostAt)
    .slice(0, tuning.LIKELY_COUNT);
}

/**
 * A car for the log, whether or not it could be the cause; pace is the lowest share of its usual
 * speed in its latest slow episode.
 */
export interface SlowCar extends Candidate {
  readonly slowedAt: number;
  readonly pace: number | null;
  readonly status: keyof typeof slowStatuses;
  readonly leftAt: number | null;
}

/** Why a slow car was not the cause. */
const slowStatuses = {
  'slow-on-track': 'still slow on the track',
  'back-to-pace': 'back to pace',
  'left-from-pit': 'left from the pits',
  'left-too-early': 'left too early',
  'left-too-late': 'left too late',
  'left-unconfirmed': 'only just left',
  left: 'left',
};

/** Every car that was slow before the yellow, the first one first. */
export function slowCars(tracks: PaceTracks, yellow: number, now: number): SlowCar[] {
  return [...tracks]
    .flatMap(([carIdx, track]) => {
      const firstMark = track.slowMarks.find(
        (t) => t >= yellow - tuning.SLOW_BEFORE_LEAVE_SEC && t <= yellow,
      );
      // For a car that is here, leftSlow may still hold the episode of an earlier absence, so the
      // current one is read instead.
      const episode = track.goneSince === null ? track.slow : track.leftSlow;
      const began = episode?.beganGreen ? episode.since : null;
      // The start of the episode goes before the first mark, which comes only after the hold time
      // and is looked for in the last 20 s alone. Slow since 70 with the yellow at 100 gives 70,
      // not a mark from 80 on.
      const slowedAt = began !== null && began <= yellow ? began : firstMark;
      if (slowedAt === undefined) return [];
      const { carNumber, driverName, slowestPace: pace, goneSince: leftAt } = track;
      return [
        { carIdx, carNumber, driverName, slowedAt, pace, leftAt, status: statusOf(track, yellow, now) },
      ];
    })
    .sort((a, b) => a.slowedAt - b.slowedAt);
}

/**
 * The first test that fits wins: leaving from the pits outranks the time of leaving. With the
 * yellow at 100, a car gone at 75 left too early and one gone at 125 too late.
 */
function statusOf(
  { goneSince, slow, wentFromPit }: PaceTrack,
  yellow: number,
  now: number,
): SlowCar['status'] {
  if (goneSince === null) return slow ? 'slow-on-track' : 'back-to-pace';
  if (wentFromPit) return 'left-from-pit';
  if (yellow - goneSince > tuning.EARLY_LEAVE_SEC) return 'left-too-early';
  if (goneSince - yellow > tuning.LATE_LEAVE_SEC) return 'left-too-late';
  return now - goneSince < tuning.LEAVE_CONFIRMED_SEC ? 'left-unconfirmed' : 'left';
}

/**
 * Both ends count; null if no time lies between them. The times must be in rising order for the
 * last match to be the latest.
 */
function lastWithin(times: readonly number[], from: number, to: number): number | null {
  return times.findLast((t) => t >= from && t <= to) ?? null;
}

/**
 * Cars named in one log line; with eight cars the text ends in "; +2 more".
 */
const SHOWN = 6;

/** For the page's log: why a caution has no cause. */
export function noCauseText(cars: readonly SlowCar[], yellow: number): string {
  const items = cars.slice(0, SHOWN).map(({ carNumber, carIdx, slowedAt, pace, status, leftAt }) => {
    const slowed = `#${carNumber || '?'} (carIdx ${carIdx}) slowed at st ${sec(slowedAt)} (${share(pace)})`;
    // The time of leaving is told only for cars that are gone.
    const isHere = status === 'slow-on-track' || status === 'back-to-pace';
    const left = leftAt === null || isHere ? '' : ` at ${moment(leftAt, yellow)}`;
    return `${slowed}, ${slowStatuses[status]}${left}`;
  });
  const more = cars.length > SHOWN ? `; +${cars.length - SHOWN} more` : '';
  return `caution at st ${sec(yellow)}: cause unknown (candidates: ${items.join('; ') || 'none slowed'}${more})`;
}

/**
 * The causes are told in the order given, the first one right after "LIKELY"; an empty list would
 * leave that place blank.
 */
export function likelyCauseText(causes: readonly LikelyCause[], yellow: number): string {
  const items = causes.map(({ carNumber, fallingAt, lostAt, lostKind, lostPace, fieldPace }) =>
    [
      `#${carNumber} falling behind the field from ${moment(fallingAt, yellow)}`,
      `${lostKind} at ${moment(lostAt, yellow)}, ${share(lostPace)} pace vs field ${share(fieldPace)}`,
    ].join(', '),
  );
  return `caution at st ${sec(yellow)}: cause LIKELY ${items.join('; also ')}, rule after-yellow-likely`;
}

export function leaverText({ carNumber, slowedAt, leftAt, rule }: Leaver, yellow: number): string {
  return `caution at st ${sec(yellow)}: cause #${carNumber}, slow from ${moment(slowedAt, yellow)}, left at ${moment(leftAt, yellow)}, rule ${rule}`;
}

const sec = (time: number) => time.toFixed(1);
/**
 * A pace of 0.437 reads "44 %", an unknown one "?".
 */
const share = (pace: number | null) => (pace === null ? '?' : `${Math.round(pace * 100)} %`);

/** "st 101.5 (-2.0 s)": session time, and how it lies to the yellow. */
function moment(time: number, yellow: number): string {
  const lag = time - yellow;
  return `st ${sec(time)} (${lag >= 0 ? '+' : ''}${sec(lag)} s)`;
}
