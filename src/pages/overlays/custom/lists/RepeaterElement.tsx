/*
 * Chooses how a list is drawn: records go to RepeaterView, cars to CarList. The element first
 * passes through followList, and the result replaces the given one for ListValues and the rows
 * alike. Car lists that follow the leaderboard get LeaderboardFollow around them.
 */
import { followsLeaderboard, LeaderboardFollow } from '../core/LeaderboardFollow.tsx';
import { useFollowed } from '../elements/followOverlay.ts';
import type { ElementProps } from '../elements/registry.ts';
import { CarList } from './CarList.tsx';
import { followList } from './followList.ts';
import { ListValues } from './ListValues.tsx';
import { isCustomList } from './listSources.ts';
import { RepeaterView } from './RepeaterView.tsx';

/** Draws its row once for each entry of a list. */
export function RepeaterElement(given: ElementProps<'repeater'>) {
  // Without a followed version the element stays as it was given.
  const el = useFollowed(given.el, followList) ?? given.el;
  const List = isCustomList(el.list) ? RepeaterView : Cars;
  return (
    <ListValues el={el}>
      <List {...given} el={el} />
    </ListValues>
  );
}

function Cars(props: ElementProps<'repeater'>) {
  if (!followsLeaderboard(props.el)) return <CarList {...props} />;
  return (
    <LeaderboardFollow el={props.el}>
      <CarList {...props} />
    </LeaderboardFollow>
  );
}
