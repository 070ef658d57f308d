// Templates that are the design of a built-in overlay in one theme.
import { fitElementBounds } from '../document/fitElementBounds.ts';
import type { GraphicDesign } from '../document/format/document.ts';
import type { OverlayKey } from '../domain/overlays/registry.ts';
import type { ThemeId } from '../domain/themes/registry.ts';

/** The six graphics that each league's look has. */
const leagueLook = (name: string) => ({
  leaderboard: `${name}Leaderboard`,
  'driver-card': `${name}LowerThird`,
  status: `${name}StatusStrip`,
  'flag-banner': `${name}FlagBanner`,
  battle: `${name}Battle`,
  'corner-bug': `${name}CornerBug`,
});

/** By theme and overlay the template's id. */
export const themeSceneTemplates: Readonly<
  Partial<Record<ThemeId, Readonly<Partial<Record<OverlayKey, string>>>>>
> = {
  qor: { ...leagueLook('qor'), telemetry: 'qorTelemetry', radio: 'qorRadio' },
  tamsar: {
    ...leagueLook('tamsar'),
    'caution-counter': 'tamsarCautionCounter',
    'race-recap': 'tamsarRaceRecap',
    results: 'tamsarResults',
    'fastest-sector': 'tamsarFastestSector',
  },
  plov: leagueLook('plov'),
  'rastil-dirt': leagueLook('rastil'),
  drovan: leagueLook('drovan'),
  'qor-broadcast-v2': {
    leaderboard: 'qorV2Leaderboard',
    'horizontal-leaderboard': 'qorV2HorizontalLeaderboard',
    relative: 'qorV2Relative',
    'fastest-lap': 'qorV2FastestLap',
    'fastest-sector': 'qorV2FastestSector',
    'pit-popup': 'qorV2PitPopup',
    penalty: 'qorV2PenaltyCard',
    'replay-badge': 'qorV2ReplayBadge',
    'series-logo': 'qorV2SeriesLogo',
    'car-render': 'qorV2CarRender',
    'sector-info': 'qorV2SectorInfo',
    'green-light': 'qorV2GreenLight',
    'caution-counter': 'qorV2CautionCounter',
    'battle-card': 'qorV2BattleCard',
    grid: 'qorV2Grid',
    podium: 'qorV2Podium',
    results: 'qorV2Results',
    telemetry: 'qorV2TelemetryHud',
    'race-recap': 'qorV2RaceRecap',
    'laps-led': 'qorV2LapsLed',
  },
};

/** By template the overlay whose design it is. */
export const templateOverlayAliases: ReadonlyMap<string, string> = new Map(
  Object.values(themeSceneTemplates).flatMap((templates) =>
    Object.entries(templates).map(([overlayKey, templateId]) => [templateId, overlayKey] as const),
  ),
);

/** A graphic made from such a template gets the size of the overlay; all others stay as they are. */
export function fitTemplateToOverlay<Doc extends GraphicDesign>(templateId: string, doc: Doc): Doc {
  const overlayKey = templateOverlayAliases.get(templateId);
  return overlayKey ? fitElementBounds(doc, overlayKey) : doc;
}
