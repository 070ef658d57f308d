// A list in the place of a built-in overlay is as long, and in such groups, as the operator has set that overlay.
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

/** The element itself where nothing differs. */
export function followList(
  el: RepeaterElement,
  config: SceneConfig,
  overlayKey: OverlayKey,
): RepeaterElement {
  const { list, groupBy } = el;
  const isField = list.type === 'standingsAll' || list.type === 'topN';
  if (overlayKey === 'grid' && isField && !groupBy && studioApplyOn(config, 'grid')) {
    const { style, groupByClass } = config.grid;
    return style === 'cards' && groupByClass ? { ...el, groupBy: 'class' } : el;
  }
  if (overlayKey === 'relative' && list.type === 'focusedNeighbours' && studioApplyOn(config, 'relative')) {
    const room = Math.floor((repeaterRowCount({ ...el, list: { type: 'standingsAll' } }) - 1) / 2);
    return { ...el, list: { ...list, n: Math.min(config.relative.range, Math.max(0, room)) } };
  }
  const rows = classicRowCount(list, config, overlayKey);
  return rows === null ? el : { ...el, rowCount: Math.min(el.rowCount, rows) };
}

/** Null: the list's own. */
export function classicRowCount(
  list: RepeaterElement['list'],
  config: SceneConfig,
  overlayKey: OverlayKey,
): number | null {
  if (overlayKey === 'career-card') {
    const { block, formCount } = config.careerCard;
    const follows = list.type === 'recentForm' && block !== 'career' && studioApplyOn(config, 'career-card');
    return follows ? formCount : null;
  }
  if (list.type !== 'championshipStandings' || !studioApplyOn(config, 'championship')) return null;
  const { standingsRows, heroRungs, titleFightRows } = config.championshipOverlay;
  switch (overlayKey) {
    case 'championship-standings':
      // They count from the top of the table, wherever this part of it begins.
      return standingsRows > 0 ? Math.max(0, standingsRows - ((list.fromRank ?? 1) - 1)) : null;
    case 'championship-hero':
      return heroRungs + 1;
    case 'championship-titlefight':
      return titleFightRows;
    default:
      return null;
  }
}
