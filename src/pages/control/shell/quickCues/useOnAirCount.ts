import { useMemo } from 'react';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { notOnAirReason } from '#common/domain/scene/visibility.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { type CueFacts, cueState } from './cueState.ts';
import { useCueFacts } from './useCueFacts.ts';

/**
 * How many graphics viewers see now. While the operator keeps all of them back: how many they would see, but for pop-ups,
 * which come and go.
 */
export function useOnAirCount(): number {
  const features = useSceneValue((config) => config.features);
  const keys = useMemo(() => Object.keys(features).filter((key) => features[key]), [features]);
  const facts = useCueFacts(keys);
  return facts.config.overlaysHidden ? keptBack(keys, facts).length : facts.seen.size;
}

/**
 * The same in every window: what the operator has called up in this one alone doesn't count. What has nothing to show takes
 * the picture from no other.
 */
export function keptBack(keys: readonly string[], facts: CueFacts): string[] {
  const ready = keys.filter((key) => {
    const { block, held } = cueState(key, facts);
    return !block && !held;
  });
  const features = Object.fromEntries(ready.map((key) => [key, true]));
  const config = { ...facts.config, features, overlaysHidden: false };
  return ready.filter((key) => !findOverlay(key)?.popup && !notOnAirReason(config, key, facts.picture));
}
