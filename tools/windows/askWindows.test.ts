/*
 * Asks the running Windows for its processes and the user's folders, through the functions that
 * the service uses.
 */
import { existsSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';
import { processNames } from '../../src/service/league/liveries/outsideTool.ts';
import { userFolder } from '../../src/service/lib/userFolder.ts';

test('the programs that run are known by their names', async () => {
  expect(await processNames()).toContain(basename(process.execPath));
});

test.each(['documents', 'downloads'] as const)('Windows tells where the %s lie', async (kind) => {
  // Any path will do, as long as it exists.
  expect(await userFolder(kind)).toSatisfy(existsSync);
});
