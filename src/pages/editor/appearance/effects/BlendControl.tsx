/*
 * Offers the blend modes in a select and patches the style with the one chosen. `normal` stands
 * for the absence of a mode: it is shown when none is set, and choosing it removes `blendMode`
 * from the style instead of storing it.
 */
import { blendModes } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import type { StyleEdit } from '../../style/styleEdit.ts';
import '../appearanceTexts.ts';

/** How the element mixes with what lies beneath it. */
export function BlendControl({ edit: { style, patch } }: { edit: StyleEdit }) {
  const t = useTranslate();
  return (
    <Line label={t('control.builder.visual.blend')} tip={t('control.builder.visual.blendHelp')} size="s">
      <Select
        value={style.blendMode ?? 'normal'}
        options={blendModes.map((value) => ({ value, label: t(`control.builder.visual.blend.${value}`) }))}
        onChange={(mode) => patch({ blendMode: mode === 'normal' ? undefined : mode })}
      />
    </Line>
  );
}
