/*
 * Searches themes, drafts and graphics for one font id and names those that use it, in that order.
 * Looks are checked by their font fields, graphics by the styles of the elements that walkElements
 * yields.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { walkElements } from '../doc/walk.ts';
import type { CustomTheme } from '../state/look.ts';

export interface FontUsage {
  readonly kind: 'theme' | 'draftTheme' | 'document';
  readonly name: string;
  /** Viewers may have it. */
  readonly published?: true;
}

interface Designs {
  readonly themes: readonly CustomTheme[];
  readonly drafts: readonly CustomTheme[];
  readonly documents: readonly GraphicDoc[];
  readonly publishedIds: ReadonlySet<string>;
}

/** What is set in that font: for numbers and named text styles, too. Each design once. */
export function fontUsages(fontId: string, designs: Designs): readonly FontUsage[] {
  // Without this, a design that holds an empty font id would count as a user.
  if (fontId === '') return [];
  const usesFont = ({ fontId: main, numberFontId, textStyles = [] }: CustomTheme) =>
    [main, numberFontId, ...textStyles.map((style) => style.fontId)].includes(fontId);
  const looks = (kind: FontUsage['kind'], list: readonly CustomTheme[]) =>
    list.filter(usesFont).map(({ id, name }) => ({ kind, name: name || id }));
  // One match is enough for a graphic, however many elements use the font. The published flag is
  // left out rather than set to false.
  const documents = designs.documents
    .filter((doc) => walkElements(doc).some(({ element }) => element.style?.fontId === fontId))
    .map(({ id, name }) => ({
      kind: 'document' as const,
      name: name || id,
      ...(designs.publishedIds.has(id) && { published: true as const }),
    }));
  return [...looks('theme', designs.themes), ...looks('draftTheme', designs.drafts), ...documents];
}
