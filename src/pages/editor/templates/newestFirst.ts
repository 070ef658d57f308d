import type { GraphicDoc } from '#common/document/format/document.ts';

/** What was changed last stands first; without a date last. */
export function newestFirst(docs: readonly GraphicDoc[]): readonly GraphicDoc[] {
  return docs.toSorted((a, b) => (b.updatedAt ?? '').localeCompare(a.updatedAt ?? ''));
}
