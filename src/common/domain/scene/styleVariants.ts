import { isRecord } from '../../lib/isRecord.ts';
import type { OverlayKey } from '../overlays/registry.ts';
import { isPylonFamilyTheme, resolveThemeAlias } from '../themes/lookup.ts';
import { battleCard } from './battleCard.ts';
import { driverCard } from './driverCard.ts';
import { grid } from './grid.ts';
import { leaderboard } from './leaderboard.ts';
import { ovalPylon } from './ovalPylon/section.ts';
import { results } from './results.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';
import { telemetry } from './telemetry.ts';

/** A choice between designs of a built-in graphic, which a theme can carry with it. */
export interface StyleVariant {
  /** Also the key in a theme's `sceneVariants`. */
  readonly id: string;
  readonly scene: OverlayKey;
  /** Where the scene configuration keeps the choice. */
  readonly at: readonly [section: keyof SceneConfig, field: string];
  readonly options: readonly string[];
  /** Only for themes that draw the graphic in these designs. */
  readonly fits?: (themeId: string) => boolean;
}

const isRoad = (themeId: string): boolean => resolveThemeAlias(themeId) === 'road';

// biome-ignore format: one variant a line
export const styleVariants: readonly StyleVariant[] = [
  { id: 'leaderboard.roadStyle', scene: 'leaderboard', at: ['leaderboard', 'roadStyle'], options: leaderboard.fields.roadStyle.words, fits: isRoad },
  { id: 'leaderboard.towerStyle', scene: 'leaderboard', at: ['ovalPylon', 'towerStyle'], options: ovalPylon.fields.towerStyle.words, fits: isPylonFamilyTheme },
  { id: 'driver-card.style', scene: 'driver-card', at: ['driverCard', 'style'], options: driverCard.fields.style.words },
  { id: 'grid.style', scene: 'grid', at: ['grid', 'style'], options: grid.fields.style.words },
  { id: 'results.style', scene: 'results', at: ['results', 'style'], options: results.fields.style.words },
  { id: 'telemetry.style', scene: 'telemetry', at: ['telemetry', 'style'], options: telemetry.fields.style.words },
  { id: 'battle-card.layout', scene: 'battle-card', at: ['battleCard', 'layout'], options: battleCard.fields.layout.words },
];

const byId = new Map(styleVariants.map((variant) => [variant.id, variant]));

export function isSceneVariant(id: string, value: unknown): value is string {
  return typeof value === 'string' && !!byId.get(id)?.options.includes(value);
}

/** The design that is chosen now. */
export function shownVariant(config: SceneConfig, { at: [section, field], options }: StyleVariant): string {
  const settings: unknown = config[section];
  const value = isRecord(settings) ? settings[field] : undefined;
  return typeof value === 'string' ? value : (options[0] ?? '');
}

/** The change that brings up the designs which a theme carries. Unknown ids and values change nothing. */
export function sceneVariantPatch(variants: Readonly<Record<string, unknown>>): ScenePatch {
  const patch: Record<string, Record<string, string>> = {};
  for (const [id, value] of Object.entries(variants)) {
    const variant = byId.get(id);
    if (!variant || !isSceneVariant(id, value)) continue;
    const [section, field] = variant.at;
    patch[section] = { ...patch[section], [field]: value };
  }
  return patch as ScenePatch;
}
