// The languages of a graphic's texts. They are written in the graphic's own language, and may have versions in others.
// Where a version is missing, the written text shows.
import { type DocLanguage, docLanguages, type GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { besideValues } from '#common/templates/besideValues.ts';
import type { Edit } from './edit.ts';
import { changeElements } from './elements.ts';
import { mapElementsDeep } from './mapElements.ts';
import { walkElements } from './walk.ts';

export type WordsByLanguage = { readonly [L in DocLanguage]?: string };

export function writtenLanguage({ language = 'en' }: Pick<GraphicDoc, 'language'>): DocLanguage {
  return language;
}

/** Those in which the graphic has any text, and that of the broadcast; without the one that it is written in. */
export function furtherLanguages(doc: GraphicDoc, onAir: DocLanguage): readonly DocLanguage[] {
  const used = new Set<string>([onAir]);
  for (const { element } of walkElements(doc))
    if (element.type === 'text')
      for (const language of Object.keys(element.versions ?? {})) used.add(language);
  return docLanguages.filter((language) => used.has(language) && language !== writtenLanguage(doc));
}

/** A number is the same in every language. */
export const lacksVersion = ({ text, versions }: TextElement, language: DocLanguage): boolean =>
  /\p{L}/u.test(text) && !versions?.[language];

/** Of the selected text. A blank one is taken away. */
export const setTextVersion =
  (language: DocLanguage, text: string): Edit =>
  (doc, selection) =>
    changeElements(doc, selection, (element) =>
      element.type === 'text' ? withVersion(element, language, text) : element,
    );

/** Texts that have a version in the new language change places with it; the others stay as they are. */
export const writeIn =
  (language: DocLanguage): Edit =>
  (doc) =>
    writtenIn(doc, language);

export function writtenIn(doc: GraphicDoc, language: DocLanguage): GraphicDoc {
  const before = writtenLanguage(doc);
  if (language === before) return doc;
  return patched(
    { ...doc, elements: turnedTexts(doc.elements, before, language) },
    { language: language === 'en' ? undefined : language },
  );
}

/** Elements that were written in one language, for a graphic that is written in the other. */
export function turnedTexts(
  elements: readonly GraphicElement[],
  from: DocLanguage,
  to: DocLanguage,
): readonly GraphicElement[] {
  if (from === to) return elements;
  return mapElementsDeep(elements, (element) => {
    if (element.type !== 'text') return besideValues(element, from, to);
    const version = element.versions?.[to];
    if (version === undefined) return element;
    return withVersion(patched(withVersion(element, to, ''), { text: version }), from, element.text);
  });
}

/** The text with other words where the graphic is shown in that language. */
export function reworded(
  element: TextElement,
  language: DocLanguage,
  text: string,
  /** What it said in its template. */
  before: WordsByLanguage = {},
): TextElement {
  const { versions = {} } = element;
  if (versions[language] !== undefined) return withVersion(element, language, text);
  if (text === element.text && !element.i18nKey) return element;
  // The template's translations are of its own words: they go and come with them. What somebody wrote stays.
  const { [language]: first, ...translations } = before;
  const written = Object.entries(versions).filter(([one, words]) => words !== before[one as DocLanguage]);
  const next = { ...(text === first && translations), ...Object.fromEntries(written) };
  return patched(element, {
    text,
    i18nKey: undefined,
    versions: Object.keys(next).length > 0 ? next : undefined,
  });
}

function withVersion(element: TextElement, language: DocLanguage, text: string): TextElement {
  const { [language]: _, ...others } = element.versions ?? {};
  const versions =
    text.trim() === '' ? others : { ...others, [language]: text.slice(0, docLimits.textVersion) };
  return patched(element, { versions: Object.keys(versions).length > 0 ? versions : undefined });
}
