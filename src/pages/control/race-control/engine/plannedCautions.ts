// Cautions that the operator has planned: at the end of stages, by the clock, or by chance.
import type { CautionScheduler } from '#common/domain/scene/autoRaceControl.ts';
import { textHash } from '#common/lib/textHash.ts';
import {
  type ActionCause,
  type AutoRaceControlSnapshot,
  type AutoRaceControlState,
  isInFinalLaps,
} from './raceControlState.ts';

export interface PlannedCaution {
  readonly key: string;
  readonly message: string;
  readonly pacelaps: number;
  readonly cause: ActionCause;
}

/** One that has its moment during another caution is dropped after this time, seconds. */
const MOMENT_SEC = 10;

/** The first that is due and not done. */
export function duePlannedCaution(
  { firstLook, lastCautionAt, pacedLap }: AutoRaceControlState,
  snapshot: AutoRaceControlSnapshot,
  { stageCautions, timedCautions, randomCautions }: CautionScheduler,
): PlannedCaution | null {
  if (!firstLook) return null;
  const { leaderLap, raceSec, done, now, timeRemainingSec } = snapshot;
  const lapsTotal = lapsToDrive(snapshot);
  const lapsDone = leaderLap - 1;

  const { everyNLaps, laps } = stageCautions;
  const isStageEnd = everyNLaps > 0 ? lapsDone > 0 && lapsDone % everyNLaps === 0 : laps.includes(lapsDone);
  const isOwnMoment = lapsDone > firstLook.lap && leaderLap > pacedLap;
  const stage = `stage:${lapsDone}`;
  const isLast = lapsTotal !== null && lapsDone >= lapsTotal;
  if (stageCautions.enabled && isStageEnd && isOwnMoment && !isLast && !done.has(stage)) {
    const { message, pacelaps } = stageCautions;
    return { key: stage, message, pacelaps, cause: { key: 'stage', values: { n: lapsDone } } };
  }

  if (timedCautions.enabled && raceSec !== null && !isInFinalLaps(snapshot, timedCautions.lapsToGoCutoff)) {
    const { intervalMin, jitterSec, maxPerRace, message } = timedCautions;
    const about = Math.round(raceSec / 60 / intervalMin);
    for (const n of [about, about + 1]) {
      const at = n * intervalMin * 60 + jitterSec * (2 * chance(`${snapshot.sessionId} timed ${n}`) - 1);
      const isNow = raceSec >= at && raceSec < at + MOMENT_SEC && at > firstLook.sec;
      const key = `timed:${n}`;
      if (n > 0 && isNow && (maxPerRace === 0 || n <= maxPerRace) && !done.has(key)) {
        return { key, message, pacelaps: 0, cause: { key: 'timed' } };
      }
    }
  }

  const { minGapSec, avoidFinalLaps, avoidFinalSec, message } = randomCautions;
  const isTooLate =
    isInFinalLaps(snapshot, avoidFinalLaps) ||
    (lapsTotal === null && timeRemainingSec !== null && timeRemainingSec < avoidFinalSec);
  if (randomCautions.enabled && !isTooLate && now - lastCautionAt >= minGapSec * 1000) {
    const n = planByChance(snapshot, randomCautions).findIndex(
      ({ at, of }, index) =>
        at <= (of === 'lap' ? lapsDone : (raceSec ?? 0)) &&
        at > firstLook[of] &&
        !done.has(`random:${index}`),
    );
    if (n >= 0) return { key: `random:${n}`, message, pacelaps: 0, cause: { key: 'random' } };
  }
  return null;
}

/** The same for the whole session, also on a page that is loaded anew. */
export function planByChance(
  snapshot: AutoRaceControlSnapshot,
  { count, windowStartLap, windowEndLap, avoidFinalLaps, avoidFinalSec }: CautionScheduler['randomCautions'],
): { at: number; of: 'lap' | 'sec' }[] {
  const { sessionId, raceSec, timeRemainingSec } = snapshot;
  const lapsTotal = lapsToDrive(snapshot);
  const draw = (from: number, to: number, of: 'lap' | 'sec') =>
    to <= from
      ? []
      : Array.from({ length: count }, (_, n) => {
          // One in each part of the window, so that they don't come together.
          const part = (n + chance(`${sessionId} random ${n}`)) / count;
          return { at: Math.floor(from + part * (to - from)), of };
        });
  const end = lapsTotal === null ? windowEndLap : lapsTotal - avoidFinalLaps;
  if (end > 0)
    return draw(Math.max(1, windowStartLap), windowEndLap > 0 ? Math.min(windowEndLap, end) : end, 'lap');
  if (raceSec === null || timeRemainingSec === null) return [];
  // Whole minutes: the sum trembles from look to look.
  const totalSec = Math.round((raceSec + timeRemainingSec) / 60) * 60;
  return draw(60, totalSec - avoidFinalSec, 'sec');
}

/** Null where the clock ends the race: of "45 minutes, but at most 100 laps" it may see thirty. */
function lapsToDrive({ countdownBinding, lapsTotal }: AutoRaceControlSnapshot): number | null {
  return countdownBinding === 'time' ? null : lapsTotal;
}

/** A number from 0 to 1 that belongs to the text. */
function chance(text: string): number {
  let hash = textHash(text);
  hash = Math.imul(hash ^ (hash >>> 15), 0x85ebca6b);
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32;
}
