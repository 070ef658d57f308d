import type { SessionKind } from '../enums.ts';
import type { QualifyingSettings, ShowcallerSettings } from './showcaller.ts';

/** The settings in force under a theme: the signal look can't do without the show-caller. */
export function effectiveShowcaller(
  settings: ShowcallerSettings,
  themeId: string | null | undefined,
): ShowcallerSettings {
  return themeId === 'ferro-signal' && !settings.enabled ? { ...settings, enabled: true } : settings;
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
