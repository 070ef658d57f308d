/*
 * Shows the keys that put a column into the open graphic. Each press builds a change with
 * placeCustomDataTable and hands it to the builder; the column's type and the table's scope decide
 * which keys there are.
 */
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { nameColumnField } from '../../data/driverNames.ts';
import { type FieldPlace, placeCustomDataTable } from '../../doc/place/placeField.ts';
import type { BuilderController } from '../../graphic/builder.ts';
import { canvasPlace } from '../../graphic/canvasPlace.ts';
import { windowDialog } from '../../state/windowDialog.ts';

interface Props {
  builder: BuilderController;
  table: CustomDataCollection;
  field: CustomDataField;
}

/** Brings a column into the graphic that is open. */
export function PlaceKeys({ builder, table, field }: Props) {
  const t = useTranslate();
  const { type } = field;
  const place = (how: FieldPlace) => {
    // The name column goes along, whichever column is placed.
    const of = { table, field, names: nameColumnField(table) };
    // The place on the canvas is read at the press, not when the keys are drawn.
    const isPlaced = builder.change(placeCustomDataTable(how, of, t, canvasPlace.get()));
    // The canvas shows what has come; a refusal is told above it, too.
    if (isPlaced) windowDialog.set(null);
  };
  const isShown = type === 'text' || type === 'number' || type === 'image';
  // A ranked table needs rows that belong to drivers. A boolean column of such a table gets this
  // key alone, an image only the other two, and a colour none, so nothing is drawn for it.
  const isRanked = table.scope === 'driver' && (type === 'text' || type === 'number' || type === 'boolean');
  if (!isShown && !isRanked) return null;
  return (
    <div className="mydata-keys">
      {isShown && (
        <>
          <Button onClick={() => place('add')}>{t('control.myData.editor.addToOverlay')}</Button>
          <Button onClick={() => place('replace')}>{t('control.myData.editor.useInLayer')}</Button>
        </>
      )}
      {isRanked && <Button onClick={() => place('table')}>{t('control.myData.editor.createTable')}</Button>}
    </div>
  );
}
