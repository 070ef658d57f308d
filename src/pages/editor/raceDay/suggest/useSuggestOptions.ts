import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { designTypeAt } from '../../state/begunAs.ts';
import { place } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';
import type { SuggestOptions } from './suggestQuickSettings.ts';

const broadcast = { w: 1920, h: 1080 };

export function useSuggestOptions(): SuggestOptions {
  const id = useGraphic((draft) => draft.id);
  const { w, h } = useGraphic((draft) => draft.canvas ?? broadcast);
  const isBegunAsSting = useStore(place, (now) => designTypeAt(now)?.id === 'sting');
  const isUsedAsSting = useSceneValue(
    ({ stings }) => stings.designs?.some((design) => design.id === id) ?? false,
  );
  return {
    canvas: { w, h },
    social: w !== broadcast.w || h !== broadcast.h,
    sting: isBegunAsSting || isUsedAsSting,
  };
}
