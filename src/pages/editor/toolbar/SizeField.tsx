import { textStyleLimits } from '#common/domain/themes/textStyles.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';
import { resolvedStyle } from '../doc/place/textRoles.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { useStyleEdit } from '../style/styleEdit.ts';

const [smallest, largest] = textStyleLimits.fontSize;

/** How large letters are. */
export function SizeField() {
  const t = useTranslate();
  const { style, patch } = useStyleEdit();
  const { fontSize = DEFAULT_TEXT_PX } = resolvedStyle(style, useBrandKit().textStyles);
  return (
    <NumberField
      plain
      label={t('control.studio.toolbar.size')}
      value={fontSize}
      decimals={1}
      leastDecimals={0}
      min={smallest}
      max={largest}
      unit="px"
      onCommit={(px) => patch({ fontSize: px }, 'fontSize')}
    />
  );
}
