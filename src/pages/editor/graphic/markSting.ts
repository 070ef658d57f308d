import type { GraphicDoc } from '#common/document/format/document.ts';
import { patched } from '#common/lib/patched.ts';
import { canBeSting, stingTiming } from '../doc/stingTiming.ts';

/** The graphic as it is published: the show has to know which ones are stings. */
export function markSting(doc: GraphicDoc): GraphicDoc {
  const isSting = (doc.begunAs === 'sting' || doc.isSting === true) && canBeSting(doc);
  return patched(
    doc,
    isSting ? { isSting, stingMs: stingTiming(doc).coverEndMs } : { isSting: undefined, stingMs: undefined },
  );
}
