/*
 * Renders a small probe component under an overridden live payload and reads back, as text, what
 * the lookup of useEntries finds for three ids: the driver now in the car, a team-mate who stands
 * only in the session's bests, and an id that neither topic has.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useEntries } from './useEntries.ts';

const { standings, session } = demoTopicPayload;
const [car] = standings.cars as [StandingsCar];

function Entries({ of }: { of: readonly number[] }) {
  const findEntry = useEntries();
  return of.map((custId) => {
    const { driverName, country, carNumber } = findEntry(custId) ?? {};
    return <p key={custId}>{[driverName, country, carNumber].join()}</p>;
  });
}

test('who has handed over his car keeps it, and his country', () => {
  const driver = { carIdx: car.carIdx, carNumber: '7', bestLapSec: 90, atLap: 3 };
  const live = {
    ...demoTopicPayload,
    standings: { cars: [{ ...car, carNumber: '7', custId: 11, driverName: 'Now', country: 'DE' }] },
    session: { ...session, driverBests: [{ ...driver, custId: 12, driverName: 'Before', country: 'BR' }] },
  };
  const { host } = show(
    <LiveDataOverrideContext value={live}>
      <Entries of={[11, 12, 13]} />
    </LiveDataOverrideContext>,
  );
  // 12 isn't in the standings: his carIdx leads to the car, which lends the number 7, while his
  // own name and country replace those of 11. 13 gives null, hence three empty fields.
  expect([...host.children].map(({ textContent }) => textContent)).toEqual(['Now,DE,7', 'Before,BR,7', ',,']);
});
