import { hotLapKeys } from '../columns/surfaces.ts';
import type { SessionKind } from '../enums.ts';
import { bool, decimal, int, list, oneOf, read, same, section, type ValueOf } from './section.ts';

const qualifying = section({
  /** "auto": qualifying sessions; "on": practice too. */
  mode: oneOf(['auto', 'on', 'off']),
  cards: int(5, 1, 5),
  onAirFirst: bool(true),
  hideOverlapping: bool(true),
  autoArm: bool(false),
  towerSectors: bool(true),
  resultHoldSec: decimal(6, 1, 15),
  picture: oneOf(['photo', 'car', 'none']),
  stats: list(oneOf(hotLapKeys), { by: same, max: 2, fallback: ['ir', 'best'] }),
  statusSizePct: int(100, 50, 150),
  cardsSizePct: int(100, 50, 150),
  statusHide: list(
    oneOf(['header', 'weather', 'clock', 'onTrack', 'hotLaps', 'progress', 'pole', 'camera', 'legend']),
    { by: same },
  ),
});
export type QualifyingSettings = ValueOf<typeof qualifying>;

/** Calls the hot laps of qualifying. */
export const showcaller = section({ enabled: bool(false), qualifying });
export type ShowcallerSettings = ValueOf<typeof showcaller>;

/** The settings in force under a theme: the signal look can't do without the show-caller. */
export function effectiveShowcaller(
  settings: ShowcallerSettings,
  themeId: string | null | undefined,
): ShowcallerSettings {
  return themeId === 'ferro-signal' && !settings.enabled ? { ...settings, enabled: true } : settings;
}

export function resolveQualifyingSettings(value: unknown): QualifyingSettings {
  return read(qualifying, value);
}

/** Whether the graphics of hot laps are shown in a session of this kind. */
export function isShowcallerActive(mode: QualifyingSettings['mode'], kind: SessionKind): boolean {
  return mode !== 'off' && (kind === 'qualifying' || (mode === 'on' && kind === 'practice'));
}

interface ArmSwitches {
  readonly features: Readonly<Record<string, boolean>>;
  readonly showcaller: Pick<ShowcallerSettings, 'enabled'>;
}

export function isQualifyingArmed({ features, showcaller }: ArmSwitches): boolean {
  return showcaller.enabled && features['hot-lap-cards'] === true;
}
