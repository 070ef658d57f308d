import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';

/** Whether two versions show the same. The service dates and numbers what it stores. */
export function isSameDesign(a: GraphicDoc, b: GraphicDoc): boolean {
  return equal(designOf(a), designOf(b));
}

function designOf({ updatedAt: _, createdAt: __, schemaVersion: ___, ...design }: GraphicDoc) {
  return design;
}
