// As what graphics were begun once stood in the browser only. What this one still knows goes into them.
import { type GraphicDoc, graphicKinds } from '#common/document/format/document.ts';
import { readStorage } from '../../core/storage/readStorage.ts';

const KEY = 'qor.editors.begunAs';

/** The graphics that lack it, with it, the oldest first. Asked again it knows nothing more. */
export function takeOverKinds(drafts: readonly GraphicDoc[]): readonly GraphicDoc[] {
  const known = readStorage(KEY);
  if (known === null) return [];
  localStorage.removeItem(KEY);
  const kinds = new Map(pairsIn(known));
  return drafts
    .flatMap((doc) => {
      const begunAs = graphicKinds.find((kind) => kind === kinds.get(doc.id));
      return begunAs && !doc.begunAs ? [{ ...doc, begunAs }] : [];
    })
    .sort((a, b) => (a.updatedAt ?? '').localeCompare(b.updatedAt ?? ''));
}

function pairsIn(stored: string): [unknown, unknown][] {
  try {
    const pairs: unknown = JSON.parse(stored);
    return Array.isArray(pairs) ? (pairs.filter(Array.isArray) as [unknown, unknown][]) : [];
  } catch {
    return [];
  }
}
