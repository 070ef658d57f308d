import { useMemo } from 'react';
import { useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { cueState } from './cueState.ts';
import { useCueFacts } from './useCueFacts.ts';

/**
 * How many graphics viewers see now, or would see if the operator didn't keep all of them back. Pop-ups and wipes, which
 * come and go, aren't counted.
 */
export function useOnAirCount(): number {
  const features = useSceneValue((config) => config.features);
  const keys = useMemo(() => Object.keys(features).filter((key) => features[key]), [features]);
  const facts = useCueFacts(keys);
  const shown = { ...facts, config: { ...facts.config, overlaysHidden: false } };
  return keys.filter((key) => cueState(key, shown).lamp === 'air').length;
}
