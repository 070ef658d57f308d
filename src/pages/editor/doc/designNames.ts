// How new graphics are called.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { type Named, uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { untitledIn } from '#common/templates/untitledIn.ts';

/** Also as older versions wrote it. */
const untitledNames: readonly string[] = [...Object.values(untitledIn), 'Untitled overlay'];

/** Also with the number that tells it from the others. */
export function isUntitled({ name }: Pick<GraphicDoc, 'name'>): boolean {
  return name.trim() === '' || untitledNames.includes(name.replace(/ \d+$/, ''));
}

/** The very same graphic while its name is its own. */
export function withUniqueName(doc: GraphicDoc, designs: readonly Named[]): GraphicDoc {
  const name = uniqueDesignName(doc.name, designs, doc.id);
  return name === doc.name ? doc : { ...doc, name, slug: nameSlug(name) };
}
