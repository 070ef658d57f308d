import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';

/** Whether two versions are the same. What is stored is dated and numbered, and marked when it is published. */
export function isSameDesign(a: GraphicDoc, b: GraphicDoc): boolean {
  return equal(designOf(a), designOf(b));
}

function designOf(doc: GraphicDoc) {
  const { updatedAt: _, createdAt: __, schemaVersion: ___, isSting: ____, stingMs: _____, ...design } = doc;
  return design;
}

/** Whether viewers see the same. */
export const isSameOnAir = (a: GraphicDoc, b: GraphicDoc): boolean => isSameDesign(drawnOf(a), drawnOf(b));

/** Without what only editors see of it. A sequence may speak of groups. */
export function drawnOf(graphic: GraphicDoc): GraphicDoc {
  const { groups, variantOf: _, isSting: __, stingMs: ___, begunAs: ____, ...doc } = graphic;
  return { ...doc, slug: '', ...(doc.sequence && groups && { groups }) };
}
