import { designTypeAt } from '../state/begunAs.ts';
import type { DesignType } from '../state/designTypes.ts';
import { place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';

/** As what the open graphic was begun; undefined when nobody has said. */
export function useDesignType(): DesignType | undefined {
  return useStore(place, designTypeAt);
}
