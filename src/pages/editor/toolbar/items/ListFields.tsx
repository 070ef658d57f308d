/*
 * Number fields for a selected list: how many rows it has and the gap between them. Both read the
 * selected repeater, draw nothing without one, and send their edits through the builder.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelectedElement } from '../../graphic/useSelected.ts';
import { patchList, rowsOf, setRows } from '../../lists/listEdits.ts';

export function RowsField() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('repeater');
  if (!element) return null;
  // The upper bound depends on the list itself, so it is worked out anew with each render.
  const { count, max } = rowsOf(element);
  const label = t('control.studio.toolbar.rows');
  return (
    <NumberField
      plain
      label={label}
      mark={label}
      value={count}
      min={1}
      max={max}
      onCommit={(next) => builder.change(setRows(next), 'rows')}
    />
  );
}

/**
 * No gap is stored as an absent rowGap: 8 is written as 8, but 0 becomes undefined, which reads as
 * 0 here again.
 */
export function RowGapField() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('repeater');
  if (!element) return null;
  const label = t('control.studio.toolbar.rowGap');
  return (
    <NumberField
      plain
      label={label}
      mark={label}
      value={element.rowGap ?? 0}
      min={0}
      onCommit={(px) => builder.change(patchList({ rowGap: px || undefined }), 'rowGap')}
    />
  );
}
