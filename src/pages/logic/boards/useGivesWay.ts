import equal from 'fast-deep-equal';
import { use } from 'react';
import { ShowingOverlaysContext } from '../../core/frame/ShowingOverlaysContext.ts';
import { type OverlayCueState, useFrameCue, useOverlayCue } from '../../core/frame/useOverlayCue.ts';
import { useTellRival } from '../../core/frame/useTellRival.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/**
 * Whether the other board of a finished race has the picture of this one, which `isDue`. Both fill it: what the operator
 * calls up goes first, for a moment even over what he holds. Of those that come by themselves the results follow the
 * podium, and both the grid.
 */
export function useGivesWay(board: 'results' | 'podium', isDue: boolean): boolean {
  const other = board === 'results' ? 'podium' : 'results';
  const { showing } = use(ShowingOverlaysContext);
  const isUp = (board: string) => showing.some(({ key, leaves }) => key === board && !leaves);
  const cues = useSceneValue(({ features, overlayCues }) => ({ features, overlayCues }), equal);
  const rank = rankOf(useFrameCue());
  const lead = rankOf(useOverlayCue(other, cues)) - rank;
  const rival = () => {
    if (!isDue) return null;
    if (rank === 0 && isUp('grid')) return 'grid';
    return isUp(other) && (lead > 0 || (lead === 0 && board === 'podium')) ? other : null;
  };
  const by = rival();
  useTellRival(by);
  return by !== null;
}

function rankOf({ on, held }: OverlayCueState): number {
  return held ? 1 : on ? 2 : 0;
}
