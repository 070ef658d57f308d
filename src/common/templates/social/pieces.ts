// What the pictures for posts have in common.

import type { CanvasSize } from '../../document/format/canvas.ts';
import type { DataTextElement, GraphicElement } from '../../document/format/elements.ts';
import type { DataBinding } from '../../domain/data/binding.ts';
import { brand, session } from '../kit/data.ts';
import { hide, leagueLogo, panel, shrink, text, value, type Words } from '../kit/elements.ts';
import { faded, type Look, mixed } from '../kit/look.ts';

export const square: CanvasSize = { w: 1080, h: 1080 };
export const portrait: CanvasSize = { w: 1080, h: 1350 };

export const tile: Look = { fill: mixed('panel', 0.95, '#ffffff'), radius: 8 };
export const label: Look = { ink: 'textDim', font: [24, 800], letterSpacing: 3, uppercase: true };
export const divider: Look = { fill: faded('text', 0.18) };
export const footer: Look = { ink: 'textDim', font: [30, 600], uppercase: true, letterSpacing: 2 };

export const leagueName = (id: string, width: number) =>
  value(
    id,
    [72, 64, width, 44],
    brand('leagueName'),
    { ink: 'textDim', font: [34, 700], uppercase: true, letterSpacing: 4 },
    { ...hide, ...shrink(17) },
  );

/** Ground, head and foot of a card with results. The league's logo takes the right end of the head. */
export function resultFrame(
  prefix: string,
  { w, h }: CanvasSize,
  title: Words,
  { logo }: { readonly logo: boolean },
): GraphicElement[] {
  const headWidth = logo ? 690 : 936;
  // biome-ignore format: one element a line
  return [
    panel(`${prefix}-bg`, [0, 0, w, h], { background: 'panel' }),
    panel(`${prefix}-stripe`, [0, 0, w, 12], { background: 'accent' }),
    leagueName(`${prefix}-league`, headWidth),
    text(`${prefix}-title`, [72, 116, headWidth, 96], title, { ink: 'text', font: [84, 900], uppercase: true, letterSpacing: 2 }, shrink(42)),
    ...(logo ? [leagueLogo(`${prefix}-logo`, [788, 60, 220, 150], { name: 'League logo' })] : []),
    panel(`${prefix}-rule`, [72, h - 132, 936, 2], { background: 'line', opacity: 0.3 }),
    value(`${prefix}-track`, [72, h - 110, 936, 40], session('trackName'), footer, { ...hide, ...shrink(15) }),
  ];
}

type Figure = readonly [
  id: string,
  name: string,
  label: Words,
  binding: DataBinding,
  more: Partial<Pick<DataTextElement, 'format' | 'decimals' | 'prefix' | 'fallback' | 'visible'>>,
];

/** One of three figures side by side, the first in column 0. One that is hidden takes its label along. */
export function statFigure(prefix: string, top: number, column: number, figure: Figure): GraphicElement[] {
  const [id, name, says, binding, more] = figure;
  const { visible } = more;
  // biome-ignore format: one element a line
  return [
    text(`${prefix}-${id}-k`, [96 + 312 * column, top + 24, 264, 32], says, label, { name: `${name} label`, ...shrink(12), ...(visible && { visible }) }),
    value(`${prefix}-${id}`, [96 + 312 * column, top + 60, 264, 70], binding, { ink: 'text', font: [60, 900], numerals: 'tabular' }, { name, ...shrink(30), ...more }),
  ];
}

export function statBand(
  prefix: string,
  top: number,
  figures: readonly [Figure, Figure, Figure],
): GraphicElement[] {
  // biome-ignore format: one element a line
  return [
    panel(`${prefix}-statband`, [72, top, 936, 154], tile, { name: 'Stats' }),
    ...figures.flatMap((figure, column) => [
      ...statFigure(prefix, top, column, figure),
      ...(column > 0 ? [panel(`${prefix}-div${column}`, [72 + 312 * column, top + 28, 2, 100], divider, { name: 'Divider' })] : []),
    ]),
  ];
}
