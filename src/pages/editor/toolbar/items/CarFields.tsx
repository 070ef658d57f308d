/*
 * Two number fields for a selected `sectors` element: how many segments it has and how wide the
 * gap between them is. Both read the element through `useSelectedElement`, draw nothing without
 * one, and send each commit to the builder as a patch with a mark of its own.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelectedElement } from '../../graphic/useSelected.ts';

/**
 * Shown where the element sets no value of its own. Showing them writes nothing; the element gets
 * a value only on commit.
 */
const { segments: usualSegments, gap: usualGap } = elementDefaults.sectors;

/** How many sectors are drawn. */
export function SegmentsField() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('sectors');
  if (!element) return null;
  const label = t('control.studio.toolbar.segments');
  return (
    <NumberField
      plain
      label={label}
      mark={label}
      value={element.segments ?? usualSegments}
      min={1}
      onCommit={(segments) => builder.change(patchElements({ segments }), 'segments')}
    />
  );
}

/**
 * A gap of 0 is a value like others: `??` doesn't replace it with the usual one.
 */
export function SegmentGapField() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('sectors');
  if (!element) return null;
  return (
    <NumberField
      plain
      label={t('control.studio.toolbar.segmentGap')}
      mark={<Icon name="spacing-horizontal" size={14} />}
      value={element.gap ?? usualGap}
      min={0}
      onCommit={(gap) => builder.change(patchElements({ gap }), 'gap')}
    />
  );
}
