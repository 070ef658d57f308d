// How large the pylon tower is on air, for the form that checks whether a partner's video fits it. The form shows the
// tower in a frame, and the tower tells.
import { clamp } from '#common/lib/clamp.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { appUrlWithHubPort } from '../../../core/live/hubAddress.ts';

export interface BoxSize {
  readonly w: number;
  readonly h: number;
}

export interface TowerSize {
  readonly rows: BoxSize;
  readonly tower: BoxSize;
  readonly topRows: number;
  readonly lowerRows: number;
}

export const TOWER_SIZE_SOURCE = 'qor-tower-size';

export interface TowerSizeReport {
  readonly source: typeof TOWER_SIZE_SOURCE;
  readonly report: TowerSize;
}

/** From an element inside the tower; null in any other. */
export function measureTowerSize(probe: Element): TowerSize | null {
  const rows = sizeOf(probe.closest('.pylon-rows'));
  const tower = sizeOf(probe.closest('.pylon-tower'));
  if (!rows || !tower) return null;
  const wrap = probe.closest('.pylon-wrap');
  const count = (name: string) => Number(wrap && getComputedStyle(wrap).getPropertyValue(name)) || 0;
  return { rows, tower, topRows: count('--top-rows'), lowerRows: count('--lower-rows') };
}

/** In the tower's own pixels, whatever it is scaled to. */
function sizeOf(element: Element | null): BoxSize | null {
  return element instanceof HTMLElement ? { w: element.offsetWidth, h: element.offsetHeight } : null;
}

export function isTowerSizeReport(message: unknown): message is TowerSizeReport {
  if (!isRecord(message) || message.source !== TOWER_SIZE_SOURCE || !isRecord(message.report)) return false;
  return isBox(message.report.rows) && isBox(message.report.tower);
}

function isBox(value: unknown): boolean {
  return isRecord(value) && [value.w, value.h].every((size) => Number.isFinite(size) && Number(size) >= 0);
}

/** The page that the form shows in its frame. */
export function towerMeasureUrl(): string {
  return appUrlWithHubPort('#/overlay/leaderboard?control=1&measure=1');
}

const ROW_PX = 53;

const panes = {
  kelp: { broadcast: { rows: 380, gap: 12 }, classic: { rows: 386, gap: 12 } },
  'oval-pylon': { broadcast: { rows: 348, gap: 0 }, classic: { rows: 384, gap: 5 } },
};

/** What the rows take before anybody has measured them. */
export function towerPaneBox(
  look: keyof typeof panes,
  style: 'broadcast' | 'classic',
  top: number,
  lower: number,
): BoxSize {
  const { rows, gap } = panes[look][style];
  return { w: rows, h: (top + lower) * ROW_PX + (lower > 0 ? gap : 0) };
}

/** Rows of both panes; null = the size of the field isn't known. */
export function towerPaneRows(
  fieldSize: number | null,
  pane: { readonly top: number; readonly page: number },
): { top: number; lower: number } {
  if (fieldSize === null) return { top: pane.top, lower: pane.page };
  const rest = fieldSize - pane.top;
  // More than one page: the last one is filled up.
  if (rest > pane.page) return { top: pane.top, lower: pane.page };
  return { top: Math.min(pane.top, fieldSize), lower: clamp(rest, 0, pane.page) };
}

export interface VideoFit {
  /** 0 = the same shape. */
  readonly aspectOff: number;
  /** Share of the video, 0 to 1, that is cut off along the axis. */
  readonly cropPct: number;
  readonly cropAxis: 'x' | 'y' | null;
  readonly upscaled: boolean;
}

/** Smaller cuts nobody sees. */
const SMALLEST_CROP = 0.005;

/** What becomes of a video that fills the box; null without sizes. */
export function videoFitReport(video: BoxSize, box: BoxSize): VideoFit | null {
  if (![video.w, video.h, box.w, box.h].every((size) => size > 0)) return null;
  const scale = Math.max(box.w / video.w, box.h / video.h);
  const cropX = 1 - box.w / (video.w * scale);
  const cropY = 1 - box.h / (video.h * scale);
  const cropAxis = cropX > SMALLEST_CROP ? 'x' : cropY > SMALLEST_CROP ? 'y' : null;
  return {
    aspectOff: Math.abs(video.w / video.h / (box.w / box.h) - 1),
    cropPct: cropAxis === 'x' ? cropX : cropAxis === 'y' ? cropY : 0,
    cropAxis,
    upscaled: video.w < box.w - 0.5 || video.h < box.h - 0.5,
  };
}
