/*
 * Shows a single colour control for the letters or the border, without gradients. Reading and
 * writing both go by `kind`, through `colourOf` and `colourPatch`, so this code never names a
 * field of the style.
 */
import { type ColourKind, colourOf } from '#common/document/format/paints.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { ColourControl } from './ColourControl.tsx';
import { colourPatch } from './colourValue.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';

const labelKeys: Readonly<Record<ColourKind, string>> = {
  text: 'control.builder.style.colour',
  border: 'control.builder.style.borderColour',
};

/** The colour of the letters or of the border, whichever of its fields the style has it in. */
export function StyleColour({ edit: { style, patch, tryOut }, kind }: { edit: StyleEdit; kind: ColourKind }) {
  // Changes carry `kind` as their mark and can become one step; clearing carries none and stands
  // by itself. A tried null is passed on as null, not as a patch that clears the colour.
  const t = useTranslate();
  return (
    <Line label={t(labelKeys[kind])} size="s">
      <ColourControl
        value={colourOf(style, kind)}
        onChange={(colour) => patch(colourPatch(kind, colour), kind)}
        onTry={tryOut && ((colour) => tryOut(colour && colourPatch(kind, colour)))}
        onClear={() => patch(colourPatch(kind, undefined))}
      />
    </Line>
  );
}
