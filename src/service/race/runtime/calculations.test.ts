/*
 * Checks that a calculated field takes its value from the running race. Custom data with one field
 * bound to a source key goes into the hub, and the published values are compared, driver by
 * driver, with the positions in the latest state.
 */
import { expect, test } from 'vitest';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import type { LiveCustomData } from '../../../common/document/data/types.ts';
import { isPlaced } from '../../../common/domain/enums.ts';

test("the operator's calculated fields follow the race", async () => {
  const { runtime, mock } = await openRuntime();
  const { hub } = runtime;
  const source = (key: string) => ({ kind: 'source', key });
  const data: LiveCustomData = {
    revision: 3,
    collections: [
      {
        id: 'cd-d',
        name: 'Drivers',
        scope: 'driver',
        fields: [
          {
            id: 'cd-p',
            name: 'Place',
            type: 'number',
            unit: 'count',
            calculation: source('driver.position'),
          },
        ],
        rows: {},
      },
    ],
  };
  mock.advance(60);
  hub.setCustomData(data);
  const snapshot = hub.publisher.snapshot('calculatedData')?.payload;
  const cars = hub.publisher.latestState()?.cars.filter(({ position }) => isPlaced(position)) ?? [];
  // Without this an empty list would let the loop below pass with nothing compared.
  expect(cars.length).toBeGreaterThan(10);
  expect(snapshot?.definitionRevision).toBe(3);
  for (const { custId, position } of cars)
    expect(snapshot?.values['cd-d']?.[custId]?.['cd-p']).toEqual({ value: position });
});
