import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import { stingForMoment } from '#common/domain/stingChoice.ts';
import { designOfSting, FLAG_MOMENTS, isFlagMoment, type StingKind } from '#common/domain/stings.ts';
import type { StingOverlay } from './stingPlay.ts';

/** At which each of the two overlays plays. */
export const stingMoments: { readonly [O in StingOverlay]: readonly StingKind[] } = {
  stings: ['replay', 'live'],
  'flag-stings': Object.keys(FLAG_MOMENTS).filter(isFlagMoment),
};

/** The operator's designs that the overlay plays as stings, each once. */
export function designStings(config: SceneConfig, overlay: StingOverlay): DesignSting[] {
  const ids = new Set(stingMoments[overlay].map((moment) => designOfSting(stingForMoment(config, moment))));
  return (config.stings.designs ?? []).filter(({ id }) => ids.has(id));
}
