/*
 * Panels for the colour of text and of icons. Letters take one colour, read by `colourOf` and
 * written by `colourPatch`; icons get the fuller paint control for the same 'text' paint.
 */
import { colourOf } from '#common/document/format/paints.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ColourPanel } from '../../style/ColourPanel.tsx';
import { colourPatch } from '../../style/colourValue.ts';
import { PaintControl } from '../../style/PaintControl.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';

/** The colour of letters. */
export function InkPanel() {
  const t = useTranslate();
  const { style, patch, tryOut } = useStyleEdit();
  // Trying out and applying build the same patch, so the preview matches the result. A null colour
  // is passed on as null and ends the preview.
  return (
    <ColourPanel
      label={t('control.studio.toolbar.colour')}
      value={colourOf(style, 'text')}
      onChange={(colour) => patch(colourPatch('text', colour), 'text')}
      onTry={(colour) => tryOut?.(colour && colourPatch('text', colour))}
    />
  );
}

/** An icon can have several colours, too. */
export const GlyphPanel = () => <PaintControl open edit={useStyleEdit()} kind="text" />;
