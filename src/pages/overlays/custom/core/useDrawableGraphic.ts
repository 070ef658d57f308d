import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { preparePage } from '../../../core/boot/lazyPage.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { elementKind, elementLoaders } from '../elements/registry.ts';
import { surroundings } from '../surroundings.ts';
import { docReads } from './docReads.ts';

type Load = () => Promise<unknown>;

/** Fonts by id, code by its loader. */
const fetched = new Set<string | Load>();

/** Better a graphic in the wrong font than none. */
const MOST_FONT_MS = 300;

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
    void Promise.all(needsOf(def).map(fetchNeed)).then(() => {
      if (!isLeaving) setDrawn(def);
    });
    return () => {
      isLeaving = true;
    };
  }, [def, isReady]);
  return isReady ? def : drawn;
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
  if (typeof need === 'string') await fetchFont(need);
  else await preparePage(need).catch(() => {});
  fetched.add(need);
}

/** Its files too: browsers ask for them only when a text stands there, in another font. */
async function fetchFont(id: string): Promise<void> {
  const files = loadFont(id).then(() =>
    Promise.all([400, 700].map((weight) => document.fonts.load(`${weight} 20px ${fontStack(id)}`))),
  );
  const enough = new Promise((resolve) => setTimeout(resolve, MOST_FONT_MS));
  await Promise.race([files, enough]).catch(() => {});
}
