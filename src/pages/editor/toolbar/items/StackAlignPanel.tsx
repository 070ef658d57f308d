/*
 * Chips for the alignment of a stack. Hovering tries an alignment out and choosing patches it in,
 * both through what useStack returns; without a stack nothing is drawn.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import { stackAligns } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStack } from '../../appearance/stacks/useStack.ts';
import { ChoiceChips } from '../panels/ChoiceChips.tsx';

/** Where layers of different size stand beside each other. */
export function StackAlignPanel() {
  const t = useTranslate();
  const selected = useStack();
  if (!selected) return null;
  // An unset align shows the default as current without writing it. When the pointer leaves, the
  // null from the chips goes on to tryOut as it is.
  const { align = elementDefaults.stack.align } = selected.stack;
  return (
    <ChoiceChips
      label={t('control.studio.toolbar.stackAlign')}
      choices={stackAligns.map((value) => ({
        id: value,
        value,
        label: t(`control.studio.stack.align.${value}`),
      }))}
      isCurrent={(value) => value === align}
      onApply={(value) => selected.patch({ align: value })}
      onTry={(value) => selected.tryOut(value && { align: value })}
    />
  );
}
