/*
 * Walks through a graphic or a single element and gathers the bound fields, type names and font
 * ids found at any level down to a fixed depth. The walk knows nothing of the format: it goes by
 * the member names alone.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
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

/**
 * What lies deeper is left out without an error. The outermost value is level 0, so in docReads an
 * element stands at level 2.
 */
const MAX_DEPTH = 64;

export const docReads = oncePer(({ elements, triggers }: GraphicDoc) => readsOf([elements, triggers]));

/** The same of a single element, with all that is in it. */
export const elementReads = oncePer((el: GraphicElement) => readsOf(el));

function readsOf(part: unknown): DocReads {
  const reads = { fields: new Set<string>(), types: new Set<string>(), fonts: new Set<string>() };
  collect(part, reads, 0);
  return reads;
}

function collect(value: unknown, reads: { [K in keyof DocReads]: Set<string> }, depth: number): void {
  if (depth > MAX_DEPTH) return;
  if (Array.isArray(value)) {
    for (const item of value) collect(item, reads, depth + 1);
    return;
  }
  if (!isRecord(value)) return;
  const { scope, field, type, fontId } = value;
  // { scope: 'session', field: 'flag' } adds "session.flag"; a scope without a field adds nothing.
  if (typeof scope === 'string' && typeof field === 'string') reads.fields.add(`${scope}.${field}`);
  if (typeof type === 'string') reads.types.add(type);
  if (typeof fontId === 'string' && fontId) reads.fonts.add(fontId);
  for (const member of Object.values(value)) collect(member, reads, depth + 1);
}
