/*
 * Hands a list of cars the settings it shares with the timing tower, through one context value.
 * The scene's leaderboard settings supply the row limit and the class view, while usePopout merges
 * them with the list's own popout settings and runs the popout from the result. Whatever the list
 * doesn't share arrives as null or false.
 */
import { type ReactNode, useMemo } from 'react';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { towerClassView } from '#common/domain/scene/towerClassView.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { fastestLapSec } from '../../../logic/tower/popoutFire.ts';
import { withLookAutoStat } from '../../../logic/tower/popoutStats.ts';
import { popoutLook } from '../../../logic/tower/towerLook.ts';
import { useTowerPopout } from '../../../logic/tower/useTowerPopout.ts';
import { LeaderboardFollowContext } from '../contexts.ts';

type FollowingList = Pick<RepeaterElement, 'popout' | 'followLeaderboardRows' | 'followLeaderboardClassView'>;

/**
 * One of the three is enough, and a popout counts even when its own followLeaderboard is false.
 */
export function followsLeaderboard(el: FollowingList): boolean {
  return Boolean(el.popout || el.followLeaderboardRows || el.followLeaderboardClassView);
}

/** Tells a list of cars what it takes over from the timing tower, and which statistic pops out beside its rows. */
export function LeaderboardFollow({ el, children }: { el: FollowingList; children: ReactNode }) {
  const tower = useSceneValue((config) => config.leaderboard);
  const popout = usePopout(el.popout);
  const { followLeaderboardRows: sharesRows, followLeaderboardClassView: sharesView } = el;
  // Memoized so that consumers of the context render again only when one of these inputs changes;
  // usePopout memoizes its result for the same reason.
  const value = useMemo(
    () => ({
      popout,
      // 0: as many as the tower's look has room for, which says nothing of this list.
      maxRows: (sharesRows && tower.maxRows) || null,
      groupByClass: Boolean(sharesView && tower.groupByClass),
      classView: sharesView ? towerClassView(tower) : null,
    }),
    [popout, tower, sharesRows, sharesView],
  );
  return <LeaderboardFollowContext value={value}>{children}</LeaderboardFollowContext>;
}

function usePopout(cfg: RepeaterElement['popout']) {
  const { popout, roadStyle } = useSceneValue((config) => config.leaderboard);
  const look = popoutLook(useOverlayThemeId('leaderboard'), roadStyle);
  // Following is the default: only an explicit false turns it off.
  const follows = cfg !== undefined && cfg.followLeaderboard !== false;
  const fastestSec = useTopic('liveData', fastestLapSec, Object.is, follows);
  const settings = useMemo(() => {
    if (!cfg) return null;
    const { holdSec, previewFire, cleared } = popout;
    return follows ? withLookAutoStat(popout, look, cfg.stats) : { holdSec, previewFire, cleared };
  }, [cfg, follows, popout, look]);
  const { col: stat, exiting } = useTowerPopout({
    popout: settings,
    look,
    fastestSec,
    holdSec: cfg?.holdSec,
    // Without a popout of its own the list accepts no statistic.
    accepts: (one) => cfg?.stats.includes(one) ?? false,
  });
  // Without a statistic there is nothing to leave, so exiting counts only beside one.
  return useMemo(() => (cfg ? { cfg, stat, exiting: stat !== null && exiting } : null), [cfg, stat, exiting]);
}
