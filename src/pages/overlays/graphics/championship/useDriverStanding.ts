import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { type DriverStanding, driverStanding } from './driverStanding.ts';

/** Reckoned once for each new table, however often the card is drawn. Null for a driver who isn't in the championship. */
export function useDriverStanding(custId: number, isAsked = true): DriverStanding | null {
  const pointsMode = useSceneValue(({ championshipOverlay }) => championshipOverlay.pointsMode);
  const standingOf = useCallback(
    ({ standings }: ChampionshipPayload) => driverStanding(standings, custId, { pointsMode }),
    [custId, pointsMode],
  );
  return useTopic('championship', standingOf, equal, isAsked) ?? null;
}
