import type { NameFormat } from './scalars.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';

type Config<K extends keyof SceneConfig> = Pick<SceneConfig, K>;

/** Whether the overlay, or the custom graphic "custom:<id>", is switched on. */
export function isOverlayOn({ features }: Config<'features'>, key: string): boolean {
  return features[key] === true;
}

/** The card of race information stands in the picture, or comes up as soon as it can. */
export function isRaceInfoUp(config: Config<'features' | 'raceInfo'>): boolean {
  return config.raceInfo.active && isOverlayOn(config, 'race-info');
}

/** Whether it is called up: race information stays switched on between two of its cards. */
export function isCalledUp(config: Config<'features' | 'raceInfo'>, key: string): boolean {
  return key === 'race-info' ? isRaceInfoUp(config) : isOverlayOn(config, key);
}

export function isAnyOverlayOn({ features }: Config<'features'>): boolean {
  return Object.values(features).includes(true);
}

/** Whether a settings family also governs the published designs that stand in for its overlays. */
export function studioApplyOn({ studioApply }: Config<'studioApply'>, family: string): boolean {
  return studioApply[family] === true;
}

export function overlayNameFormat(
  config: Config<'overlayNameFormats' | 'nameFormat'>,
  key: string,
): NameFormat {
  return config.overlayNameFormats[key] ?? config.nameFormat;
}

export function gapDecimals({ gapIntervalDecimals }: Config<'gapIntervalDecimals'>): number {
  return gapIntervalDecimals;
}

export function lapTimeDecimals({ overlayTimeDecimals }: Config<'overlayTimeDecimals'>): number {
  return overlayTimeDecimals;
}

export function towToDnfSeconds({ towToDnfSec }: Config<'towToDnfSec'>): number {
  return towToDnfSec;
}

/** What the side effects of a switch depend on. */
export interface FeatureMoment {
  /** The session's key while its race hasn't started, else null. */
  readonly preRaceSession: string | null;
  /** The grid is known and a car of its source is shown. */
  readonly gridReady: boolean;
}

/** The sections that change with overlays switched on or off; part of the same patch as `features`. */
export function featureSideEffects(
  config: Config<'grid' | 'raceInfo'>,
  changed: Readonly<Record<string, boolean>>,
  moment: FeatureMoment,
): ScenePatch {
  const infoOn = changed['race-info'];
  const gridOn = changed.grid;
  return {
    ...(infoOn !== undefined &&
      raceInfoChange(config.raceInfo.active, infoOn ? moment.preRaceSession : null)),
    ...(gridOn !== undefined && { grid: { active: gridOn && moment.gridReady } }),
    // A second switch of older settings.
    ...(changed.sponsors && { sponsors: { enabled: true } }),
  };
}

/** Before the race the card starts at once, and its automatic start is used up; any other switch ends it. */
function raceInfoChange(active: boolean, preRaceSession: string | null): ScenePatch {
  if (preRaceSession !== null) return { raceInfo: { active: true, autoFiredFor: preRaceSession } };
  return active ? { raceInfo: { active: false } } : {};
}
