// What live values are called, and whose they are: "Car in picture", "Gap ahead".
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { triggerSnapshotField } from '#common/domain/data/other.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { type SubjectId, subjectKind, subjectOfBinding } from './subjects.ts';
import './valueTexts.ts';

/**
 * The text key is built from the id, so each subject needs an entry of its own: "championshipRow"
 * is looked up as control.builder.subject.championshipRow.
 */
export function subjectName(id: SubjectId, t: Translate): string {
  return t(`control.builder.subject.${id}`);
}

/** "P3", "#24", "Car ahead". */
export function selectorLabel(selector: CarSelector | undefined, t: Translate): string {
  switch (selector?.type) {
    case 'row':
      return t('control.builder.who.row');
    case 'byPosition':
      return t('control.builder.who.position', { n: selector.position });
    case 'byClassPosition':
      return t('control.builder.who.classPosition', { n: selector.position });
    case 'byCarNumber':
      // `||` rather than `??`: an empty number, not just a missing one, has to show as "?".
      return t('control.builder.who.carNumber', { num: selector.carNumber || '?' });
    case 'byCarIdx':
      return t('control.builder.who.carSlot', { n: selector.carIdx });
    default:
      // A missing or unknown selector ends here too and is named as "focused". "focusedAhead" with
      // `inClass` becomes "focusedAheadClass", so it doesn't share the name of the plain one.
      return subjectName(subjectKind(selector), t);
  }
}

/** Whose value the binding reads. */
export function subjectLabel(binding: DataBinding, t: Translate): string {
  const { scope, selector, field } = binding;
  // Has to come before the switch: fields of a broadcast table are bound with the scope "session"
  // and would be called the session's. Those of other tables have the scope "car" and are named by
  // their selector below.
  if (parseCustomFieldKey(field) && scope === 'session') return subjectName('league', t);
  switch (scope) {
    case 'car':
      return selectorLabel(selector, t);
    case 'championship':
      // Values of the championship as a whole are bound without a selector; those of one of its
      // rows carry one.
      return selector ? selectorLabel(selector, t) : t('control.builder.who.championship');
    case 'item':
    case 'listRow':
      return t('control.builder.who.row');
    case 'focusedTelemetry':
      return subjectName('focused', t);
    default:
      return subjectName(subjectOfBinding(binding), t);
  }
}

/** "Standings / Nickname" for a field of the operator's own tables. */
export function fieldName(
  { scope, field }: Pick<DataBinding, 'scope' | 'field'>,
  tables: readonly CustomDataCollection[],
  t: Translate,
): string {
  // A field that the catalogue doesn't know is shown by its raw key, so a name is never empty for
  // want of a point.
  const point = findDataPoint(scope, field);
  return point ? pointName(point, tables, t) : field;
}

export function pointName(
  { key, labelKey }: Pick<DataPoint, 'key' | 'labelKey'>,
  tables: readonly CustomDataCollection[],
  t: Translate,
): string {
  const own = parseCustomFieldKey(key);
  if (own) {
    const table = tables.find(({ id }) => id === own.collectionId);
    const field = table?.fields.find(({ id }) => id === own.fieldId);
    // When the table or the field isn't among `tables`, the general label of the point has to do.
    return table && field ? `${table.name} / ${field.name}` : t(labelKey);
  }
  const kept = triggerSnapshotField(key);
  if (kept === undefined) return t(labelKey);
  // "driver" is named by the text of dataPoint.car.driverName; a key that isn't in `keptNames`
  // goes into the label as it was written.
  const nameKey = keptNames[kept];
  return t(labelKey, { key: nameKey ? t(nameKey) : kept });
}

/** What the ready-made popups keep from their moment. Operators write the names of their own. */
const keptNames: Readonly<Record<string, string | undefined>> = {
  class: 'dataPoint.car.className',
  driver: 'dataPoint.car.driverName',
  number: 'dataPoint.car.carNumber',
  time: 'dataPoint.trigger.time',
  overtaker: 'control.builder.subject.lastOvertaker',
  overtaken: 'control.builder.subject.lastOvertaken',
};
