import type { SimFlag } from '#common/domain/enums.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/**
 * The flag for `data-race-flag` on a graphic's own root: under yellow the colour is the flag's alone, and the pointer
 * turns white. Undefined while no flag is out.
 */
export function useRaceFlag(): SimFlag | undefined {
  const hidesLocalYellows = useSceneValue((config) => !config.localYellowFlags);
  const flag = useTopic('liveData', (live) => live.flag);
  return flag === 'none' || (flag === 'yellow' && hidesLocalYellows) ? undefined : flag;
}
