// What the program draws itself, as a graphic to begin from: one element that is the built-in overlay.
import type { GraphicDesign } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { engineType } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { findTheme, isPylonFamilyTheme, themeFamily, towerWidth } from '#common/domain/themes/lookup.ts';

type Place = readonly [w: number, h: number, x?: number, y?: number];

/** Its size, and where it stands on the picture. */
// biome-ignore format: one overlay a line
const places = {
  leaderboard: [600, 820],
  'horizontal-leaderboard': [1600, 150],
  relative: [560, 380, 0, 350],
  status: [760, 120, 580, 0],
  'flag-banner': [720, 220, 600, 0],
  'fastest-lap': [540, 240, 1380, 840],
  'fastest-sector': [540, 240, 1380, 840],
  penalty: [560, 320, 680, 0],
  'pit-popup': [560, 620, 680, 460],
  radio: [420, 120, 750, 960],
  'green-light': [1920, 1080],
  'driver-card': [1241, 260, 0, 820],
  battle: [520, 320, 0, 760],
  telemetry: [528, 460, 1392, 620],
  'caution-counter': [300, 120],
  'laps-led': [640, 235, 0, 845],
  'sector-info': [390, 266, 0, 814],
  podium: [1920, 1080],
  results: [1920, 1080],
  grid: [1920, 1080],
  'race-recap': [780, 476],
  'battle-card': [1280, 620],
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
  const place: Place = places[key];
  if (key === 'leaderboard') {
    return isPylonFamilyTheme(theme) ? [400, 1032, 16, 24] : [towerWidth(theme) ?? place[0], place[1]];
  }
  // It has its strips at the right.
  const isAtRight = themeFamily(theme) === 'ferro-signal' && (key === 'status' || key === 'flag-banner');
  return isAtRight ? [place[0], place[1], 1920 - place[0], 0] : place;
}
