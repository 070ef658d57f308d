import { useMemo } from 'react';
import { asOnlyPaint } from '#common/document/format/paints.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';
import { activeElement, patchStyle } from '../doc/elements.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { withWholeBorder } from './paint.ts';

/** A style that controls show and change, whatever it belongs to. */
export interface StyleEdit {
  readonly style: StyleSpec;
  /** Fields without a value are taken away. Changes with the same mark are one step. */
  readonly patch: (patch: Patch<StyleSpec>, mark?: string) => void;
  /** The same for each selected element, by what its own style says. */
  readonly patchEach?: (patch: (style: StyleSpec) => Patch<StyleSpec>, mark?: string) => void;
  /** Shows a change without making it; null ends that. */
  readonly tryOut?: (patch: Patch<StyleSpec> | null) => void;
}

const noStyle: StyleSpec = {};
const restyleEach = (patch: (style: StyleSpec) => Patch<StyleSpec>) =>
  patchStyle((style) => withWholeBorder(style, asOnlyPaint(patch(style))));
const restyle = (patch: Patch<StyleSpec>) => restyleEach(() => patch);

/** Of the selected elements: the style of the one that was chosen last, and changes of all of them. */
export function useStyleEdit(): StyleEdit {
  const builder = useBuilder();
  const style = useGraphic((draft, { selection }) => activeElement(draft, selection)?.style) ?? noStyle;
  return useMemo(
    () => ({
      style,
      patch: (patch, mark) => void builder.change(restyle(patch), mark),
      patchEach: (patch, mark) => void builder.change(restyleEach(patch), mark),
      tryOut: (patch) => builder.tryOut(patch && restyle(patch)),
    }),
    [builder, style],
  );
}
