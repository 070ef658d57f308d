// How an advert frames the race instead of covering it: windows cut into its card, and the bands that are left for text.
import type { CSSProperties } from 'react';
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import {
  clampFrameWindow,
  FRAME,
  type FrameWindow,
  MAX_FRAME_WINDOWS,
} from '#common/domain/scene/media/windows.ts';
import type { Rect } from '#common/lib/rects.ts';

const rect = (x: number, y: number, w: number, h: number): Rect => ({ x, y, w, h });

const framePresets = {
  lbar: [rect(640, 0, 1280, 720)],
  twoUp: [rect(48, 120, 896, 504), rect(976, 120, 896, 504)],
  centre: [rect(320, 180, 1280, 720)],
} as const;
export type FramePreset = keyof typeof framePresets;

/** The choices of each template, its usual one first. */
export const templatePresets = {
  squeeze: ['lbar', 'centre'],
  windows: ['twoUp', 'lbar', 'centre'],
} as const satisfies Record<string, readonly FramePreset[]>;

/** Narrower bands would hold no readable text. */
const MIN_BASE_PX = 120;
const MIN_SIDE_PX = 200;

export function isFrameTemplate(template: string): boolean {
  return template === 'split' || template === 'squeeze' || template === 'windows';
}

export function maxFrameWindows(template: string): number {
  if (template === 'squeeze') return 1;
  return template === 'windows' ? MAX_FRAME_WINDOWS : 0;
}

/** The windows of a preset; each keeps what the one at its place showed. */
export function applyFramePreset(
  preset: FramePreset,
  windows: readonly FrameWindow[],
  most: number,
): FrameWindow[] {
  return framePresets[preset].slice(0, Math.max(1, most)).map((area, i) => {
    const { source = 'transparent', custId = null, crewId = null } = windows[i] ?? {};
    return { ...area, source, custId, crewId };
  });
}

export function bumperWindows({ template, windows }: Pick<MediaItem, 'template' | 'windows'>): FrameWindow[] {
  const most = maxFrameWindows(template);
  if (most === 0) return [];
  const own = windows?.length
    ? windows
    : applyFramePreset(template === 'squeeze' ? 'lbar' : 'twoUp', [], most);
  const shown = own.slice(0, most).map(clampFrameWindow);
  if (template === 'windows') return shown;
  return shown.map((window) => ({ ...window, source: 'transparent', custId: null, crewId: null }));
}

/** What the windows leave free: a band over the full width, and a strip beside them down to it. */
export function bumperRegions(windows: readonly Rect[]): {
  base: Rect | null;
  side: Rect | null;
} {
  if (windows.length === 0) return { base: rect(0, 0, FRAME.w, FRAME.h), side: null };
  const top = Math.min(...windows.map(({ y }) => y));
  const bottom = Math.max(...windows.map(({ y, h }) => y + h));
  const left = Math.min(...windows.map(({ x }) => x));
  const right = Math.max(...windows.map(({ x, w }) => x + w));

  const below = FRAME.h - bottom;
  const base =
    below >= top
      ? below >= MIN_BASE_PX && rect(0, bottom, FRAME.w, below)
      : top >= MIN_BASE_PX && rect(0, 0, FRAME.w, top);
  const sideTop = base && base.y === 0 ? base.h : 0;
  const sideHeight = FRAME.h - (base ? base.h : 0);
  const beyond = FRAME.w - right;
  const side =
    left >= beyond
      ? left >= MIN_SIDE_PX && rect(0, sideTop, left, sideHeight)
      : beyond >= MIN_SIDE_PX && rect(right, sideTop, beyond, sideHeight);
  return { base: base || null, side: side || null };
}

export function frameRectStyle({ x, y, w, h }: Rect): CSSProperties {
  return {
    left: percent(x, FRAME.w),
    top: percent(y, FRAME.h),
    width: percent(w, FRAME.w),
    height: percent(h, FRAME.h),
  };
}

/**
 * Cuts the windows out of the card. Areas under two outlines would be filled again, so each overlap gets an outline too.
 */
export function windowsClipPath(windows: readonly Rect[]): string {
  const overlaps = windows.flatMap((a, i) => windows.slice(i + 1).flatMap((b) => overlapOf(a, b) ?? []));
  const outlines = [rect(0, 0, FRAME.w, FRAME.h), ...windows, ...overlaps].map(outline);
  return `polygon(evenodd, ${outlines.join(', ')})`;
}

/** Ends where it began, and so does the whole path: the lines between outlines run there and back. */
function outline({ x, y, w, h }: Rect): string {
  const corners = [
    [x, y],
    [x + w, y],
    [x + w, y + h],
    [x, y + h],
    [x, y],
  ] as const;
  const points = corners.map(([px, py]) => `${percent(px, FRAME.w)} ${percent(py, FRAME.h)}`);
  return [...points, '0.000000% 0.000000%'].join(', ');
}

function overlapOf(a: Rect, b: Rect): Rect | null {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const w = Math.min(a.x + a.w, b.x + b.w) - x;
  const h = Math.min(a.y + a.h, b.y + b.h) - y;
  return w > 0 && h > 0 ? rect(x, y, w, h) : null;
}

function percent(value: number, of: number): string {
  return `${((value / of) * 100).toFixed(6)}%`;
}
