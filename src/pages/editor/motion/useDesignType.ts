import { type DesignType, findDesignType } from '../state/designTypes.ts';
import { place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';

/** As what the open graphic was begun; undefined when nobody has said. */
export function useDesignType(): DesignType | undefined {
  return useStore(place, (now) =>
    'editor' in now && now.editor.kind === 'graphic' ? findDesignType(now.editor.design) : undefined,
  );
}
