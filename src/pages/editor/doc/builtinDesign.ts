// What the program draws itself, as a graphic to begin from: one element that is the built-in overlay.
import type { GraphicDesign } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { engineType } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { findTheme, isPylonFamilyTheme, towerWidth } from '#common/domain/themes/lookup.ts';

type Place = readonly [w: number, h: number, x?: number, y?: number];

/**
 * A frame around the overlay, and where that stands on the picture. It begins or ends at the edges from which the overlay
 * takes its place, so that the overlay stays where it was.
 */
// biome-ignore format: one overlay a line
const places = {
  leaderboard: [600, 820, 48, 48],
  'horizontal-leaderboard': [1824, 142, 48, 890],
  relative: [560, 380, 1360, 350],
  status: [760, 120, 580, 0],
  'flag-banner': [1920, 260, 0, 0],
  'fastest-lap': [568, 280, 1352, 0],
  'fastest-sector': [568, 380, 1352, 0],
  penalty: [560, 320, 680, 0],
  'pit-popup': [760, 620, 580, 460],
  radio: [420, 300, 1500, 780],
  'green-light': [1920, 1080],
  'driver-card': [1920, 260, 0, 820],
  battle: [568, 260, 1352, 820],
  telemetry: [1920, 1080],
  'caution-counter': [560, 120, 1360, 0],
  'laps-led': [688, 235, 0, 845],
  'sector-info': [408, 408, 0, 672],
  podium: [1920, 1080],
  results: [1920, 1080],
  grid: [1920, 1080],
  'race-recap': [508, 570, 1412, 0],
  'battle-card': [1280, 720, 640, 360],
  'car-render': [1920, 1080],
  'series-logo': [420, 180],
} as const satisfies { readonly [K in OverlayKey]?: Place };

export const builtinDesignKeys = Object.keys(places) as readonly (keyof typeof places)[];

/** Null for an overlay that can't stand in a graphic. */
export function builtinDesign(theme: string, key: string): GraphicDesign | null {
  const type = engineType(key);
  if (!type || !Object.hasOwn(places, key)) return null;
  const [w, h, x, y] = placeIn(theme, key as keyof typeof places);
  const element = { id: 'overlay', type, frame: { x: 0, y: 0, w, h } } as GraphicElement;
  return {
    box: { w, h },
    ...(x !== undefined && y !== undefined && { anchor: { x, y } }),
    elements: [element],
  };
}

const BUILT_IN = /^builtin:([^:]+):(.+)$/;

/** Looks can name what a theme draws itself: "builtin:kelp:leaderboard". */
export function findBuiltinDesign(id: string): { name: string; design: GraphicDesign } | null {
  const [, theme = '', key = ''] = BUILT_IN.exec(id) ?? [];
  const design = findTheme(theme) ? builtinDesign(theme, key) : null;
  return design && { name: `${findTheme(theme)?.name} ${key}`, design };
}

function placeIn(theme: string, key: keyof typeof places): Place {
  if (key !== 'leaderboard') return places[key];
  const [w, h, ...corner] = places[key];
  return isPylonFamilyTheme(theme) ? [400, 1032, ...corner] : [towerWidth(theme) ?? w, h, ...corner];
}
