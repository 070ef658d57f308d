// The colours that a graphic uses.
import { use } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { hexOf } from '../../core/ui/canonicalColour.ts';
import { walkElements } from '../doc/walk.ts';
import { BuilderContext, type GraphicState } from '../graphic/builder.ts';
import { createStore, useStore } from '../state/store.ts';

const MOST = 12;

/** Those that are written out, in the order of the elements: of the theme's the theme itself tells. */
export function docColours(doc: GraphicDoc, most = MOST): readonly string[] {
  const found = new Map<string, string>();
  for (const { element } of walkElements(doc)) {
    for (const colour of coloursOf(element.style ?? {})) {
      const code = hexOf(colour) ?? colour;
      if (!found.has(code)) found.set(code, colour);
      if (found.size >= most) return [...found.values()];
    }
  }
  return [...found.values()];
}

function coloursOf(style: StyleSpec): readonly string[] {
  const { colorRaw, backgroundRaw, borderColorRaw, colorStyle, borderColorStyle, fill } = style;
  const gradients = [fill, style.borderGradient, style.glowGradient, style.textGradient];
  const values: readonly (ColourValue | undefined)[] = [
    colorStyle,
    borderColorStyle,
    fill?.kind === 'solid' ? fill.color : undefined,
    ...gradients.flatMap((gradient) =>
      gradient && 'stops' in gradient ? gradient.stops.map(({ color }) => color) : [],
    ),
  ];
  const raws = values.map((value) => (value && 'raw' in value ? value.raw : undefined));
  return [colorRaw, backgroundRaw, borderColorRaw, ...raws].filter((colour) => colour !== undefined);
}

const noGraphic = createStore<GraphicState | null>(null);

/** Of the open graphic; none where no graphic is open. */
export function useDocColours(): readonly string[] {
  return useStore(use(BuilderContext) ?? noGraphic, (state) => (state ? docColours(state.history.now) : []));
}

/** What the theme calls each of its colours, by their codes. */
export function themeNames(colours: Readonly<Record<string, string>>): ReadonlyMap<string, string> {
  return new Map(
    themeColourTokens.toReversed().map(({ key }) => [hexOf(colours[key] ?? '') ?? '', key] as const),
  );
}
