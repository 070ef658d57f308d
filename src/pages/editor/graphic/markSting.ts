import type { GraphicDoc } from '#common/document/format/document.ts';
import { patched } from '#common/lib/patched.ts';
import { canBeSting, stingTiming } from '../doc/stingTiming.ts';
import { designs, graphicsOnAir } from './designs.ts';

/**
 * The graphic as it is published: the show has to know which ones are stings. Of older ones only the published version may
 * tell, when they were begun in another browser.
 */
export function markSting(doc: GraphicDoc): GraphicDoc {
  const wasSting = [doc, ...graphicsOnAir(designs.get())].some(({ id, isSting }) => id === doc.id && isSting);
  const isSting = (doc.begunAs === 'sting' || wasSting) && canBeSting(doc);
  return patched(
    doc,
    isSting ? { isSting, stingMs: stingTiming(doc).coverEndMs } : { isSting: undefined, stingMs: undefined },
  );
}
