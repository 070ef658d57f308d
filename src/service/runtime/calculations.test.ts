/*
 * Runs a whole runtime on the mock simulator and checks that custom tables reach what the hub
 * publishes. The first test hands the tables to the hub directly and compares the calculated
 * values with the cars of the latest state. The second sends them through `onLive`, the way a
 * change of league does, and looks at the championship as well.
 */
import { expect, test } from 'vitest';
import type { LiveCustomData } from '#common/document/data/types.ts';
import { isPlaced } from '#common/domain/enums.ts';
import { listeners } from '#common/lib/listeners.ts';
import { openRuntime } from '../../../tests/lib/openRuntime.ts';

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
  // Without this check an empty field would pass, as the loop below would have nothing to compare.
  expect(cars.length).toBeGreaterThan(10);
  expect(snapshot?.definitionRevision).toBe(3);
  for (const { custId, position } of cars)
    expect(snapshot?.values['cd-d']?.[custId]?.['cd-p']).toEqual({ value: position });
});

test('the tables of another league go on air with its championships', async () => {
  const { subscribe, emit } = listeners<LiveCustomData>();
  const { runtime } = await openRuntime({
    customData: { live: () => null, onLive: subscribe, onDraft: () => () => {} },
  });
  const { hub, settings } = runtime;
  const id = settings.createChampionship('Cup');
  // Nothing is awaited after this, so the tables and the championship must both be in place when
  // `emit` returns.
  emit({ revision: 7, collections: [] });
  expect(hub.publisher.snapshot('customData')?.payload.revision).toBe(7);
  expect(hub.meta.championshipId).toBe(id);
});
