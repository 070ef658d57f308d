/*
 * Sets the font size of the selected texts within the limits for text styles. Typing a number
 * gives them one size; stepping while their sizes differ moves each from its own.
 */
import type { StyleSpec } from '#common/document/format/style.ts';
import { textStyleLimits } from '#common/domain/themes/textStyles.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';
import { isText, resolvedStyle } from '../doc/place/textRoles.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { useStyleEdit } from '../style/styleEdit.ts';

const [smallest, largest] = textStyleLimits.fontSize;

/** How large letters are. */
export function SizeField() {
  const t = useTranslate();
  const { style, patch, patchEach } = useStyleEdit();
  const { textStyles } = useBrandKit();
  // Resolved against the brand kit's text styles first, so a text without a size of its own still
  // has one to show and to step from.
  const sizeOf = (own?: StyleSpec) => resolvedStyle(own, textStyles).fontSize ?? DEFAULT_TEXT_PX;
  const sizes = useSelected()
    .elements.filter(isText)
    .map((text) => sizeOf(text.style));
  const differ = patchEach !== undefined && new Set(sizes).size > 1;
  // Texts of 20 and 30 px stepped by 2 become 22 and 32, so their difference stays until one
  // reaches a limit.
  const stepEach = (by: number) =>
    patchEach?.((own) => ({ fontSize: clamp(sizeOf(own) + by, smallest, largest) }), 'fontSize');
  return (
    <NumberField
      plain
      label={t('control.studio.toolbar.size')}
      value={differ ? null : sizeOf(style)}
      {...(differ && { placeholder: '–', onStep: stepEach })}
      decimals={1}
      leastDecimals={0}
      min={smallest}
      max={largest}
      unit="px"
      onCommit={(px) => patch({ fontSize: px }, 'fontSize')}
    />
  );
}
