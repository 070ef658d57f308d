// As what graphics were begun once stood in the browser only. What this one still knows goes into them.
import { type GraphicDoc, type GraphicKind, graphicKinds } from '#common/document/format/document.ts';
import { readStorage } from '../../core/storage/readStorage.ts';

const KEY = 'qor.editors.begunAs';

let isBusy = false;

/**
 * Hands over each of the drafts that lacks its kind, the one that was saved last at the end. `save` answers whether the graphic
 * has it now. The browser forgets them only when all are saved: whatever ends this early, the next time goes on with the rest.
 */
export async function takeOverKinds(
  drafts: readonly GraphicDoc[],
  save: (id: string, begunAs: GraphicKind) => Promise<boolean>,
): Promise<void> {
  const known = isBusy ? null : readStorage(KEY);
  if (known === null) return;
  isBusy = true;
  const kinds = new Map(pairsIn(known));
  let isDone = true;
  for (const { id, begunAs } of drafts.toSorted(byTime)) {
    const kind = graphicKinds.find((one) => one === kinds.get(id));
    if (kind && !begunAs && !(await save(id, kind))) isDone = false;
  }
  if (isDone) localStorage.removeItem(KEY);
  isBusy = false;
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
