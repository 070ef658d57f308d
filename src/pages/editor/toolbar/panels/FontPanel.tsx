/*
 * Lets the user pick a font for the selection and writes it as `fontId`. The value shown is the
 * style's own, so it is undefined when the element names no font; `tryOut` goes to the list as it
 * is.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useFonts } from '../../brand/useFonts.ts';
import { FontChoice } from '../../style/FontList.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';

export function FontPanel() {
  const t = useTranslate();
  const { style, patch, tryOut } = useStyleEdit();
  return (
    <FontChoice
      label={t('control.studio.toolbar.font')}
      value={style.fontId}
      options={useFonts().options}
      onChange={(fontId) => patch({ fontId })}
      onTry={tryOut}
    />
  );
}
