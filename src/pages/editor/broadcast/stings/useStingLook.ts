import { useEffect, useMemo } from 'react';
import { isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { getSceneStore, type SceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { canBeSting, coversPicture } from '../../doc/stingTiming.ts';
import { designs, graphicsOnAir, reloadDesigns } from '../../graphic/designs.ts';
import { useLookEditor } from '../../look/lookEditor.ts';
import { createStagedScene, stagePatch } from '../../look/staged.ts';
import { useStore } from '../../state/store.ts';
import type { CoversPicture } from './momentTiming.ts';

/** The settings as they go on air with the look. What is only tried out shows on the page, not in the panel beside it. */
export function useStagedStings(): SceneStore {
  const editor = useLookEditor();
  return useMemo(() => {
    const settled = {
      get: () => ({ ...editor.get(), tried: null }),
      subscribe: editor.subscribe,
      stage: editor.stage,
    };
    return createStagedScene(settled, 'sting', getSceneStore());
  }, [editor]);
}

/** Shows a change on the page without making it; null ends that. */
export function useTryStings(): (patch: ScenePatch | null) => void {
  const editor = useLookEditor();
  return (patch) =>
    editor.tryOut(
      patch &&
        ((draft) => ({ ...draft, staged: stagePatch(getSceneStore().read(), draft.staged, 'sting', patch) })),
    );
}

const readable = oncePer((doc: GraphicDoc) => migrateGraphicDoc(doc) as GraphicDoc);

export interface StingDesigns {
  readonly ready: boolean;
  /** Those that cover the picture, and those that are in use. Only what is published can play. */
  readonly docs: readonly GraphicDoc[];
  readonly covers: CoversPicture;
}

export function useStingDesigns(): StingDesigns {
  const ready = useStore(designs, (all) => all.ready);
  const published = useStore(designs, graphicsOnAir);
  const used = useSceneValue(idsInUse);
  useEffect(() => {
    if (!designs.get().ready) void reloadDesigns();
  }, []);
  return useMemo(() => {
    const docs = published
      .map((doc) => readable(doc))
      .filter((doc) => canBeSting(doc) || (used.split('\n').includes(doc.id) && isDefaultCanvas(doc)))
      .sort((a, b) => a.name.localeCompare(b.name));
    const covers: CoversPicture = (id) => {
      const doc = docs.find((one) => one.id === id);
      return !doc || coversPicture(doc);
    };
    return { ready, docs, covers };
  }, [ready, published, used]);
}

function idsInUse({ stings }: SceneConfig): string {
  return (stings.designs ?? []).map(({ id }) => id).join('\n');
}
