import type { GraphicDoc } from '#common/document/format/document.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { oncePer } from '#common/lib/oncePer.ts';

/** What a graphic asks for, wherever in it that stands. */
export interface DocReads {
  /** Bound values: "session.flag". */
  readonly fields: ReadonlySet<string>;
  /** Of elements, selectors, lists. */
  readonly types: ReadonlySet<string>;
  readonly fonts: ReadonlySet<string>;
}

const MAX_DEPTH = 64;

export const docReads = oncePer(({ elements, triggers }: GraphicDoc): DocReads => {
  const reads = { fields: new Set<string>(), types: new Set<string>(), fonts: new Set<string>() };
  collect([elements, triggers], reads, 0);
  return reads;
});

function collect(value: unknown, reads: { [K in keyof DocReads]: Set<string> }, depth: number): void {
  if (depth > MAX_DEPTH) return;
  if (Array.isArray(value)) {
    for (const item of value) collect(item, reads, depth + 1);
    return;
  }
  if (!isRecord(value)) return;
  const { scope, field, type, fontId } = value;
  if (typeof scope === 'string' && typeof field === 'string') reads.fields.add(`${scope}.${field}`);
  if (typeof type === 'string') reads.types.add(type);
  if (typeof fontId === 'string' && fontId) reads.fonts.add(fontId);
  for (const member of Object.values(value)) collect(member, reads, depth + 1);
}
