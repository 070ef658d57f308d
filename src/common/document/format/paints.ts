// What letters, grounds and borders are painted with. Each can be said in several fields, of which one counts: whoever
// sets one takes away those that would hide it.
import { type Patch, patched } from '../../lib/patched.ts';
import type { controlColourProps } from './document.ts';
import type { ColourValue, FillSpec, StyleSpec } from './style.ts';

/** For each kind the fields of a plain colour: the first that is there counts. */
export const colourFields = {
  text: ['colorStyle', 'colorRaw', 'color'],
  border: ['borderColorStyle', 'borderColorRaw', 'borderColor'],
} as const;
export type ColourKind = keyof typeof colourFields;

/** The plain colour; it shows where nothing of several colours lies over it. */
export function colourOf(style: StyleSpec, kind: ColourKind): ColourValue | undefined {
  const [value, raw, token] = colourFields[kind];
  const [text, name] = [style[raw], style[token]];
  return style[value] ?? (text ? { raw: text } : name && { token: name });
}

export function fillOf({ fill, backgroundRaw, background }: StyleSpec): FillSpec | undefined {
  if (fill) return fill;
  const color: ColourValue | undefined = backgroundRaw
    ? { raw: backgroundRaw }
    : background && { token: background };
  return color && { kind: 'solid', color };
}

/** What a setting for one colour shows; undefined where there is none, or several. */
export function singleColour(
  style: StyleSpec,
  prop: (typeof controlColourProps)[number],
): ColourValue | undefined {
  if (prop === 'fill') {
    const fill = fillOf(style);
    return fill?.kind === 'solid' ? fill.color : undefined;
  }
  if (prop === 'borderColorStyle') return style.borderGradient ? undefined : colourOf(style, 'border');
  return style.textGradient || style.textImage ? undefined : colourOf(style, 'text');
}

/** Paints of one thing. A plain one takes the place of all others; one that `covers` keeps it, for when it goes. */
const paints: readonly { readonly plain: readonly Field[]; readonly covers: readonly Field[] }[] = [
  { plain: colourFields.text, covers: ['textGradient', 'textImage'] },
  { plain: colourFields.border, covers: ['borderGradient'] },
  { plain: ['fill', 'backgroundRaw', 'background'], covers: [] },
  { plain: ['glow'], covers: ['glowGradient'] },
];
type Field = keyof StyleSpec;

/** The change, and without a value what would hide the paints that it brings. */
export function asOnlyPaint<C extends Patch<StyleSpec>>(change: C): C & Patch<StyleSpec> {
  const hidden = paints.flatMap(({ plain, covers }) => {
    const brings = (field: Field) => change[field] !== undefined;
    if (covers.some(brings)) return covers;
    return plain.some(brings) ? [...plain, ...covers] : [];
  });
  return { ...Object.fromEntries(hidden.map((field) => [field, undefined])), ...change };
}

/** One style over another. */
export const overStyle = (style: StyleSpec | undefined, change: Patch<StyleSpec>): StyleSpec =>
  patched(style ?? {}, asOnlyPaint(change));
