import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useGraphic } from '../graphic/builder.ts';
import { designs } from '../graphic/designs.ts';
import { useStore } from '../state/store.ts';
import type { PublishState } from './saveStateView.ts';

/** Whether viewers have the open graphic as it is. */
export function usePublishState(): PublishState {
  const draft = useGraphic((doc) => doc);
  const published = useStore(designs, (all) => all.published.find(({ id }) => id === draft.id));
  return useMemo(() => {
    if (!published) return null;
    return published === draft || equal(undated(published), undated(draft)) ? 'live' : 'changed';
  }, [published, draft]);
}

/** Without the fields that each save changes. */
function undated({ updatedAt: _, createdAt: __, ...doc }: GraphicDoc) {
  return doc;
}
