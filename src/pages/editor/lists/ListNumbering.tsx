/*
 * Tells whether the rows of a list show the place and value that match its order, and offers to
 * change the rows where they don't. `numberingOf` makes the comparison, and the panel turns its
 * result into notes and buttons. Numbering the rows takes two steps in a fixed order: `withPlace`
 * first gets a place field into the saved custom data, and only then does one document change make
 * the row read it. If the first step fails, the document stays as it was and a message appears.
 */
import { useState } from 'react';
import { findCustomField } from '#common/document/data/readCustomField.ts';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { editCustomData, saveCustomData, useTables } from '../data/customData.ts';
import { customData, type Tables } from '../data/customDataStore.ts';
import { activeElement } from '../doc/elements.ts';
import { newId } from '../doc/newId.ts';
import { rowFull } from '../doc/place/addElements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { fieldName } from '../values/valueNames.ts';
import { changeLists } from './listEdits.ts';
import { type Numbering, numberingOf, numberRows, showOrderValue } from './numberRows.ts';
import { addPlaceField } from './tablePlace.ts';
import './listTexts.ts';

/** Whether the rows tell the order that the list has, and one key that makes them do so. */
export function ListNumbering({ element }: { element: RepeaterElement }) {
  const tables = useTables();
  const numbering = numberingOf(element, tables);
  // No result from `numberingOf` means no panel at all. Otherwise its fields are spread into
  // single props, which `Panel` gathers again with its rest parameter.
  return numbering && <Panel element={element} tables={tables} {...numbering} />;
}

interface Props extends Numbering {
  element: RepeaterElement;
  tables: Tables;
}

function Panel({ element, tables, ...numbering }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const [failed, setFailed] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const { order, otherPlace, otherPlaceIn, otherValue, isNumbered } = numbering;
  // Nothing is found when the list is ordered by something other than a custom field, or by a
  // custom field that the tables no longer hold.
  const found = findCustomField(order.binding, tables);
  // A key that parses as a custom field but has no match in the tables gets the "unavailable"
  // text; other bindings are named by `fieldName`.
  const nameOf = (binding: DataBinding) =>
    parseCustomFieldKey(binding.field) && !findCustomField(binding, tables)
      ? t('control.builder.customList.fieldUnavailable')
      : fieldName(binding, tables, t);
  const field = found?.field.name ?? nameOf(order.binding);
  const table = found?.collection.name ?? '';
  const value = otherValue ? nameOf(otherValue) : '';

  const number = async () => {
    setFailed(false);
    setBusy(true);
    // Saving takes time, so the document and the selection may both have changed by the next
    // lines. That is why the list is looked up again by its id inside the change.
    const next = await withPlace(t('control.builder.customList.placeName', { field }), order);
    setBusy(false);
    if (!next) return setFailed(true);
    builder.change((doc) => {
      // Meanwhile something else may be selected.
      const selection = { ids: [element.id] };
      const list = activeElement(doc, selection);
      // The list may have been deleted during the wait; returning the same document then leaves it
      // unchanged.
      if (list?.type !== 'repeater') return doc;
      const layerName = t('control.builder.customList.placeLayer');
      // `next.tables` has to be used here, since `tables` still dates from the render in which the
      // button was pressed and may lack the new place field.
      const row = numberRows(list, next.tables, next.key, () => newId('dataText'), layerName);
      // Without a row from `numberRows`, the change answers with `rowFull` in place of a document.
      if (!row) return rowFull;
      // The new row is put into the list before `showOrderValue` sees it, so place and value
      // arrive together in one change.
      return changeLists((one) => ({ ...one, row: showOrderValue({ ...one, row }, next.tables) }))(
        doc,
        selection,
      );
    });
  };

  // Conditions that don't hold leave false or undefined in the array, which the filter drops. The
  // "numbered" note appears only if the rows show no other value, so it can't stand beside the
  // warning about one.
  const notes = [
    otherPlace &&
      t(`control.builder.customList.${otherPlaceIn === 'text' ? 'placeWarn' : 'placeRulesWarn'}`, {
        field,
        place: nameOf(otherPlace),
      }),
    otherValue && t('control.builder.customList.valueWarn', { field, value }),
    isNumbered &&
      !otherValue &&
      `${t('control.builder.customList.numbered', { field })} ${t('control.builder.customList.numberedRules')}`,
  ].filter(Boolean);
  // Only an order by a custom field from a collection of scope 'driver' can be numbered from here.
  const canNumber = !isNumbered && found?.collection.scope === 'driver';
  // This hint needs no test in the return below: it requires `otherPlace`, which has already added
  // a note.
  const needsLeague = !isNumbered && !found && otherPlace;
  if (notes.length === 0 && !canNumber) return null;
  return (
    <PanelSection className="li-section" title={t('control.builder.customList.numbering')}>
      {notes.map((note) => (
        <p key={String(note)} className="ui-section-hint" role="status">
          {note}
        </p>
      ))}
      {isNumbered && otherValue && (
        <Button
          size="s"
          onClick={() =>
            builder.change(changeLists((list) => ({ ...list, row: showOrderValue(list, tables) })))
          }
        >
          {t('control.builder.customList.showValue', { field })}
        </Button>
      )}
      {canNumber && (
        <>
          <Button size="s" busy={isBusy} onClick={() => void number()}>
            {t(`control.builder.customList.${otherValue ? 'numberRowsAndValue' : 'numberRows'}`, { field })}
          </Button>
          <p className="ui-section-hint">
            {t('control.builder.customList.numberRowsHelp', { field, table })}
            {otherValue && ` ${t('control.builder.customList.numberRowsValueHelp', { field, value })}`}
          </p>
        </>
      )}
      {needsLeague && (
        <p className="ui-section-hint">{t('control.builder.customList.numberRowsNeedsLeague')}</p>
      )}
      {failed && <Message>{t('control.builder.customList.numberRowsFailed', { table })}</Message>}
    </PanelSection>
  );
}

/** The place as a field that the service has: rows that read another one would be empty on air. */
async function withPlace(name: string, order: Numbering['order']) {
  // Kept for the rollback further down; with no working tables yet, it starts from an empty list.
  const before = customData.get().working ?? [];
  const place = addPlaceField(before, order, name, () => newId('cd'));
  // Covers two cases: no place could be made, which the caller reports as a failure, and a place
  // that needed no adding, which is returned without saving.
  if (!place?.added) return place;
  editCustomData(place.tables);
  if (await saveCustomData()) return place;
  // A failed save is undone only if the working tables are still the very object set above. If
  // they have been edited since, putting `before` back would wipe out that later edit.
  if (customData.get().working === place.tables) editCustomData(before);
  return null;
}
