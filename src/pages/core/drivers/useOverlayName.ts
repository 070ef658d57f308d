import equal from 'fast-deep-equal';
import { useCallback, useEffect, useState } from 'react';
import type { SimCar } from '#common/domain/live/simState.ts';
import { overlayNameFormat } from '#common/domain/scene/features.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';

type NamedCar = Pick<SimCar, 'driverName' | 'team'>;

/** How the overlay names a car: its driver in the chosen form, its team, or both in turn. */
export function useOverlayName(overlayKey: string): (car: NamedCar) => string {
  const { format, rotation } = useSceneValue(
    (config) => ({
      format: overlayNameFormat(config, overlayKey),
      rotation: config.overlayNameRotation[overlayKey] ?? config.nameRotation,
    }),
    equal,
  );
  const { enabled, seconds, staticTeam } = rotation;
  const [isTeamsTurn, setTeamsTurn] = useState(false);
  const turns = enabled && !staticTeam;
  useEffect(() => {
    if (!turns) return;
    const turn = setInterval(() => setTeamsTurn((team) => !team), Math.max(1000, seconds * 1000));
    return () => {
      clearInterval(turn);
      setTeamsTurn(false);
    };
  }, [turns, seconds]);

  const byTeam = staticTeam || (turns && isTeamsTurn);
  return useCallback(
    ({ driverName, team }) => (byTeam && team?.trim()) || formatDriverName(driverName, format),
    [byTeam, format],
  );
}
