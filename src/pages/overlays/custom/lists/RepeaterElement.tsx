import { followsLeaderboard, LeaderboardFollow } from '../core/LeaderboardFollow.tsx';
import type { ElementProps } from '../elements/registry.ts';
import { CarList } from './CarList.tsx';
import { isCustomList } from './listSources.ts';
import { RecordList } from './RecordList.tsx';

/** Draws its row once for each entry of a list. */
export function RepeaterElement(props: ElementProps<'repeater'>) {
  const { el } = props;
  if (isCustomList(el.list)) return <RecordList {...props} />;
  if (!followsLeaderboard(el)) return <CarList {...props} />;
  return (
    <LeaderboardFollow el={el}>
      <CarList {...props} />
    </LeaderboardFollow>
  );
}
