import { useMemo } from 'react';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { notOnAirReason } from '#common/domain/scene/visibility.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { cueState } from './cueState.ts';
import { useCueFacts } from './useCueFacts.ts';

/**
 * How many graphics viewers see now. While the operator keeps all of them back: how many they would see, but for pop-ups,
 * which come and go.
 */
export function useOnAirCount(): number {
  const features = useSceneValue((config) => config.features);
  const keys = useMemo(() => Object.keys(features).filter((key) => features[key]), [features]);
  const facts = useCueFacts(keys);
  const { config, picture, seen } = facts;
  if (!config.overlaysHidden) return seen.size;
  const isKeptBack = (key: string) => {
    const { lamp, held } = cueState(key, facts);
    const isFree = notOnAirReason({ ...config, overlaysHidden: false }, key, picture) === null;
    return lamp === 'ready' && !held && isFree && !findOverlay(key)?.popup;
  };
  return keys.filter(isKeptBack).length;
}
