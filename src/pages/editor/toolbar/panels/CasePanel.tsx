import { textTransforms } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStyleEdit } from '../../style/styleEdit.ts';
import { ChoiceChips } from './ChoiceChips.tsx';

/** Large and small letters. */
export function CasePanel() {
  const t = useTranslate();
  const { style, patch, tryOut } = useStyleEdit();
  const now = style.textTransform ?? (style.uppercase ? 'uppercase' : undefined);
  const patchOf = (textTransform: (typeof textTransforms)[number] | undefined) => ({
    textTransform,
    uppercase: undefined,
  });
  return (
    <ChoiceChips
      label={t('control.studio.toolbar.case')}
      choices={[undefined, ...textTransforms].map((value) => ({
        ...{ id: value ?? 'none', value: { transform: value } },
        label: t(`control.builder.style.textTransform.${value ?? 'none'}`),
      }))}
      isCurrent={({ transform }) => transform === now}
      onApply={({ transform }) => patch(patchOf(transform))}
      onTry={(choice) => tryOut?.(choice && patchOf(choice.transform))}
    />
  );
}
