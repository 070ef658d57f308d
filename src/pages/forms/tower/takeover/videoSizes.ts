import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { TakeoverVideo } from '#common/domain/scene/partners/boardTakeover.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import {
  type BoxSize,
  type TowerSize,
  towerPaneBox,
  towerPaneRows,
} from '../../../overlays/timing/takeovers/towerSize.ts';

export interface VideoSizes {
  /** All rows that the panes can have. */
  readonly rows: BoxSize;
  /** Those that the field fills now. */
  readonly now: BoxSize;
  /** The fixed rows, which are always there. */
  readonly safe: BoxSize;
  /** What the video covers; null until the tower has been measured. */
  readonly target: BoxSize | null;
}

/** How large a video has to be for the pylon tower of this theme. */
export function videoSizes(
  themeId: string,
  { panes, towerStyle }: Pick<OvalPylon, 'panes' | 'towerStyle'>,
  coverage: TakeoverVideo['coverage'],
  cars: number | null,
  report: TowerSize | null,
): VideoSizes {
  const look = themeFamily(themeId) === 'kelp' ? 'kelp' : 'oval-pylon';
  const box = (top: number, lower: number) => towerPaneBox(look, towerStyle, top, lower);
  const rows = box(panes.top, panes.page);
  const shown = towerPaneRows(cars, panes);
  const tower = report && {
    w: report.tower.w,
    h: Math.max(0, report.tower.h - report.rows.h) + rows.h,
  };
  return {
    rows,
    now: box(shown.top, shown.lower),
    safe: box(panes.top, 0),
    target: coverage === 'tower' ? tower : rows,
  };
}
