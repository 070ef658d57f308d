// What comes from a ready template: nobody is warned of what its makers have decided.
import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import { DEFAULT_TEXT_PX } from '../../../overlays/custom/look/textMeasure.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { walkElements } from '../../doc/walk.ts';
import { runInSlices, type Steps } from '../slices.ts';

export interface TemplateElements {
  readonly ids: ReadonlySet<string>;
  /** Where they stand: see `placeKey`. */
  readonly places: ReadonlySet<string>;
  /** How small each text is in the template where it is smallest, px. */
  readonly textSizes: ReadonlyMap<string, number>;
  /** What they say, in every language. */
  readonly words: ReadonlyMap<string, Pick<TextElement, 'text' | 'versions'>>;
}

export const noTemplates: TemplateElements = {
  ids: new Set(),
  places: new Set(),
  textSizes: new Map(),
  words: new Map(),
};

/** The same for an element that stands where its template has it. */
export function placeKey({ id, frame }: GraphicElement, anchor: Point = { x: 0, y: 0 }): string {
  return [id, frame.x, frame.y, frame.w, frame.h, anchor.x, anchor.y].join();
}

let known: Promise<TemplateElements> | null = null;

/** Of all templates. The library is large: it comes when a graphic is checked for the first time. */
export function loadTemplateElements(): Promise<TemplateElements> {
  known ??= readLibrary().catch((error: unknown) => {
    known = null;
    throw error;
  });
  return known;
}

async function readLibrary(): Promise<TemplateElements> {
  const library = await import('#common/templates/registry.ts');
  return new Promise((resolve) => {
    runInSlices(elementsOf(library), resolve);
  });
}

type Library = typeof import('#common/templates/registry.ts');

function* elementsOf({ createOverlayFromTemplate, templateRegistry }: Library): Steps<TemplateElements> {
  const ids = new Set<string>();
  const places = new Set<string>();
  const textSizes = new Map<string, number>();
  const words = new Map<string, TextElement>();
  for (const template of templateRegistry) {
    const doc = createOverlayFromTemplate(template, template.id);
    for (const element of doc.elements) places.add(placeKey(element, doc.anchor));
    for (const { element } of walkElements(doc)) {
      ids.add(element.id);
      if (!isText(element)) continue;
      if (element.type === 'text') words.set(element.id, element);
      const { fontSize: size = DEFAULT_TEXT_PX } = element.style ?? {};
      textSizes.set(element.id, Math.min(size, textSizes.get(element.id) ?? size));
    }
    yield;
  }
  return { ids, places, textSizes, words };
}
