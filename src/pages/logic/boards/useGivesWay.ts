import { use } from 'react';
import { isCueHeld } from '#common/domain/control/cues.ts';
import { ShowingOverlaysContext } from '../../core/frame/ShowingOverlaysContext.ts';
import { useFrameCue } from '../../core/frame/useOverlayCue.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/**
 * Whether the other board of a finished race has the picture. Both fill it, and the results lie above: so the podium
 * leaves once they come, until the operator calls it up again.
 */
export function useGivesWay(board: 'results' | 'podium'): boolean {
  const other = board === 'results' ? 'podium' : 'results';
  const isOtherUp = use(ShowingOverlaysContext).showing.some(({ key }) => key === other);
  const isOtherHeld = useSceneValue((config) => isCueHeld(config, other));
  const isHeld = useFrameCue().held;
  return isOtherUp && !isHeld && (board === 'podium' || isOtherHeld);
}
