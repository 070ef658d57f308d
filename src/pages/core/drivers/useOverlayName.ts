import equal from 'fast-deep-equal';
import { useCallback, useEffect, useState } from 'react';
import type { SimCar } from '#common/domain/live/simState.ts';
import { overlayNameFormat } from '#common/domain/scene/features.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { useNameIn } from './useDriverCode.ts';

type NamedCar = Pick<SimCar, 'driverName' | 'team'>;

/** How the overlay names a car: its driver in the chosen form, its team, or both in turn. */
export function useOverlayName(overlayKey: string): (car: NamedCar) => string {
  const { format, turns, seconds, staticTeam } = useNaming(overlayKey);
  const [isTeamsTurn, setTeamsTurn] = useState(false);
  useEffect(() => {
    if (!turns) return;
    const turn = setInterval(() => setTeamsTurn((team) => !team), Math.max(1000, seconds * 1000));
    return () => {
      clearInterval(turn);
      setTeamsTurn(false);
    };
  }, [turns, seconds]);

  const byTeam = staticTeam || (turns && isTeamsTurn);
  const nameOf = useNameIn(format);
  return useCallback(
    ({ driverName, team }) => (byTeam && team?.trim()) || nameOf(driverName),
    [byTeam, nameOf],
  );
}

/** The longest that it writes for a car: room for that stays as it is while driver and team take turns. */
export function useLongestOverlayName(overlayKey: string): (car: NamedCar) => string {
  const { format, turns, staticTeam } = useNaming(overlayKey);
  const nameOf = useNameIn(format);
  return useCallback(
    ({ driverName, team }) => {
      const driver = nameOf(driverName);
      const its = ((turns || staticTeam) && team?.trim()) || driver;
      return staticTeam || its.length > driver.length ? its : driver;
    },
    [nameOf, turns, staticTeam],
  );
}

function useNaming(overlayKey: string) {
  return useSceneValue((config) => {
    const { enabled, seconds, staticTeam } = config.overlayNameRotation[overlayKey] ?? config.nameRotation;
    return {
      format: overlayNameFormat(config, overlayKey),
      turns: enabled && !staticTeam,
      seconds,
      staticTeam,
    };
  }, equal);
}
