// Corners and sides with a length of their own, in place of the one for all.
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';

type Field = 'radiusCorners' | 'borderSides';
type Lengths = Readonly<Record<string, number>>;

const forAll = { radiusCorners: 'radius', borderSides: 'borderWidth' } as const;
const parts = {
  radiusCorners: ['tl', 'tr', 'br', 'bl'],
  borderSides: ['top', 'right', 'bottom', 'left'],
} as const;

/** As they are drawn: a corner that isn't named is as round as all, and a side that isn't named has no border. */
export function partLengths(style: StyleSpec, field: Field): Lengths {
  const own: Partial<Lengths> | undefined = style[field];
  const all = style[forAll[field]] ?? 0;
  const unnamed = field === 'borderSides' && own ? 0 : all;
  return Object.fromEntries(parts[field].map((part) => [part, own?.[part] ?? unnamed]));
}

/** One of them changes, and the others stay as they are seen. */
export function partPatch(style: StyleSpec, field: Field, part: string, px: number): Patch<StyleSpec> {
  const all = style[forAll[field]] ?? 0;
  const next = Object.entries({ ...partLengths(style, field), [part]: px });
  if (next.every(([, length]) => length === all)) return { [field]: undefined };
  const named = next.filter(([, length]) => length !== (field === 'borderSides' ? 0 : all));
  return { [field]: Object.fromEntries(named.length > 0 ? named : next) };
}
