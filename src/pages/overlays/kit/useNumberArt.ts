import equal from 'fast-deep-equal';
import { useCallback, useEffect } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { allNumberArtPaths, numberArtCandidates, preloadNumberArt } from './numberArt.ts';

/** Gives the pictures of a car's number that `NumberPlate` tries; none while the operator has switched them off. */
export function useNumberArt({
  withBuiltIn = false,
  enabled = true,
} = {}): (car: Pick<StandingsCar, 'custId' | 'carNumber'>) => readonly string[] {
  const art = useSceneValue(({ ovalPylon }) => ovalPylon.numberArt, equal);
  const isOn = enabled && art.enabled;
  useEffect(() => {
    if (isOn) preloadNumberArt(allNumberArtPaths(art));
  }, [isOn, art]);
  return useCallback(
    ({ custId, carNumber }) =>
      isOn ? numberArtCandidates(art, Math.max(0, custId), carNumber, { withBuiltIn }) : [],
    [art, isOn, withBuiltIn],
  );
}
