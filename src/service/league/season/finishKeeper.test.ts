import { afterEach, expect, test, vi } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { defaultHubMeta } from '../../race/hubMeta.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RaceFinish } from '../championships/contracts.ts';
import { FINISH_SETTLED_MS } from './constants.ts';
import { createFinishKeeper } from './finishKeeper.ts';
import { createWaitingFinishes } from './waitingFinishes.ts';

afterEach(() => vi.useRealTimers());

test('a sheet gets the places that stand: with each correction they have their time anew', () => {
  vi.useFakeTimers();
  const log = { info() {}, warn() {} };
  const sent: RaceFinish[] = [];
  const hub = { meta: defaultHubMeta, publisher: { latestState: () => null }, setRuntimeMeta() {} };
  const keeper = createFinishKeeper({
    runtime: () => ({ hub }) as unknown as AppRuntime,
    settings: { getActiveChampionshipId: () => 'cup', getActiveDataScope: () => 'default' },
    linkOf: () => null,
    league: { hold() {}, retryNow() {} },
    sheets: () => ({
      wantsRaces: () => true,
      raceOver: async (race) => sent.push(race) > 0,
      pushNow: vi.fn(),
    }),
    waiting: createWaitingFinishes(tempFolder(), log, () => true),
    keep() {},
    log,
  });
  const field = (...positions: number[]) => ({
    ...{ subSessionId: 7, sessionNum: 2, label: 'Race' },
    cars: positions.map((position, carIdx) => simCar(carIdx, { position, classPosition: position })),
  });
  keeper.take(field(1, 2));
  vi.advanceTimersByTime(FINISH_SETTLED_MS - 1000);
  keeper.follow(field(2, 1));
  vi.advanceTimersByTime(FINISH_SETTLED_MS - 1000);
  expect(sent).toEqual([]);
  vi.advanceTimersByTime(1000);
  const places = sent.map(({ finish }) =>
    finish.rows.map(({ carNumber, finishPos }) => [carNumber, finishPos]),
  );
  expect(places).toEqual([expect.arrayContaining([['2', 1]])]);
});
