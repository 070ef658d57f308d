// The settings that the studio's shows are made with, and how they get on air.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import {
  placedAt,
  standsAt,
  studioPlaces,
  studioTheme,
  studioTower,
} from '#common/domain/scene/studioPlaces.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { SceneSetters } from '../../../core/scene/sceneSetters.ts';
import { isStudioLook } from '../recommendedLook.ts';

export interface FuelWarnings {
  readonly warn: number;
  readonly critical: number;
}

/**
 * Only flagHoldSec and panes are read by the functions below. The fuel percentages reach them as
 * an argument, so a caller may pass others than these.
 */
export const recommended = {
  fuel: { warn: 20, critical: 8 },
  flagHoldSec: 8,
  panes: { top: 8, page: 10 },
} as const;

/**
 * Pairs of a layout key and the box wanted for it. The check and the writing share this one list,
 * so a box that counts as a difference is also one that gets moved.
 */
const footBoxes = Object.entries(studioPlaces);

/** What the settings of the show take: the critical warning comes last. */
export function fuelWarnings({ warn, critical }: FuelWarnings): FuelWarnings {
  // The critical value is held under the warning after that has been rounded and clamped itself,
  // so the two can't cross: 20 and 8 stay as they are, while 5 and 8 become 5 and 5. A warning of
  // 0 becomes 1, which leaves 1 for both.
  const last = clamp(Math.round(warn), 1, 90);
  return { warn: last, critical: clamp(Math.round(critical), 1, last) };
}

export interface StudioSettings {
  readonly theme: Pick<ThemeState, 'themeId' | 'customThemeId'>;
  readonly config: Pick<SceneConfig, 'ovalPylon' | 'strategy' | 'layout' | 'leaderboard' | 'overlayThemes'>;
}

/** In the order in which they are shown; true: it isn't so yet. */
export function recommendedSettings({ theme, config }: StudioSettings, fuel: FuelWarnings) {
  const { ovalPylon: pylon, strategy, layout, leaderboard, overlayThemes } = config;
  const { warn, critical } = fuelWarnings(fuel);
  const { panes } = recommended;
  // An empty value means that the tower has no theme of its own, which is no difference. Having
  // studioTheme set explicitly is none either.
  const ownTheme = overlayThemes.leaderboard;
  return {
    theme: !isStudioLook(theme),
    towerTheme: Boolean(ownTheme) && ownTheme !== studioTheme,
    fuelBar: !pylon.fuelBar.enabled || pylon.fuelBar.mode !== 'pinned',
    fuelRow: pylon.rowDataMode !== 'fuel',
    fuelPct: strategy.fuel.warnPct !== warn || strategy.fuel.criticalPct !== critical,
    // The line below it tells the lap as well.
    progressBar: !pylon.progressBar.enabled || pylon.progressBar.showLabel,
    lapped: pylon.lappedFormat !== 'laps',
    flagHold: pylon.flagHoldSec !== recommended.flagHoldSec,
    towerSize: !standsAt(layout.leaderboard, studioTower),
    towerRows: pylon.panes.top !== panes.top || pylon.panes.page !== panes.page || !leaderboard.cycleBottom,
    driverBar:
      footBoxes.some(([key, wanted]) => !standsAt(layout[key], wanted)) ||
      pylon.dock.telemetryLayout !== 'tall',
  };
}

interface Writers {
  readonly setters: Pick<
    SceneSetters,
    'setOverlayTheme' | 'setLeaderboard' | 'setOvalPylon' | 'setLayoutBox' | 'setStrategy'
  >;
  readonly setThemeId: (id: string) => void;
}

/** Writes what differs, and nothing else. */
export function applyRecommended(now: StudioSettings, fuel: FuelWarnings, { setters, setThemeId }: Writers) {
  const changes = recommendedSettings(now, fuel);
  const { layout, leaderboard, strategy } = now.config;
  if (changes.theme) setThemeId(studioTheme);
  // Without a look of its own the tower follows the broadcast's.
  if (changes.towerTheme) setters.setOverlayTheme('leaderboard', null);
  // towerRows is also true when just the pane sizes differ. The class filters are therefore reset
  // only if cycleBottom is off; otherwise they stay as the operator set them.
  if (changes.towerRows && !leaderboard.cycleBottom) {
    setters.setLeaderboard({
      cycleBottom: true,
      top3PerClass: false,
      focusedClassOnly: false,
      classOnly: null,
    });
  }
  // Spreading false adds no key, so the patch holds just the parts that differ.
  const pylon = {
    ...(changes.fuelBar && { fuelBar: { enabled: true, mode: 'pinned' as const } }),
    ...(changes.fuelRow && { rowDataMode: 'fuel' as const }),
    ...(changes.progressBar && { progressBar: { enabled: true, showLabel: false } }),
    ...(changes.lapped && { lappedFormat: 'laps' as const }),
    ...(changes.flagHold && { flagHoldSec: recommended.flagHoldSec }),
    ...(changes.towerRows && { panes: recommended.panes }),
    ...(changes.driverBar && { dock: { telemetryLayout: 'tall' as const } }),
  };
  if (Object.keys(pylon).length > 0) setters.setOvalPylon(pylon);
  if (changes.towerSize) setters.setLayoutBox('leaderboard', placedAt(layout.leaderboard, studioTower));
  if (changes.driverBar) {
    // driverBar can be true because of the dock or a single box, so each box is compared again
    // before it is written.
    for (const [key, wanted] of footBoxes) {
      if (!standsAt(layout[key], wanted)) setters.setLayoutBox(key, placedAt(layout[key], wanted));
    }
  }
  if (changes.fuelPct) {
    // The same clamped numbers that the comparison used. Writing the raw 5 and 8 would leave a
    // stored 8 against a wanted 5, and the setting would never count as done.
    const { warn, critical } = fuelWarnings(fuel);
    setters.setStrategy({ fuel: { ...strategy.fuel, warnPct: warn, criticalPct: critical } });
  }
}
