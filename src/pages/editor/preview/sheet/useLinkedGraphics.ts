// Graphics of the operator's own that a look puts in the place of built-in overlays.
import { useEffect, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import type { CustomTheme } from '../../state/look.ts';
import { useStore } from '../../state/store.ts';

type LinkedGraphics = { readonly [K in OverlayKey]?: GraphicDoc };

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
  return useMemo(() => {
    const byId = new Map([...published, ...drafts].map((doc) => [doc.id, doc]));
    return Object.fromEntries(
      linked.flatMap(([key, id]) => {
        const doc = byId.get(id);
        return doc && doc.elements.length > 0 ? [[key, readable(doc)]] : [];
      }),
    );
  }, [linked, drafts, published]);
}

const readable = oncePer((doc: GraphicDoc) => migrateGraphicDoc(doc) as GraphicDoc);
