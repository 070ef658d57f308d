import equal from 'fast-deep-equal';
import { use } from 'react';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { StandInContext } from '../StandInContext.ts';
import { isFieldList } from './listSources.ts';

export interface ClassicPaging {
  /** They stay while the others turn. */
  topRows: number;
  /** In all; null: as many as the list has. */
  rows: number | null;
  pageMs: number;
}

/** How a list turns its pages that stands in for a timing tower, or takes its rows over from there; null: it doesn't. */
export function useClassicPaging({
  list,
  followLeaderboardRows,
}: Pick<RepeaterElement, 'list' | 'followLeaderboardRows'>): ClassicPaging | null {
  const standIn = use(StandInContext);
  const overlayKey = standIn?.overlayKey ?? (followLeaderboardRows ? 'leaderboard' : null);
  return useSceneValue((config) => classicListPaging(list, config, overlayKey), equal);
}

export function classicListPaging(
  list: ListSource,
  config: Pick<SceneConfig, 'leaderboard' | 'horizontalLeaderboard' | 'features'>,
  overlayKey: string | null,
): ClassicPaging | null {
  if (!isFieldList(list)) return null;
  if (overlayKey === 'leaderboard') {
    const { cycleBottom, cycleTopRows, cyclePageMs } = config.leaderboard;
    return cycleBottom ? { topRows: cycleTopRows, rows: null, pageMs: cyclePageMs } : null;
  }
  if (overlayKey !== 'horizontal-leaderboard' || !isOverlayOn(config, overlayKey)) return null;
  const { topCount, bottomCount, cyclePageMs } = config.horizontalLeaderboard;
  return { topRows: topCount, rows: topCount + bottomCount, pageMs: cyclePageMs };
}
