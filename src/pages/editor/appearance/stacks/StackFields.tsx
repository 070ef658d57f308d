/*
 * Two number fields for the spacing of the selected stack: the gap between its layers and the
 * padding around them. Both take the stack from useStack, render nothing without one, and commit
 * through its patch under a mark of their own. Zero is written as undefined, so the property is
 * cleared instead of stored as 0, and the defaults here read a missing value back as 0.
 */
import type { StackElement } from '#common/document/format/elements.ts';
import { stackLimits } from '#common/document/format/limits.ts';
import { sum } from '#common/lib/sum.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { useStack } from './useStack.ts';

/** Between the layers of the stack, px. */
export function GapField() {
  const t = useTranslate();
  const selected = useStack();
  if (!selected) return null;
  const { gap = 0 } = selected.stack;
  return (
    <NumberField
      plain
      label={t('control.studio.toolbar.gap')}
      mark={<Icon name="spacing-horizontal" size={14} />}
      value={gap}
      decimals={1}
      leastDecimals={0}
      min={0}
      max={stackLimits.gap}
      onCommit={(px) => selected.patch({ gap: px || undefined }, 'gap')}
    />
  );
}

/** Around them, the same at all sides. */
export function PaddingField() {
  const t = useTranslate();
  const selected = useStack();
  if (!selected) return null;
  return (
    <NumberField
      plain
      label={t('control.studio.toolbar.padding')}
      mark={<Icon name="box-padding" size={14} />}
      value={evenPadding(selected.stack)}
      min={0}
      max={stackLimits.padding}
      onCommit={(px) => selected.patch({ padding: px || undefined }, 'padding')}
    />
  );
}

/**
 * Padding is one number or four sides, while the field can show just one number, so unequal sides
 * appear as their rounded average: 4, 8, 4 and 10 add up to 26, and 26 / 4 = 6.5 shows as 7. A
 * commit in the field then replaces the four sides with a single number.
 */
function evenPadding({ padding = 0 }: StackElement): number {
  if (typeof padding === 'number') return padding;
  const { t, r, b, l } = padding;
  return Math.round(sum([t, r, b, l]) / 4);
}
