// The settings that the studio's shows are made with, and how they get on air.
import equal from 'fast-deep-equal';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { SceneSetters } from '../../../core/scene/sceneSetters.ts';
import { isStudioLook, studioTheme } from '../recommendedLook.ts';

export interface FuelWarnings {
  readonly warn: number;
  readonly critical: number;
}

export const recommended = {
  fuel: { warn: 20, critical: 8 },
  flagHoldSec: 8,
  panes: { top: 8, page: 10 },
  tower: { scale: 1 },
  /**
   * The tower reaches the foot of the picture, and has cards of its own below it: these must be no wider. What stands at
   * the foot moves beside it, as wide as the tower is with few rows and with the arrow of the followed car; the driver
   * card then reaches the place of the pit stops, which stand above it.
   */
  foot: {
    'driver-card': { x: 440, y: 0, scale: 1 },
    'laps-led': { x: 440, y: 0, scale: 1 },
    'stayed-out': { x: 440, y: 0, scale: 1 },
    'pit-popup': { x: 0, y: -168, scale: 1 },
  },
} as const satisfies Record<string, unknown> & { tower: LayoutBox; foot: Record<string, LayoutBox> };

const footBoxes = Object.entries(recommended.foot);
/** Beside a narrower tower: shows that were set up earlier still have it. */
const FORMER_FOOT_X = 384;

/** What the settings of the show take: the critical warning comes last. */
export function fuelWarnings({ warn, critical }: FuelWarnings): FuelWarnings {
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
    towerSize: !stands(layout.leaderboard, recommended.tower),
    towerRows: pylon.panes.top !== panes.top || pylon.panes.page !== panes.page || !leaderboard.cycleBottom,
    driverBar:
      footBoxes.some(([key, wanted]) => !stands(layout[key], wanted)) ||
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
  if (changes.towerRows && !leaderboard.cycleBottom) {
    setters.setLeaderboard({
      cycleBottom: true,
      top3PerClass: false,
      focusedClassOnly: false,
      classOnly: null,
    });
  }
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
  if (changes.towerSize) setters.setLayoutBox('leaderboard', placed(layout.leaderboard, recommended.tower));
  if (changes.driverBar) {
    for (const [key, wanted] of footBoxes) {
      if (!stands(layout[key], wanted)) setters.setLayoutBox(key, placed(layout[key], wanted));
    }
  }
  if (changes.fuelPct) {
    const { warn, critical } = fuelWarnings(fuel);
    setters.setStrategy({ fuel: { ...strategy.fuel, warnPct: warn, criticalPct: critical } });
  }
}

/** For a look that has other places: what still stands as recommended here goes back to its own. */
export function leaveFoot(
  layout: SceneConfig['layout'],
  { setLayoutBox }: Pick<SceneSetters, 'setLayoutBox'>,
) {
  for (const [key, wanted] of footBoxes) {
    const former = wanted.x === 0 ? wanted : { ...wanted, x: FORMER_FOOT_X };
    if (stands(layout[key], wanted) || stands(layout[key], former))
      setLayoutBox(key, placed(layout[key], { x: 0, y: 0, scale: 1 }));
  }
}

/** What else the operator has set about it stays. */
function placed(box: LayoutBox = {}, wanted: LayoutBox): LayoutBox {
  const { scaleX, scaleY, ax, ay, ...others } = box;
  const { scale = 1 } = wanted;
  return {
    ...others,
    ...wanted,
    // The size of one axis alone wins over the size of both.
    ...(scaleX !== undefined && { scaleX: scale }),
    ...(scaleY !== undefined && { scaleY: scale }),
    // So does a place on the stage over one beside the usual place.
    ...(wanted.x === undefined && { ...(ax !== undefined && { ax }), ...(ay !== undefined && { ay }) }),
  };
}

function stands(box: LayoutBox = {}, wanted: LayoutBox): boolean {
  const whole = { x: 0, y: 0, scale: 1 };
  return equal({ ...whole, ...box }, { ...whole, ...placed(box, wanted) });
}
