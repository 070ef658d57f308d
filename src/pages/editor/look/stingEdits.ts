// Which sting plays at which moment, as a change of the settings of the show.
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import {
  designStingId,
  isFlagMoment,
  presetOfSting,
  type StingId,
  type StingKind,
} from '#common/domain/stings.ts';

/** "builtin:…" gives the moment its band back. */
export function chooseSting(moment: StingKind, id: StingId): ScenePatch {
  const isBand = id.startsWith('builtin:');
  if (isFlagMoment(moment)) return { flagStings: { moments: { [moment]: { style: isBand ? 'band' : id } } } };
  const choice = isBand ? null : (presetOfSting(id) ?? id);
  return { stings: moment === 'replay' ? { replayTakeover: choice } : { liveTakeover: choice } };
}

/** A graphic of the operator's own, with its times as they are now. */
export function chooseDesign({ stings }: SceneConfig, moment: StingKind, design: DesignSting): ScenePatch {
  const chosen = chooseSting(moment, designStingId(design.id));
  return { ...chosen, stings: { ...chosen.stings, designs: withDesign(stings.designs, design) } };
}

export function withDesign(
  designs: readonly DesignSting[] = [],
  design: DesignSting,
): readonly DesignSting[] {
  const isKnown = designs.some(({ id }) => id === design.id);
  return isKnown ? designs.map((one) => (one.id === design.id ? design : one)) : [...designs, design];
}
