// Colours that are written out, but are the theme's: linked to it, they follow the next theme too.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { hexOf } from '../../core/ui/canonicalColour.ts';
import type { Edit } from '../doc/edit.ts';
import { themeNames } from './graphicColours.ts';

type ThemeColours = Readonly<Record<string, string>>;

/** `colours`: those of the theme, by their names. */
export function linkColours(colours: ThemeColours): Edit {
  const names = themeNames(colours);
  return (doc) => link(doc, (colour) => names.get(hexOf(colour) ?? ''));
}

/** How many colours of the graphic could be linked. */
export function linkableColours(doc: GraphicDoc, colours: ThemeColours): number {
  const names = themeNames(colours);
  const found = new Set<string>();
  link(doc, (colour) => {
    const name = names.get(hexOf(colour) ?? '');
    if (name) found.add(name);
    return undefined;
  });
  return found.size;
}

type NameOf = (colour: string) => string | undefined;

function link(doc: GraphicDoc, nameOf: NameOf): GraphicDoc {
  const elements = mapSame(doc.elements, (element) => linked(element, nameOf) as GraphicElement);
  return elements === doc.elements ? doc : { ...doc, elements };
}

/** Older fields of a style, and the field that names a colour of the theme in their place. */
const olderFields = {
  colorRaw: 'color',
  backgroundRaw: 'background',
  borderColorRaw: 'borderColor',
} as const;

/** The very same value when nothing in it changed. */
function linked(value: unknown, nameOf: NameOf): unknown {
  if (Array.isArray(value)) return mapSame(value as unknown[], (item) => linked(item, nameOf));
  if (!isRecord(value)) return value;
  if (typeof value.raw === 'string') {
    const token = nameOf(value.raw);
    return token ? patched(value, { raw: undefined, token }) : value;
  }
  const changes: Record<string, unknown> = {};
  for (const [field, inner] of Object.entries(value)) {
    const next = linked(inner, nameOf);
    if (next !== inner) changes[field] = next;
  }
  for (const [raw, name] of Object.entries(olderFields)) {
    const token = typeof value[raw] === 'string' ? nameOf(value[raw]) : undefined;
    if (token) Object.assign(changes, { [raw]: undefined, [name]: token });
  }
  return patched(value, changes);
}
