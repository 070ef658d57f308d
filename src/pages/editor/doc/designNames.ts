// How new graphics are called.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { untitledIn } from '#common/templates/untitledIn.ts';

/** Also as older versions wrote it. */
const untitledNames: readonly string[] = [...Object.values(untitledIn), 'Untitled overlay'];

/** Also with the number that tells it from the others. */
export function isUntitled({ name }: Pick<GraphicDoc, 'name'>): boolean {
  return name.trim() === '' || untitledNames.includes(name.replace(/ \d+$/, ''));
}

type Named = Pick<GraphicDoc, 'id' | 'name'>;

/** The very same name while no other graphic has it; else with the next free number behind it. */
export function uniqueDesignName(name: string, designs: readonly Named[], ownId?: string): string {
  const plain = (text: string) => text.trim().toLocaleLowerCase();
  const taken = new Set(designs.filter(({ id }) => id !== ownId).map((design) => plain(design.name)));
  if (!taken.has(plain(name))) return name;
  for (let number = 2; ; number++) {
    const next = `${name.trim()} ${number}`;
    if (!taken.has(plain(next))) return next;
  }
}

/** The very same graphic while its name is its own. */
export function withUniqueName(doc: GraphicDoc, designs: readonly Named[]): GraphicDoc {
  const name = uniqueDesignName(doc.name, designs, doc.id);
  return name === doc.name ? doc : { ...doc, name, slug: nameSlug(name) };
}
