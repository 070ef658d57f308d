/*
 * Turns one change into a translated line. The kind of change is also the end of the text key, so
 * a new kind needs a text of that name. Kinds without names or counts end in the default case.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { type Language, pluralText } from '../../../core/texts/translate.ts';
import type { CustomDataChange } from './customDataChanges.ts';
import './liveTexts.ts';

const rowWords = { added: 'rowsAdded', changed: 'rowsChanged', removed: 'rowsRemoved' } as const;

/** One line of what viewers will see. */
export function customDataChangeText(change: CustomDataChange, t: Translate, language: Language): string {
  const key = `control.myData.changes.${change.kind}`;
  const counted = (name: string, count: number, vars = {}) =>
    pluralText(language, count, { one: `${name}.one`, other: `${name}.other` }, vars);
  switch (change.kind) {
    case 'tableRenamed':
      return t(key, { from: change.from, to: change.to });
    case 'fieldsAdded':
    case 'fieldsRemoved':
    case 'fieldsChanged':
      return counted(key, change.names.length, { table: change.table, names: change.names.join(', ') });
    case 'values':
      return t(key, { table: change.table, names: change.names.join(', ') });
    case 'rows': {
      // Counts of zero are dropped: 2 added, 0 changed and 1 removed give two parts, "2 rows
      // added, 1 row removed".
      const parts = (['added', 'changed', 'removed'] as const)
        .filter((part) => change[part] > 0)
        .map((part) => counted(`control.myData.changes.${rowWords[part]}`, change[part]));
      return t(key, { table: change.table, parts: parts.join(', ') });
    }
    default:
      return t(key, { table: change.table });
  }
}
