import type { GraphicDoc } from '#common/document/format/document.ts';
import { patched } from '#common/lib/patched.ts';
import { canBeSting } from '../doc/stingTiming.ts';
import { begunAs } from '../state/begunAs.ts';
import { designs } from './designs.ts';

/**
 * The graphic as it is published: the show has to know which ones are stings. As what one was begun only the browser knows
 * in which that was; after that its published version tells.
 */
export function markSting(doc: GraphicDoc): GraphicDoc {
  const wasSting = designs.get().published.some(({ id, isSting }) => id === doc.id && isSting);
  const isSting = (begunAs(doc.id) === 'sting' || wasSting) && canBeSting(doc);
  return patched(doc, { isSting: isSting || undefined });
}
