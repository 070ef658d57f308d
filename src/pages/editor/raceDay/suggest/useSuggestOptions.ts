/*
 * Collects what the suggestions need to know about the open graphic. A draft without a canvas
 * counts as 1920 by 1080, and any other size as social. It is a sting if begun as one or if its id
 * is among the scene's sting designs.
 */
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useGraphic } from '../../graphic/builder.ts';
import type { SuggestOptions } from './suggestQuickSettings.ts';

const broadcast = { w: 1920, h: 1080 };

export function useSuggestOptions(): SuggestOptions {
  const id = useGraphic((draft) => draft.id);
  const { w, h } = useGraphic((draft) => draft.canvas ?? broadcast);
  const isBegunAsSting = useGraphic(({ begunAs }) => begunAs === 'sting');
  const isUsedAsSting = useSceneValue(
    ({ stings }) => stings.designs?.some((design) => design.id === id) ?? false,
  );
  return {
    canvas: { w, h },
    social: w !== broadcast.w || h !== broadcast.h,
    sting: isBegunAsSting || isUsedAsSting,
  };
}
