// Graphics of the operator's own that a look puts in the place of built-in overlays.
import equal from 'fast-deep-equal';
import { useEffect, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { fetchGraphicDoc } from '../../../overlays/custom/fetchGraphicDoc.ts';
import { serverReachable } from '../../api/studioAccess.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import type { CustomTheme } from '../../state/look.ts';
import { createStore, type Store, useStore } from '../../state/store.ts';

type LinkedGraphics = { readonly [K in OverlayKey]?: GraphicDoc };

/** Graphics that came in a pack with their look: the operator's own lists don't have them. */
const delivered: Store<ReadonlyMap<string, GraphicDoc>> = createStore<ReadonlyMap<string, GraphicDoc>>(
  new Map(),
);
const asked = new Set<string>();

async function fetchDelivered(id: string): Promise<void> {
  if (asked.has(id)) return;
  asked.add(id);
  const answer = await fetchGraphicDoc(id, false);
  asked.delete(id);
  const known = delivered.get();
  // Its pack may have been removed.
  if (answer.kind === 'missing' && known.has(id))
    delivered.set(new Map([...known].filter(([other]) => other !== id)));
  if (answer.kind === 'found' && !equal(answer.def, known.get(id)))
    delivered.set(new Map([...known, [id, answer.def as unknown as GraphicDoc]]));
}

/** As they are edited: the draft counts, not what is on air. Overlays whose graphic is gone stay as the theme has them. */
export function useLinkedGraphics({ sceneOverrides = {}, pageOverrides }: CustomTheme): LinkedGraphics {
  const linked = useMemo(
    () => Object.entries(sceneAndPageOverrides({ sceneOverrides, pageOverrides })).filter(([, id]) => id),
    [sceneOverrides, pageOverrides],
  );
  const isNeeded = linked.length > 0;
  useEffect(() => {
    if (isNeeded && !designs.get().ready) void reloadDesigns();
  }, [isNeeded]);
  const drafts = useStore(designs, (all) => all.drafts);
  const published = useStore(designs, (all) => all.published);
  const isReady = useStore(designs, ({ ready }) => ready);
  const own = useMemo(
    () => new Map([...published, ...drafts].map((doc) => [doc.id, doc])),
    [published, drafts],
  );
  const others = isReady ? linked.flatMap(([, id]) => (own.has(id) ? [] : [id])).join('\n') : '';
  const isReachable = useStore(serverReachable, (now) => now);
  // A pack that is brought in again may have newer ones: the lists are read anew then.
  useEffect(() => {
    if (isReachable) for (const id of others.split('\n').filter(Boolean)) void fetchDelivered(id);
  }, [others, published, isReachable]);
  const brought = useStore(delivered, (now) => now);
  return useMemo(() => {
    const byId = new Map([...brought, ...own]);
    return Object.fromEntries(
      linked.flatMap(([key, id]) => {
        const doc = byId.get(id);
        return doc && doc.elements.length > 0 ? [[key, readable(doc)]] : [];
      }),
    );
  }, [linked, own, brought]);
}

const readable = oncePer((doc: GraphicDoc) => migrateGraphicDoc(doc) as GraphicDoc);
