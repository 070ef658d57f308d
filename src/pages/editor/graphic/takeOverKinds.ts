// As what graphics were begun once stood in the browser only. What this one still knows goes into them.
import { type GraphicDoc, type GraphicKind, graphicKinds } from '#common/document/format/document.ts';
import { readStorage } from '../../core/storage/readStorage.ts';

const KEY = 'qor.editors.begunAs';

/**
 * Hands over each of the drafts that lacks its kind, the one that was saved last at the end. `save` answers whether the graphic
 * has it now: what can't be saved is known again the next time.
 */
export async function takeOverKinds(
  drafts: readonly GraphicDoc[],
  save: (id: string, begunAs: GraphicKind) => Promise<boolean>,
): Promise<void> {
  const known = readStorage(KEY);
  if (known === null) return;
  // Nobody else begins with it meanwhile.
  localStorage.removeItem(KEY);
  const kinds = new Map(pairsIn(known));
  const left: [string, GraphicKind][] = [];
  for (const { id, begunAs } of drafts.toSorted(byTime)) {
    const kind = graphicKinds.find((one) => one === kinds.get(id));
    if (kind && !begunAs && !(await save(id, kind))) left.push([id, kind]);
  }
  if (left.length > 0) localStorage.setItem(KEY, JSON.stringify(left));
}

const byTime = (a: GraphicDoc, b: GraphicDoc) => (a.updatedAt ?? '').localeCompare(b.updatedAt ?? '');

function pairsIn(stored: string): [unknown, unknown][] {
  try {
    const pairs: unknown = JSON.parse(stored);
    return Array.isArray(pairs) ? (pairs.filter(Array.isArray) as [unknown, unknown][]) : [];
  } catch {
    return [];
  }
}
