/*
 * Binds the choice between colour and gradient to the letters or the border of a style. It reads
 * the present values by `kind` and gives `PaintChoice` the functions that turn new ones into
 * patches for that same kind.
 */
import { type ColourKind, colourOf } from '#common/document/format/paints.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { colourPatch } from './colourValue.ts';
import { PaintChoice } from './PaintChoice.tsx';
import { gradientOf, gradientPatch } from './paint.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';

/**
 * Letters have one label for the paint and another for its colour; a border uses the same text for
 * both.
 */
const labelKeys = {
  text: { paint: 'control.builder.style.glyphPaint', colour: 'control.builder.style.colour' },
  border: { paint: 'control.builder.style.borderColour', colour: 'control.builder.style.borderColour' },
} as const;

interface Props {
  edit: StyleEdit;
  /**
   * Also serves as the mark, so colour changes of the letters and of the border are never taken
   * for one step.
   */
  kind: ColourKind;
  /** The colours stand there at once, without a key that opens them. */
  open?: boolean;
}

/** What letters or a border are drawn with. */
export function PaintControl({ edit, kind, open }: Props) {
  const t = useTranslate();
  return (
    <PaintChoice
      {...{ edit, open }}
      label={t(labelKeys[kind].paint)}
      colourLabel={t(labelKeys[kind].colour)}
      colour={colourOf(edit.style, kind)}
      gradient={gradientOf(edit.style, kind)}
      asColour={(colour) => colourPatch(kind, colour)}
      asGradient={(gradient) => gradientPatch(edit.style, kind, gradient)}
      mark={kind}
    />
  );
}
