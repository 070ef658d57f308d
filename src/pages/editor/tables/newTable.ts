/*
 * Builds a new table for a scope, named in the user's language. Tables other than those of the
 * broadcast start without columns or rows, as their rows belong to drivers, teams or classes that
 * are added later.
 */
import type { CustomDataCollection, CustomDataScope } from '#common/document/data/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { newId } from '../doc/newId.ts';
import './tablesTexts.ts';

const names = {
  driver: 'control.myData.driverDetails',
  team: 'control.myData.teamDetails',
  class: 'control.myData.classDetails',
  broadcast: 'control.myData.broadcastText',
} as const;

/** An empty table. One of the broadcast has its row and a first text at once. */
export function newTable(scope: CustomDataScope, t: Translate): CustomDataCollection {
  const table = { id: newId('cd'), name: t(names[scope]), scope, fields: [], rows: {} };
  if (scope !== 'broadcast') return table;
  // The row below stays empty: a cell is keyed by this new id and has no value yet.
  const subtitle = { id: newId('cd'), name: t('control.myData.subtitle'), type: 'text' as const };
  return { ...table, fields: [subtitle], rows: { broadcast: {} } };
}
