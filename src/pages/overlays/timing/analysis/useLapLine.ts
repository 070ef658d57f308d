/*
 * Writes how far a race has come as one line of text. The session topic gives the lap counts and
 * stage ends, the standings give the lap of the car in first place, and the line grows from lap to
 * total to stage as far as these are known.
 */
import equal from 'fast-deep-equal';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { stageBoundariesOf, stagePosition } from '#common/race/stages.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapCountsOf, raceLap } from '../../../logic/race/lapDisplay.ts';

/** "Lap 12/40 - Stage 2"; null outside races and when not enabled. */
export function useLapLine(enabled: boolean): string | null {
  const t = useTranslate();
  const race = useTopic('session', raceOf, equal, enabled);
  const firstLap = useTopic(
    'standings',
    ({ cars }) => cars.find((car) => car.position === 1)?.lap ?? null,
    Object.is,
    enabled,
  );
  if (!race) return null;
  const { lap, total } = raceLap(race.laps, firstLap);
  // Null, 0 and negative laps all mean there is nothing to write yet.
  if (!lap || lap <= 0) return null;
  // The stage is worked out from the total, so without one the line ends here.
  if (total === null) return t('overlay.leaderboard.lap', { n: lap });
  const line = t('overlay.progress.lapOfTotal', { n: lap, total });
  if (race.ends.length === 0) return line;
  return `${line} - ${t('overlay.stageCounter.stage', { n: stagePosition(race.ends, lap, total).stage })}`;
}

/**
 * Builds a new object on every call, which is why its reader compares with `equal`.
 */
function raceOf(session: SessionPayload) {
  if (session.sessionKind !== 'race') return null;
  return { laps: lapCountsOf(session), ends: stageBoundariesOf(session) };
}
