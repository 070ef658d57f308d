import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { preparePage } from '../../../core/boot/lazyPage.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { elementKind, elementLoaders } from '../elements/registry.ts';
import { surroundings } from '../surroundings.ts';
import { docReads } from './docReads.ts';

type Load = () => Promise<unknown>;

const fetched = new Set<Load>();

/**
 * The graphic once the code of all its parts is here, so that they come in together; until then the one before it, or
 * nothing.
 */
export function useDrawableGraphic(def: GraphicDoc): GraphicDoc | null {
  const isReady = loadersOf(def).every((load) => fetched.has(load));
  const [drawn, setDrawn] = useState(isReady ? def : null);
  if (isReady && drawn !== def) setDrawn(def);
  useEffect(() => {
    for (const font of docReads(def).fonts) void loadFont(font);
    if (isReady) return;
    let isLeaving = false;
    void fetchCode(def).then(() => {
      if (!isLeaving) setDrawn(def);
    });
    return () => {
      isLeaving = true;
    };
  }, [def, isReady]);
  return isReady ? def : drawn;
}

/** What can't be had is missing in the graphic, and asked for again when it is drawn. */
async function fetchCode(def: GraphicDoc): Promise<void> {
  await Promise.all(
    loadersOf(def).map(async (load) => {
      await preparePage(load).catch(() => {});
      fetched.add(load);
    }),
  );
}

const loadersOf = oncePer((def: GraphicDoc): readonly Load[] => {
  const elements = [...docReads(def).types].map((type) => elementLoaders[elementKind(type as ElementType)]);
  const around = surroundings.filter(({ isNeeded }) => isNeeded(def)).map(({ load }) => load);
  return [...new Set<Load | undefined>([...elements, ...around])].filter((load) => load !== undefined);
});
