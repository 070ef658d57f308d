/*
 * Drives one writer through a row of results and counts the files it wrote. The fake viewers keep
 * every write, so an unchanged count means that the writer held back.
 */
import { expect, test } from 'vitest';
import { createResultsWriter } from './createResultsWriter.ts';

test('viewers get results again when anything that they see of them has changed', async () => {
  const row = { carIdx: 1, position: 1, lapsComplete: 9, driverName: 'A. Driver', custId: 7, dsq: false };
  const written: object[] = [];
  const viewers = { write: async (_name: string, results: object) => void written.push(results) };
  const writer = createResultsWriter();
  const countAfter = async (...rows: object[]) => {
    const sessionResults = rows.length > 0 ? [{ sessionNum: 2, kind: 'race', current: true, rows }] : [];
    await writer.write(
      { state: { subSessionId: 1, sessionNum: 2, sessionResults } } as never,
      viewers as never,
    );
    return written.length;
  };

  expect(await countAfter()).toBe(0);
  expect(await countAfter(row)).toBe(1);
  // Both are dropped before the new text is compared with the last one written, so the row counts
  // as unchanged.
  expect(await countAfter({ ...row, custId: 8, country: 'DE' }), 'which they never see').toBe(1);
  expect(await countAfter({ ...row, driverName: 'Ada Driver' })).toBe(2);
  expect(await countAfter({ ...row, driverName: 'Ada Driver', retired: true })).toBe(3);
});
