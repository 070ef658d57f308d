import type { GraphicDoc } from '#common/document/format/document.ts';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { oncePer } from '#common/lib/oncePer.ts';

/** The service's code for the first fault; null when it takes the graphic. Each graphic is checked once: up to 5 ms. */
export const faultOf: (doc: GraphicDoc) => string | null = oncePer((doc) => {
  const checked = validateGraphicDoc(doc);
  return checked.ok ? null : checked.error;
});

/** What the change would spoil; null when it can be made. A graphic that has a fault already can always be changed. */
export function newFault(before: GraphicDoc, after: GraphicDoc): string | null {
  const fault = before === after ? null : faultOf(after);
  return fault !== null && faultOf(before) === null ? fault : null;
}
