/*
 * Checks that the list of running programs holds the Node.js that runs this test.
 */
import { basename } from 'node:path';
import { expect, test } from 'vitest';
import { processNames } from '../../src/service/league/liveries/outsideTool.ts';

test('the programs that run are known by their names', async () => {
  expect(await processNames()).toContain(basename(process.execPath));
});
