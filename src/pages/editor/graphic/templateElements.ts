// What comes from a ready template: nobody is warned of what its makers have decided, and its translations are of its
// own words.
import { useEffect, useState } from 'react';
import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';
import type { WordsByLanguage } from '../doc/languages.ts';
import { isText } from '../doc/place/textRoles.ts';
import { walkElements } from '../doc/walk.ts';
import { runInSlices, type Steps } from '../state/slices.ts';

export interface TemplateElements {
  readonly ids: ReadonlySet<string>;
  /** Where their sides stand: see `sideKeys`. */
  readonly sides: ReadonlySet<string>;
  /** How small each text is in the template where it is smallest, px. */
  readonly textSizes: ReadonlyMap<string, number>;
  /** What they say, by their ids and by `allWords`: copies have other ids. */
  readonly words: ReadonlyMap<string, WordsByLanguage>;
}

export const noTemplates: TemplateElements = {
  ids: new Set(),
  sides: new Set(),
  textSizes: new Map(),
  words: new Map(),
};

/** Where each side of an element stands on the picture. A list that is made shorter leaves its other sides as they are. */
export function sideKeys({ id, frame }: GraphicElement, anchor: Point = { x: 0, y: 0 }) {
  const [x, y] = [frame.x + anchor.x, frame.y + anchor.y];
  return {
    left: `${id} left ${x}`,
    top: `${id} top ${y}`,
    right: `${id} right ${x + frame.w}`,
    bottom: `${id} bottom ${y + frame.h}`,
  };
}

/** The same in whichever language the graphic is written. */
const allWords = ({ text, versions }: TextElement): string =>
  JSON.stringify([text, ...Object.values(versions ?? {})].sort());

/** What the text said in its template. */
export const templateWords = (element: TextElement, { words }: TemplateElements) =>
  words.get(allWords(element)) ?? words.get(element.id);

let known: Promise<TemplateElements> | null = null;
/** Once they are here nobody waits for them again. */
let loaded: TemplateElements | null = null;

/** Of all templates. The library is large: it comes when a graphic is checked, or words are changed, for the first time. */
export function loadTemplateElements(): Promise<TemplateElements> {
  known ??= readLibrary().catch((error: unknown) => {
    known = null;
    throw error;
  });
  return known;
}

/** Null until they have come. */
export function useTemplateElements(): TemplateElements | null {
  const [elements, setElements] = useState(loaded);
  useEffect(() => {
    loadTemplateElements().then(setElements, () => setElements(noTemplates));
  }, []);
  return elements;
}

async function readLibrary(): Promise<TemplateElements> {
  const library = await import('#common/templates/registry.ts');
  loaded = await new Promise<TemplateElements>((resolve) => {
    runInSlices(elementsOf(library), resolve);
  });
  return loaded;
}

type Library = typeof import('#common/templates/registry.ts');

function* elementsOf({ createOverlayFromTemplate, templateRegistry }: Library): Steps<TemplateElements> {
  const ids = new Set<string>();
  const sides = new Set<string>();
  const textSizes = new Map<string, number>();
  const words = new Map<string, WordsByLanguage>();
  for (const template of templateRegistry) {
    const doc = createOverlayFromTemplate(template, template.id);
    for (const element of doc.elements)
      for (const side of Object.values(sideKeys(element, doc.anchor))) sides.add(side);
    for (const { element } of walkElements(doc)) {
      ids.add(element.id);
      if (!isText(element)) continue;
      if (element.type === 'text' && element.versions) {
        // Templates are written in English.
        const said = { ...element.versions, en: element.text };
        words.set(element.id, said).set(allWords(element), said);
      }
      const { fontSize: size = DEFAULT_TEXT_PX } = element.style ?? {};
      textSizes.set(element.id, Math.min(size, textSizes.get(element.id) ?? size));
    }
    yield;
  }
  return { ids, sides, textSizes, words };
}
