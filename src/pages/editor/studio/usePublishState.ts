/*
 * Compares the open draft with the version on air and gives null while there is none, 'live' when
 * they match and 'changed' otherwise.
 */
import { useMemo } from 'react';
import { useGraphic } from '../graphic/builder.ts';
import { designs, versionOnAir } from '../graphic/designs.ts';
import { isSameOnAir } from '../graphic/isSameDesign.ts';
import { useStore } from '../state/store.ts';
import type { PublishState } from './saveStateView.ts';

/** Whether viewers have the open graphic as it is. */
export function usePublishState(): PublishState {
  const draft = useGraphic((doc) => doc);
  const published = useStore(designs, versionOnAir(draft.id));
  return useMemo(() => {
    if (!published) return null;
    // The same object needs no comparison, so identity is asked first.
    return published === draft || isSameOnAir(published, draft) ? 'live' : 'changed';
  }, [published, draft]);
}
