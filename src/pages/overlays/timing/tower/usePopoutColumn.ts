/*
 * Joins the statistic that has popped out of the tower with what is needed to draw it. The tower's
 * settings, the fastest lap and the shown cars go into `useTowerPopout`, and the statistic that it
 * answers with decides the heading, the marked column and the classes of the root. The context for
 * the cells is filled from the look and the scene, also while nothing has popped out.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { lapsPerTank } from '../../../logic/tower/fuel.ts';
import type { PopoutCellContext } from '../../../logic/tower/popoutCell.ts';
import { fastestLapSec } from '../../../logic/tower/popoutFire.ts';
import { popoutStatHeading } from '../../../logic/tower/popoutStats.ts';
import { popoutLook } from '../../../logic/tower/towerLook.ts';
import { useTowerPopout } from '../../../logic/tower/useTowerPopout.ts';
import type { TowerField } from './useTowerField.ts';
import type { TowerRowsLook } from './useTowerRows.ts';

export interface TowerPopoutColumn {
  /** Null while nothing has popped out. */
  stat: PopoutStat | null;
  /**
   * Tells on the root only together with `stat`: without a statistic there are no classes,
   * whatever this says.
   */
  exiting: boolean;
  /**
   * Empty while `stat` is null.
   */
  heading: string;
  context: PopoutCellContext;
  /** The rows have its column already, so it is marked there. */
  columns: readonly string[];
  /** The car whose whole row is marked as the one in the picture. */
  followedIdx: number | null;
  /** For the root of the tower. */
  classes: string;
}

/**
 * One shared list, so that "nothing marked" stays the same reference from one draw to the next.
 */
const none: readonly string[] = [];

/** `accepts`: the statistics that the look's rows can tell; all when absent. */
export function usePopoutColumn(
  { session, rows, isNonRace, focusedIdx }: TowerField,
  { tower, gapIntDecimals, gapsOf, gained, classPosPrimary, t }: TowerRowsLook,
  themeId: string,
  columns: readonly string[],
  accepts?: (stat: PopoutStat) => boolean,
): TowerPopoutColumn {
  const fastestSec = useTopic('liveData', fastestLapSec) ?? null;
  const { col, exiting } = useTowerPopout({
    popout: tower.popout,
    look: popoutLook(themeId, tower.roadStyle),
    fastestSec,
    beside: rows.cars,
    ...(accepts && { accepts }),
  });
  // The selector builds a new object on each run, so it is compared by content: by reference,
  // equal settings would count as a change.
  const { fuel, showPct } = useSceneValue(
    (config) => ({ fuel: config.strategy.fuel, showPct: config.ovalPylon.fuelBar.showPct }),
    equal,
  );
  return {
    stat: col,
    exiting,
    columns: useMemo(() => (col && columns.includes(col) ? [col] : none), [col, columns]),
    followedIdx: tower.followHighlight === 'row' ? focusedIdx : null,
    classes: col ? (exiting ? 'has-popout is-popout-exiting' : 'has-popout') : '',
    heading: col ? popoutStatHeading(col, t) : '',
    context: {
      isNonRace,
      inClass: classPosPrimary,
      gapsOf,
      gapDecimals: inGapDecimals(isNonRace, gapIntDecimals),
      gained,
      fuel: { ...fuel, showPct, lapsPerTank: lapsPerTank(fuel, session?.trackId) },
    },
  };
}
