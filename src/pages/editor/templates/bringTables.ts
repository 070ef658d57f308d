import equal from 'fast-deep-equal';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { editCustomData, readTables } from '../data/customData.ts';
import { mergeCustomDataCollections } from '../data/foreignTables.ts';
import { designs } from '../graphic/designs.ts';

/**
 * Some templates show values of tables that come with them. The operator gets these tables with the first change of the
 * graphic: who only looks at it leaves nothing behind. Tables that he has already get the columns that they lack.
 */
export function bringTables(graphicId: string, tables: readonly CustomDataCollection[]): void {
  const leave = designs.subscribe(() => {
    if (!designs.get().drafts.some(({ id }) => id === graphicId)) return;
    leave();
    void readTables().then((own) => {
      const next = withTables(own, tables);
      if (!equal(next, own)) editCustomData(next);
    });
  });
}

type Tables = readonly CustomDataCollection[];

/** What can't join a table of the operator's stays out, and nothing of his changes. */
export function withTables(own: Tables, brought: Tables): Tables {
  return brought.reduce((tables, one) => {
    const merged = mergeCustomDataCollections(tables, [one]);
    return merged.ok ? merged.tables : tables;
  }, own);
}
