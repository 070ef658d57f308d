// The first line of tables from outside: a file and a feed find the same columns.
import type { CustomDataScope } from './types.ts';

/** What the column is called that says whom a row is about. The first name is the one that exports write. */
export const keyHeads: Readonly<Record<CustomDataScope, readonly string[]>> = {
  broadcast: [],
  driver: ['custid', 'customerid', 'iracingid', 'memberid', 'id'],
  team: ['team', 'teamname'],
  class: ['class', 'classid'],
};

export function normaliseHeader(header: string): string {
  return header.toLowerCase().replace(/[\s_-]/g, '');
}
