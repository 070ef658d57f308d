/*
 * Chooses between capitals, small letters and the like for the selected text. The current choice
 * is read from the resolved style, while a change is written as a patch of the element's own
 * style, and the same patch serves for trying out and applying.
 */
import { textTransforms } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { resolvedStyle } from '../../doc/place/textRoles.ts';
import { lettersPatch } from '../../doc/textStyles.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { useStyleEdit } from '../../style/styleEdit.ts';
import { ChoiceChips } from './ChoiceChips.tsx';

/** Large and small letters. */
export function CasePanel() {
  const t = useTranslate();
  const { style, patch, tryOut } = useStyleEdit();
  const { textTransform: form, uppercase } = resolvedStyle(style, useBrandKit().textStyles);
  // `textTransform` wins; the `uppercase` flag counts when there is none. So `{ uppercase: true }`
  // alone marks the chip 'uppercase'.
  const now = form ?? (uppercase ? 'uppercase' : undefined);
  // Clears `uppercase` along with each choice. Otherwise "none" would leave the flag standing, and
  // the line above would read it as capitals again.
  const patchOf = (textTransform: (typeof textTransforms)[number] | undefined) =>
    lettersPatch(style, { textTransform, uppercase: undefined });
  // Values are wrapped in an object because "none" is undefined: bare, it would look like the end
  // of a try-out in `choice && …`.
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
