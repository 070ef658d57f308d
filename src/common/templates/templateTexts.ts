import { type DocLanguage, docLanguages } from '../document/format/document.ts';
import { drivingFactorsTexts } from './kelp/collections.ts';
import { templateRecords } from './library.ts';
import { materialPresets } from './materials.ts';
import type { InFour } from './types.ts';

/**
 * The names and descriptions of templates and what belongs to them, by key. They aren't with the texts of the pages,
 * as nobody who is on air needs them: whoever shows them hands them to `addTexts`, in English and the operator's
 * language.
 */
export function templateTexts(language: DocLanguage): Readonly<Record<string, string>> {
  const texts: readonly (readonly [key: string, text: InFour])[] = [
    ...templateRecords.flatMap(({ labelKey, name, descKey, about }) => [
      [labelKey, name] as const,
      [descKey, about] as const,
    ]),
    ...materialPresets.map(({ labelKey, name }) => [labelKey, name] as const),
    ...Object.entries(drivingFactorsTexts),
  ];
  const place = docLanguages.indexOf(language);
  return Object.fromEntries(texts.map(([key, text]) => [key, text[place] ?? text[0]]));
}
