import type { CustomDataCollection } from '#common/document/data/types.ts';
import { editCustomData, readTables } from '../data/customData.ts';
import { designs } from '../graphic/designs.ts';

/**
 * Some templates show values of tables that come with them. The operator gets these tables with the first change of the
 * graphic: who only looks at it leaves nothing behind. Tables that he has already stay as they are.
 */
export function bringTables(graphicId: string, tables: readonly CustomDataCollection[]): void {
  const leave = designs.subscribe(() => {
    if (!designs.get().drafts.some(({ id }) => id === graphicId)) return;
    leave();
    void addMissing(tables);
  });
}

async function addMissing(tables: readonly CustomDataCollection[]): Promise<void> {
  const own = await readTables();
  const missing = tables.filter(({ id }) => !own.some((table) => table.id === id));
  if (missing.length > 0) editCustomData([...own, ...missing]);
}
