import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { forEachElement } from '#common/document/format/forEachElement.ts';
import { preparePage } from '../../../core/boot/lazyPage.ts';
import { elementKind, elementLoaders } from '../elements/registry.ts';

type Load = () => Promise<unknown>;

const fetched = new Set<Load>();

/**
 * The graphic once the code of all its elements is here, so that they come in together; until then the one before it, or
 * nothing.
 */
export function useDrawableGraphic(def: GraphicDoc): GraphicDoc | null {
  const isReady = loadersOf(def).every((load) => fetched.has(load));
  const [drawn, setDrawn] = useState(isReady ? def : null);
  if (isReady && drawn !== def) setDrawn(def);
  useEffect(() => {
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

const known = new WeakMap<GraphicDoc['elements'], readonly Load[]>();

function loadersOf({ elements }: GraphicDoc): readonly Load[] {
  let loaders = known.get(elements);
  if (!loaders) {
    const all = new Set<Load | undefined>();
    forEachElement(elements, ({ type }) => all.add(elementLoaders[elementKind(type)]));
    loaders = [...all].filter((load) => load !== undefined);
    known.set(elements, loaders);
  }
  return loaders;
}
