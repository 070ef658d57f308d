import equal from 'fast-deep-equal';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { leaderLap } from '#common/race/laps.ts';
import { stageBoundariesOf, stagePosition } from '#common/race/stages.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapCountsOf, lapOfTotal, raceDistanceOf } from '../../../logic/race/lapDisplay.ts';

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
  const lap = race ? leaderLap(race.laps, firstLap) : null;
  if (!race || !lap || lap <= 0) return null;
  const { lapsTotal, ends } = race;
  if (!lapsTotal) return t('overlay.leaderboard.lap', { n: lap });
  const { lap: n, total } = lapOfTotal(lap, race);
  const line = t('overlay.progress.lapOfTotal', { n, total: total ?? lapsTotal });
  if (ends.length === 0) return line;
  return `${line} - ${t('overlay.stageCounter.stage', { n: stagePosition(ends, n, lapsTotal).stage })}`;
}

function raceOf(session: SessionPayload) {
  if (session.sessionKind !== 'race') return null;
  const { sessionLapsTotal } = session;
  return {
    ...raceDistanceOf(session),
    lapsTotal: sessionLapsTotal !== null && sessionLapsTotal > 0 ? sessionLapsTotal : null,
    laps: lapCountsOf(session),
    ends: stageBoundariesOf(session),
  };
}
