// Which drawing of a graphic is on air, and which ones the theme editor offers.
import { isPageKey, isSceneKey } from '#common/domain/overlays/lookup.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isPylonFamilyTheme, resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { type DesignSurface, designSurface, type SurfaceId, surfacesOf } from './designSurfaces.ts';

/**
 * Missing settings aren't the same as default ones: without them overlaySurfaceChoices offers a
 * list for the theme, and styleOf picks what the theme draws by itself.
 */
type Settings = SceneConfig | null | undefined;

/** The drawing that a themed overlay shows; null for other overlays. */
export function overlaySurface(scene: string, themeId: string, config: Settings): DesignSurface | null {
  if (!isSceneKey(scene)) return null;
  const theme = themeOf(scene, themeId, config);
  const style = styleOf(scene, theme, config);
  return designSurface(style ? `${scene}.${style}` : scene);
}

/** The drawings that the theme editor offers: without settings all that the theme may show. */
export function overlaySurfaceChoices(scene: string, themeId: string, config: Settings): DesignSurface[] {
  const theme = themeOf(scene, themeId, config);
  const shown = overlaySurface(scene, themeId, config);
  if (!shown) return [];
  if (scene === 'driver-card' && config) {
    const isOwn = theme === 'zeb' || theme === 'ferro-signal';
    // Under these two themes styleOf ignores the chosen style, so the plain card can't appear.
    // Elsewhere it is offered beside the chosen one: `rake` gives `driver-card.rake` and
    // `driver-card`, while the plain card alone isn't listed twice.
    return isOwn || shown.id === scene ? [shown] : [shown, designSurface('driver-card')];
  }
  // With settings only the drawing on air is offered. An empty list from choicesOf also ends
  // there.
  const choices = config ? [] : choicesOf(scene, theme);
  return choices.length > 0 ? choices.map((id) => designSurface(id)) : [shown];
}

/** The drawing of a page overlay where the settings choose another than its first. */
export function pageSurfaceId(scene: string, themeId: string, config: Settings): SurfaceId | null {
  if (!config) return null;
  // The ticker has no style setting; its drawing follows from the theme, with the overlay's own
  // theme going first.
  if (scene === 'ticker') return themeOf(scene, themeId, config) === 'road' ? 'ticker.road' : null;
  if (scene === 'movers') return config.movers.style === 'classic' ? null : `movers.${config.movers.style}`;
  if (scene === 'position-chart') {
    const modes = {
      official: null,
      single: 'position-chart.live',
      compare: 'position-chart.compare',
    } as const;
    // The mode `single` is drawn as `live`, so the id can't be formed from the mode as it is for
    // `movers`.
    return modes[config.positionChart.mode];
  }
  if (scene === 'weather-banner')
    return config.weatherBanner.style === 'recap' ? 'weather-banner.recap' : null;
  return null;
}

export function sceneSurfaces(scene: string, themeId: string, config: Settings): DesignSurface[] {
  if (isSceneKey(scene)) return overlaySurfaceChoices(scene, themeId, config);
  // Page overlays offer all their drawings whatever the settings say; a key of neither kind gives
  // an empty list.
  return isPageKey(scene) ? surfacesOf(scene) : [];
}

export function activeSurface(scene: string, themeId: string, config: Settings): DesignSurface | null {
  if (isSceneKey(scene)) return overlaySurface(scene, themeId, config);
  const chosen = pageSurfaceId(scene, themeId, config);
  // With `movers` in the style `classic`, `chosen` is null and the first drawing of the table is
  // taken. The last step turns the undefined of an empty list into null.
  return (chosen && designSurface(chosen)) ?? sceneSurfaces(scene, themeId, config)[0] ?? null;
}

/** An overlay may have a theme of its own. */
function themeOf(scene: string, themeId: string, config: Settings): string {
  // `||` lets an empty entry fall back to the general theme, which `??` wouldn't. The alias is
  // resolved last, so it works for both sources: `f1-2026` ends up at the `openWheel` leaderboard.
  return resolveThemeAlias(config?.overlayThemes[scene] || themeId);
}

/** Null for the first drawing. */
function styleOf(scene: string, theme: string, config: Settings): string | null {
  const isZeb = theme === 'zeb';
  const isFerro = theme === 'ferro-signal';
  switch (scene) {
    case 'leaderboard':
      if (theme === 'supercars') return 'supercars';
      if (isPylonFamilyTheme(theme)) return 'pylon';
      if (theme === 'qor-open-wheel') return 'openWheel';
      if (theme === 'road') return config?.leaderboard.roadStyle === 'imsa' ? 'roadImsa' : 'road';
      return null;
    case 'telemetry':
      // Never null, because the table has no plain `telemetry`.
      return known(config?.telemetry.style, ['card', 'hud']) ?? 'sweep';
    case 'driver-card':
      if (isZeb) return 'zeb';
      return isFerro ? 'ferro' : known(config?.driverCard.style, ['road', 'pylon-plate', 'rake']);
    case 'status':
      if (isZeb) return 'zeb';
      return isFerro ? 'ferro' : null;
    case 'flag-banner':
    case 'fastest-lap':
    case 'penalty':
    case 'podium':
      return isFerro ? 'ferro' : null;
    case 'battle-card':
      return known(config?.battleCard.layout, ['sectors']);
    case 'grid': {
      const style = known(config?.grid.style, ['asphalt', 'featured', 'intro', 'lanes']);
      // Only two of the styles give way to `ferro`: `lanes` and `featured` keep their own drawing
      // under this theme, and so does the plain grid.
      return isFerro && (style === 'asphalt' || style === 'intro') ? 'ferro' : style;
    }
    case 'results':
      return known(config?.results.style, ['cards']);
    default:
      return null;
  }
}

function known(style: string | undefined, styles: readonly string[]): string | null {
  // A style that isn't listed becomes null and so leads to the first drawing, not to an id that
  // the table lacks.
  return style !== undefined && styles.includes(style) ? style : null;
}

function choicesOf(scene: string, theme: string): readonly SurfaceId[] {
  const grids = ['grid', 'grid.asphalt', 'grid.featured', 'grid.intro', 'grid.lanes'] as const;
  switch (scene) {
    case 'leaderboard':
      return theme === 'road' ? ['leaderboard.road', 'leaderboard.roadImsa'] : [];
    case 'telemetry':
      return ['telemetry.card', 'telemetry.hud', 'telemetry.sweep'];
    case 'driver-card':
      return theme === 'zeb' || theme === 'ferro-signal'
        ? []
        : ['driver-card', 'driver-card.road', 'driver-card.pylon-plate'];
    case 'battle-card':
      return ['battle-card', 'battle-card.sectors'];
    case 'grid':
      return theme === 'ferro-signal' ? [...grids, 'grid.ferro'] : grids;
    case 'results':
      return ['results', 'results.cards'];
    default:
      return [];
  }
}
