import { patched } from '#common/lib/patched.ts';
import type { Edit } from './edit.ts';
import { activeElement, changeElements } from './elements.ts';

/** All selected elements are cut out like the active one; when that isn't cut out, nor are they. */
export const copyShape: Edit = (doc, selection) => {
  const source = activeElement(doc, selection);
  const clipPath = source?.style?.clipPath;
  return changeElements(doc, selection, (element) => {
    if (element === source || element.locked) return element;
    const style = patched(element.style ?? {}, { clipPath });
    return style === element.style || (!element.style && !clipPath) ? element : patched(element, { style });
  });
};
