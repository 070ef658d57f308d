import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { loadFontFiles } from '../../../core/theme/loadFontFiles.ts';
import { elementKind, elementLoaders } from '../elements/registry.ts';
import { surroundings } from '../surroundings.ts';
import { docReads } from './docReads.ts';

type Load = () => Promise<unknown>;

/** Fonts by id, code by its loader. */
const fetched = new Set<string | Load>();

/**
 * The graphic once the code and the fonts of all its parts are here, so that they come in together and stay as they are;
 * until then the one before it, or nothing.
 */
export function useDrawableGraphic(def: GraphicDoc): GraphicDoc | null {
  const isReady = needsOf(def).every((need) => fetched.has(need));
  const [drawn, setDrawn] = useState(isReady ? def : null);
  if (isReady && drawn !== def) setDrawn(def);
  useEffect(() => {
    if (isReady) return;
    let isLeaving = false;
    void prepareDrawing(def).then(() => {
      if (!isLeaving) setDrawn(def);
    });
    return () => {
      isLeaving = true;
    };
  }, [def, isReady]);
  return isReady ? def : drawn;
}

/** Fetches the code and the fonts of all parts. */
export async function prepareDrawing(def: GraphicDoc): Promise<void> {
  await Promise.all(needsOf(def).map(fetchNeed));
}

const needsOf = oncePer((def: GraphicDoc): readonly (string | Load)[] => {
  const { types, fonts } = docReads(def);
  const elements = [...types].map((type) => elementLoaders[elementKind(type as ElementType)]);
  const around = surroundings.filter(({ isNeeded }) => isNeeded(def)).map(({ load }) => load);
  return [...new Set([...elements, ...around, ...fonts])].filter((need) => need !== undefined);
});

/** What can't be had is missing in the graphic, and asked for again when it is drawn. */
async function fetchNeed(need: string | Load): Promise<void> {
  if (fetched.has(need)) return;
  if (typeof need === 'string') await loadFontFiles(need);
  else await preparePage(need).catch(() => {});
  fetched.add(need);
}
