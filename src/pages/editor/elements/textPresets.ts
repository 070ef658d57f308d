// Ready-made texts, each in a size and weight of its own.
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { type BuiltInFontId, builtInFonts } from '#common/domain/themes/fonts.ts';
import { car, session } from '#common/templates/kit/data.ts';
import {
  type Box,
  dash,
  element,
  shrink,
  text,
  value,
  type Words,
  words,
} from '#common/templates/kit/elements.ts';
import { newId } from '../doc/newId.ts';

export interface TextPreset {
  readonly id: string;
  readonly style: StyleSpec;
  readonly make: (sample: string) => GraphicElement;
}

const plain =
  (style: StyleSpec) =>
  (sample: string): GraphicElement => ({
    ...text(newId('text'), boxFor(style), sample, {}, shrink(14)),
    style: { color: 'text', ...style },
  });

/** To begin with: words get the width that they need where they come in. */
const boxFor = ({ fontSize = 32 }: StyleSpec): Box => [0, 0, 320, Math.round(fontSize * 1.3)];

const title = { fontSize: 64, fontWeight: 800, textTransform: 'uppercase' } as const;
const announcement = { fontSize: 40, fontWeight: 700 } as const;
const lap = { fontSize: 32, fontWeight: 700, textTransform: 'uppercase', letterSpacing: 2 } as const;
const place = { fontSize: 26, fontWeight: 600 } as const;

/** Words of their own before the value: they follow the language of the broadcast, as those of built-in graphics do. */
function line(
  says: Words,
  width: number,
  style: StyleSpec,
  binding: DataBinding,
  more: { readonly format?: 'integer' } = {},
): GraphicElement {
  const { fontSize = 32 } = style;
  const box: Box = [0, 0, width, Math.round(fontSize * 1.3)];
  const look = { color: 'text', ...style } as const;
  return element('stack', newId('stack'), box, {
    direction: 'row',
    gap: Math.round(fontSize * 0.3),
    align: 'center',
    children: [
      { ...text(newId('text'), box, says, {}, shrink(14)), style: look },
      { ...value(newId('dataText'), box, binding, {}, { ...more, ...dash, ...shrink(14) }), style: look },
    ],
  });
}

/** What the race tells stands there live. */
export const textPresets: readonly TextPreset[] = [
  { id: 'title', style: title, make: plain(title) },
  { id: 'announcement', style: announcement, make: plain(announcement) },
  {
    id: 'lap',
    style: lap,
    make: () =>
      line(words('Lap', 'Runde', 'Vuelta', 'Volta'), 200, { ...lap, numerals: 'tabular' }, car(1, 'lap'), {
        format: 'integer',
      }),
  },
  {
    id: 'place',
    style: place,
    make: () =>
      line(
        words('Live from', 'Live aus', 'En directo desde', 'Ao vivo de'),
        480,
        place,
        session('trackName'),
      ),
  },
];

const bodies: readonly BuiltInFontId[] = ['archivo', 'exo-2', 'libre-franklin'];

/** Fonts for small texts that go with the heading of every look. */
export const fontCombos = builtInFonts.filter(({ id }) => bodies.includes(id));

/** A heading in the font of the look, and a line below it in the other one. */
export function comboElements(fontId: string, heading: string, line: string): readonly GraphicElement[] {
  return [
    text(
      newId('text'),
      [0, 0, 420, 58],
      heading,
      { ink: 'text', font: [48, 800], uppercase: true },
      shrink(20),
    ),
    text(newId('text'), [0, 62, 420, 34], line, { ink: 'textDim', font: [26, 500], fontId }, shrink(14)),
  ];
}
