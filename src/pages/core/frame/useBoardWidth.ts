import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { widthRange } from '#common/domain/overlays/widthRange.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';

/** Px that the operator has given the overlay, as far as it can be drawn so; undefined where he left it as it is. */
export function useChosenWidth(key: OverlayKey): number | undefined {
  const chosen = useSceneValue(({ layout }) => layout[key]?.w);
  const range = widthRange(key);
  return chosen === undefined || !range ? undefined : clamp(chosen, range.min, range.max);
}

/** The same, or its usual width. Texts need it, too: they are fitted to the room that they have. */
export function useBoardWidth(key: OverlayKey): number {
  return useChosenWidth(key) ?? widthRange(key)?.usual ?? 0;
}
