import { everyOf } from '../../lib/everyOf.ts';
import type { SessionKind } from '../enums.ts';
import { battleThresholds } from '../scene/battleCard.ts';
import type { ThemeId } from '../themes/registry.ts';
import {
  type CameraRule,
  type OverlayEntry,
  type OverlayKey,
  overlayRegistry,
  type PageKey,
  type SceneKey,
} from './registry.ts';

const byKey = new Map<string, OverlayEntry>(overlayRegistry.map((entry) => [entry.key, entry]));
/** The longest first, so that "/overlay/battle-card" isn't taken for "/overlay/battle". */
const routes = overlayRegistry
  .flatMap((entry) => [entry.route, ...(entry.aliases ?? [])].map((route) => ({ route, key: entry.key })))
  .sort((a, b) => b.route.length - a.route.length);

export function findOverlay(key: string): OverlayEntry | undefined {
  return byKey.get(key);
}

export function isOverlayKey(key: unknown): key is OverlayKey {
  return typeof key === 'string' && byKey.has(key);
}

/** The overlay whose address begins the route, which may carry a query; null for other pages. */
export function overlayKeyOfRoute(route: string): OverlayKey | null {
  return routes.find((entry) => route.startsWith(entry.route))?.key ?? null;
}

const customPrefix = 'custom:';

/** Stands for a custom graphic wherever settings name overlays by key. */
export function graphicKey(id: string): `custom:${string}` {
  return `${customPrefix}${id}`;
}

/** The id in such a key; null for built-in overlays. */
export function graphicIdOfKey(key: string): string | null {
  return key.startsWith(customPrefix) ? key.slice(customPrefix.length) : null;
}

export function graphicRoute(id: string): string {
  return `/overlay/custom/${encodeURIComponent(id)}`;
}

// ---- what a theme may set ----

/** Overlays that themes style as scenes, in the order of their lists. */
export const sceneKeys = everyOf<SceneKey>()([
  'leaderboard',
  'driver-card',
  'status',
  'flag-banner',
  'battle',
  'telemetry',
  'radio',
  'corner-bug',
  'horizontal-leaderboard',
  'fastest-lap',
  'fastest-sector',
  'pit-popup',
  'penalty',
  'relative',
  'replay-badge',
  'series-logo',
  'car-render',
  'sector-info',
  'green-light',
  'caution-counter',
  'battle-card',
  'grid',
  'podium',
  'results',
  'race-recap',
  'laps-led',
]);

/** Overlays that themes style as pages, in the order of their lists. */
export const pageKeys = everyOf<PageKey>()([
  'track-map',
  'stewards',
  'ticker',
  'movers',
  'position-chart',
  'stings',
  'flag-stings',
  'bumper',
  'sponsors',
  'ones-to-watch',
  'weather-banner',
  'free-pass',
  'draft-packs',
  'stage-counter',
  'restart-grid',
  'series-standings',
  'league-schedule',
  'championship-standings',
  'championship-hero',
  'championship-ticker',
  'championship-titlefight',
  'championship-finals',
  'championship-bubble',
  'yazrek-season-card',
  'yazrek-movers',
  'yazrek-next-round',
  'yazrek-title-fight',
  'race-info',
  'career-card',
  'broadcast-team',
  'stayed-out',
  'onboard-bug',
  'booth-cams',
]);

export function isSceneKey(key: string): key is SceneKey {
  return findOverlay(key)?.theming === 'scene';
}

export function isPageKey(key: string): key is PageKey {
  return findOverlay(key)?.theming === 'page';
}

/** A theme may put a published design in the overlay's place. */
export function hasOverrideGate(key: string): boolean {
  return isSceneKey(key) || isPageKey(key);
}

/** The type of the element that embeds the scene in a custom graphic; null for scenes without one. */
export function engineType(scene: string): string | null {
  if (!isSceneKey(scene)) return null;
  const { element } = findOverlay(scene) ?? {};
  return element === undefined
    ? scene.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())
    : element;
}

// ---- how overlays behave on air ----

/** Always fills the picture, so it has no place to move to, and no takeover hides it. */
export function isFullStage(entry: Pick<OverlayEntry, 'w' | 'h'>): boolean {
  return entry.w >= 1920 && entry.h >= 1080;
}

/** Takeovers and wipes lie over all others, so none of those covers them. A card may have the whole stage, too. */
export function fillsPicture(entry: Pick<OverlayEntry, 'w' | 'h' | 'suite'>): boolean {
  return isFullStage(entry) && entry.suite === 'takeover';
}

/** But for those that belong to another theme alone. */
export function overlaysOfTheme(themeId: ThemeId): readonly OverlayEntry[] {
  return overlayRegistry.filter(({ onlyLook = themeId }) => onlyLook === themeId);
}

function keysWhere(test: (entry: OverlayEntry) => unknown): ReadonlySet<string> {
  return new Set(overlayRegistry.filter(test).map(({ key }) => key));
}

export const staysInTakeover = keysWhere(({ inTakeover }) => inTakeover === 'stays');
export const hiddenInReplay = keysWhere(({ inReplay }) => inReplay === 'hides');
export const keepMounted = keysWhere(({ whileOff }) => whileOff === 'mounted');
export const qualifyingGraphics = keysWhere(({ onlyIn }) => onlyIn === 'qualifying');

/** Wait for their moment in the race: while one is off air, the monitor can show a sample of it, to place it. */
export const sampleOverlays = keysWhere(({ cue, takeover, suite }) => cue || takeover || suite === 'popup');

const everySession: readonly OverlayKey[] = ['leaderboard', 'driver-card', 'status'];

/** What to switch on for a first broadcast of such a session. */
export function starterGraphics(kind: SessionKind): readonly OverlayKey[] {
  if (kind === 'qualifying') return [...everySession, 'hot-lap-cards'];
  if (kind === 'race') return [...everySession, 'flag-banner', 'battle'];
  return everySession;
}

/** Cameras that the overlay goes with until the operator sets a rule. */
export function defaultCameraRule(key: string): CameraRule | null {
  return findOverlay(key)?.camera ?? null;
}

/** What the switch of a battle graphic adds to its name: from which gap on there is a battle. */
export function contextHint(
  config: Parameters<typeof battleThresholds>[0],
  key: string,
  kind: SessionKind,
): { key: string; vars: { sec: number } } | null {
  if (kind !== 'race' || (key !== 'battle' && key !== 'battle-card')) return null;
  return { key: 'control.ob.hint.battleGap', vars: { sec: battleThresholds(config).engage } };
}
