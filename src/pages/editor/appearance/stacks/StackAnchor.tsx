/*
 * Lets the editor pick one of the anchor points for the selected stack. A stack without an anchor
 * shows the default, which is not written until a point is chosen, and without a stack nothing is
 * drawn.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import { stackAnchors } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NinePoints } from '../../style/NinePoints.tsx';
import { useStack } from './useStack.ts';
import '../appearanceTexts.ts';

/** The point of its frame from which the stack grows. */
export function StackAnchor() {
  const t = useTranslate();
  const selected = useStack();
  if (!selected) return null;
  return (
    <NinePoints
      label={t('control.studio.toolbar.anchor')}
      value={selected.stack.anchor ?? elementDefaults.stack.anchor}
      points={stackAnchors}
      onChange={(anchor) => selected.patch({ anchor })}
    />
  );
}
