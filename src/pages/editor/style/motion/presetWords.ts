import type { MotionPresetId } from '#common/document/format/motion.ts';
import type { Translate } from '#common/lib/translateType.ts';
import './motionTexts.ts';

/** How a ready-made motion is called, and what it is good for. */
export function presetWords(
  id: MotionPresetId,
  t: Translate,
): { readonly name: string; readonly hint: string } {
  return {
    name: t(`control.builder.motion.preset.${id}`),
    hint: t(`control.builder.motion.preset.${id}.hint`),
  };
}
