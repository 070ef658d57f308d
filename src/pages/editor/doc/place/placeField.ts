// Brings a field of the operator's own tables into the graphic.
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import { patched } from '#common/lib/patched.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { car } from '#common/templates/kit/data.ts';
import { type Box, dash, element, panel, standings, text, value } from '#common/templates/kit/elements.ts';
import type { Edit, Edited } from '../edit.ts';
import { activeElement, changeElements, type Selection } from '../elements.ts';
import { newId } from '../newId.ts';
import { addElements } from './addElements.ts';
import type { Spot } from './spot.ts';

/** "add": as an element of its own; "replace": in the selected one; "table": the drivers in the order of the field. */
export type FieldPlace = 'add' | 'replace' | 'table';

export interface FieldToPlace {
  /**
   * Both ids go into the binding key, so the field has to come from this table; nothing here
   * checks that.
   */
  readonly table: CustomDataCollection;
  readonly field: CustomDataField;
  /** The column in which the table has the names of drivers itself. */
  readonly names?: CustomDataField | undefined;
}

/** Refused with the reason where the field can't stand there. */
export const placeCustomDataTable =
  (place: FieldPlace, of: FieldToPlace, t: Translate, spot: Spot = {}): Edit =>
  (doc, selection) => {
    // This branch comes before the type check because a ranking accepts booleans and refuses
    // images, unlike the other places. The selection isn't passed on, so a locked list doesn't
    // stop it.
    if (place === 'table') return rankedDrivers(doc, of, t, spot);
    const { type, name } = of.field;
    if (type !== 'text' && type !== 'number' && type !== 'image') return refuse('unsupportedType');
    // A listId that matches no element passes the lock check, but the binding below still refers
    // to the row.
    const list = doc.elements.find(({ id }) => id === selection.listId);
    if (list?.locked) return { refused: 'control.builder.dataFieldLocked' };
    const inRow = selection.listId !== undefined;
    // Broadcast tables have no car to select, so they bind to the session. Every other scope binds
    // to a car: that of the row when a list is named, otherwise the focused one.
    const binding: DataBinding =
      of.table.scope === 'broadcast'
        ? { scope: 'session', field: keyOf(of) }
        : { scope: 'car', selector: { type: inRow ? 'row' : 'focused' }, field: keyOf(of) };
    if (place === 'replace') return withField(doc, selection, binding, of.field);
    // Caps the default size at the graphic's own: in a 300 × 150 graphic, a 320 × 180 image frame
    // becomes 300 × 150.
    const frame = (w: number, h: number): Box => [0, 0, Math.min(doc.box.w, w), Math.min(doc.box.h, h)];
    const made =
      type === 'image'
        ? element('image', newId('image'), frame(320, 180), { name, binding, fit: 'contain' })
        : value(
            newId('dataText'),
            frame(320, 48),
            binding,
            { font: [Math.min(32, doc.box.h), 700], ink: 'text' },
            { name, ...dash },
          );
    return addElements([made], spot)(doc, selection);
  };

const refuse = (reason: string): Edited => ({ refused: `control.myData.place.${reason}` });

/**
 * Shared by single fields, ranked values and the names column, so all of them build their keys the
 * same way.
 */
const keyOf = ({ table, field }: FieldToPlace) =>
  customFieldKey({ type: field.type, collectionId: table.id, fieldId: field.id });

function withField(
  doc: GraphicDoc,
  selection: Selection,
  binding: DataBinding,
  { type, name: fieldName }: CustomDataField,
): Edited {
  const target = activeElement(doc, selection);
  const isPicture = type === 'image';
  // Having no active element gives the same refusal as having one of the wrong type.
  if (target?.type !== (isPicture ? 'image' : 'dataText'))
    return refuse(isPicture ? 'selectImage' : 'selectDataText');
  if (target.locked) return { refused: 'control.builder.dataFieldLocked' };
  // These settings belonged to the previous content. They are listed as undefined because leaving
  // them out of the patch would not mention them at all.
  const change = isPicture
    ? { source: undefined, animation: undefined }
    : { ...dash, format: undefined, prefix: undefined, suffix: undefined };
  // Narrowing the ids to the target keeps other selected elements out of the change, while the
  // spread keeps the listId. An element that already has a name keeps it, and the field's name
  // only fills a gap.
  return changeElements(doc, { ...selection, ids: [target.id] }, (one) =>
    patched(one, { name: one.name ?? fieldName, binding, ...change }),
  );
}

/**
 * The panels in the rows are 44 high, which leaves a gap of 4 between them.
 */
const ROW_HEIGHT = 48;
/** Smaller graphics grow for it. */
const rows = 6;
const w = 600;

/**
 * Builds a heading and a list whose rows show a driver's name beside the field's value, then adds
 * both in one edit.
 */
function rankedDrivers(doc: GraphicDoc, of: FieldToPlace, t: Translate, spot: Spot): Edited {
  const { table, field, names } = of;
  // Besides the type check, this decides the sorting: numbers run from high to low and include
  // absent entries, while text and booleans run upwards without that option. It also picks the
  // text for an empty list.
  const isNumber = field.type === 'number';
  if (table.scope !== 'driver' || !(isNumber || field.type === 'text' || field.type === 'boolean'))
    return refuse('tableFieldType');
  // The same binding fills the value cell and orders the list, so the order follows the value on
  // show.
  const ofRow = { scope: 'car', selector: { type: 'row' }, field: keyOf(of) } as const;
  const nameOf = names ? { ...ofRow, field: keyOf({ table, field: names }) } : car('row', 'driverName');
  // With a width of 600 this is 348. The name cell runs from 8 to 340 and the value cell from 348
  // to 592, which leaves a margin of 8 at both ends.
  const nameWidth = Math.round(0.58 * w);
  const row = [
    panel(newId('panel'), [0, 0, w, 44], { background: 'panel', radius: 4 }),
    value(
      newId('dataText'),
      [8, 10, nameWidth - 16, 28],
      nameOf,
      { ink: 'text', font: [20] },
      { name: t('control.myData.place.driverLayer'), ...dash },
    ),
    value(
      newId('dataText'),
      [nameWidth, 10, w - nameWidth - 8, 28],
      ofRow,
      { ink: 'accent', font: [20, 700], align: 'right' },
      { name: field.name, ...dash },
    ),
  ];
  // The list has to stay last, because the selection at the end keeps only the last added id. It
  // starts at 48, below the 44 high heading, and six rows of 48 make it 288 high.
  const made: GraphicElement[] = [
    text(
      newId('text'),
      [0, 0, w, 44],
      field.name,
      { background: 'panel', ink: 'accent', font: [22, 800], padding: 8 },
      { name: t('control.myData.place.tableHeading') },
    ),
    standings(newId('repeater'), [0, ROW_HEIGHT, w, ROW_HEIGHT * rows], [rows, ROW_HEIGHT], row, {
      name: t('control.myData.place.tableName', { name: field.name }),
      emptyText: t(`control.myData.place.${isNumber ? 'noDrivers' : 'noMatchingDrivers'}`),
      list: {
        type: 'customData',
        binding: ofRow,
        direction: isNumber ? 'desc' : 'asc',
        ...(isNumber && { includeAbsent: true }),
      },
    }),
  ];
  // The fresh selection carries no listId, so a list the user is working in has no say in where
  // these elements go. A result without a selection, such as a refusal, is returned unchanged.
  const added = addElements(made, spot)(doc, { ids: [] });
  // The list is what is set next.
  return 'selection' in added ? { ...added, selection: { ids: added.selection.ids.slice(-1) } } : added;
}
