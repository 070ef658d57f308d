/*
 * Offers the binding of the selected data text in a picker and writes the picked value into the
 * graphic as one change.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { patchElements } from '../doc/elements.ts';
import { valuePatch } from '../doc/valuePatch.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useListOfRow, useSelected } from '../graphic/useSelected.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';

/** What the selected text shows: "Car in picture › Driver name". Another value can be chosen there. */
export function DataChip() {
  const t = useTranslate();
  const builder = useBuilder();
  // With several elements selected the last one counts; if that isn't a data text, the chip is not
  // drawn.
  const element = useSelected().elements.at(-1);
  const list = useListOfRow();
  if (element?.type !== 'dataText') return null;
  return (
    <BindingPicker
      label={t('control.studio.toolbar.data')}
      binding={element.binding}
      list={list}
      onPick={(picked) => builder.change(patchElements(valuePatch(element, picked)))}
    />
  );
}
