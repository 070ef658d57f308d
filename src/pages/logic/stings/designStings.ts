import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import { stingForMoment } from '#common/domain/stingChoice.ts';
import { designOfSting, FLAG_MOMENTS, type FlagMoment } from '#common/domain/stings.ts';

const moments = {
  stings: ['replay', 'live'],
  'flag-stings': Object.keys(FLAG_MOMENTS) as FlagMoment[],
} as const;

/** The operator's designs that the overlay plays as stings, each once. */
export function designStings(config: SceneConfig, overlayKey: keyof typeof moments): DesignSting[] {
  const ids = new Set(moments[overlayKey].map((moment) => designOfSting(stingForMoment(config, moment))));
  return (config.stings.designs ?? []).filter(({ id }) => ids.has(id));
}
