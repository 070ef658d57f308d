import { followsLeaderboard, LeaderboardFollow } from '../core/LeaderboardFollow.tsx';
import { useFollowed } from '../elements/followOverlay.ts';
import type { ElementProps } from '../elements/registry.ts';
import { CarList } from './CarList.tsx';
import { followList } from './followList.ts';
import { isCustomList } from './listSources.ts';
import { RepeaterView } from './RepeaterView.tsx';

/** Draws its row once for each entry of a list. */
export function RepeaterElement(given: ElementProps<'repeater'>) {
  const el = useFollowed(given.el, followList) ?? given.el;
  const props = { ...given, el };
  if (isCustomList(el.list)) return <RepeaterView {...props} />;
  if (!followsLeaderboard(el)) return <CarList {...props} />;
  return (
    <LeaderboardFollow el={el}>
      <CarList {...props} />
    </LeaderboardFollow>
  );
}
