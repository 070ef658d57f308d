// Gives elements of a graphic a colour, the font or a logo of the look.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { colourPatch, fillPatch } from '../../style/colourValue.ts';
import { mapFree } from './mapFree.ts';
import { type LookColours, withReadableTexts } from './restyle.ts';

export type PaintKind = 'texts' | 'surfaces';

const kinds: Readonly<Partial<Record<GraphicElement['type'], PaintKind>>> = {
  text: 'texts',
  dataText: 'texts',
  icon: 'texts',
  panel: 'surfaces',
  stack: 'surfaces',
};

function patchOf(kind: PaintKind, token: ThemeColourKey): Patch<StyleSpec> {
  return kind === 'texts' ? colourPatch('text', { token }) : fillPatch({ kind: 'solid', color: { token } });
}

/** What gives all of them the colour, or why it can't: one takes none, or they take it in two ways. */
export function paintPatch(
  elements: readonly GraphicElement[],
  token: ThemeColourKey,
): Patch<StyleSpec> | 'colour' | 'oneKind' {
  const found = new Set(elements.map(({ type }) => kinds[type]));
  const [kind] = found;
  if (!kind || found.has(undefined)) return 'colour';
  return found.size > 1 ? 'oneKind' : patchOf(kind, token);
}

/** All that can take it, wherever they stand; locked ones stay as they are. Texts can still be read on it. */
export const paintAll =
  (kind: PaintKind, token: ThemeColourKey, look: LookColours) =>
  (doc: GraphicDoc): GraphicDoc => {
    const elements = mapFree(doc.elements, (element) =>
      kinds[element.type] === kind
        ? patched(element, { style: patched(element.style ?? {}, patchOf(kind, token)) })
        : element,
    );
    if (elements === doc.elements) return doc;
    const next = { ...doc, elements };
    return kind === 'surfaces' ? withReadableTexts(next, undefined, look) : next;
  };

export function paintable(doc: GraphicDoc): Readonly<Record<PaintKind, number>> {
  const counts = { texts: 0, surfaces: 0 };
  mapFree(doc.elements, (element) => {
    const kind = kinds[element.type];
    if (kind) counts[kind]++;
    return element;
  });
  return counts;
}
