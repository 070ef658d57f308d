/*
 * Checks when a finish goes to a league's sheet and which league a race belongs to once another
 * has come on air. Each test builds an evening: a real keeper and real waiting finishes in a
 * temporary folder, around a stubbed hub, settings and sheet. The races are then played through
 * flag, take and follow, in the order in which the service would meet them. No championship has a
 * link to an official season, so finishes go to the waiting list and, where one is wanted, to the
 * sheet.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { defaultHubMeta } from '../../race/hubMeta.ts';
import type { PendingFinish } from '../../race/store/pendingFinishStore.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RaceFinish } from '../championships/contracts.ts';
import { FINISH_SETTLED_MS } from './constants.ts';
import { createFinishKeeper } from './finishKeeper.ts';
import { createWaitingFinishes } from './waitingFinishes.ts';

// Runs after a failed test too, so fake time never leaks into the next one.
afterEach(() => vi.useRealTimers());

/**
 * A number above 0 is needed: captureFinish keeps no race without one.
 */
const CHEQUERED = { subSessionId: 7, sessionNum: 2, label: 'Race' };

/** An evening with the operator's own championships, and a sheet if he wants one. */
function evening({
  sheet,
  kept = [],
  dataScope = 'default',
}: {
  sheet?: (race: RaceFinish) => void;
  kept?: readonly PendingFinish[];
  dataScope?: string;
} = {}) {
  const log = { info() {}, warn() {} };
  // Read anew at each call of the settings below, so a test changes the league on air by assigning
  // to this object.
  const onAir = { championshipId: 'cup', dataScope };
  const hub = {
    meta: { ...defaultHubMeta, subsessionFinishes: kept },
    publisher: { latestState: () => null },
    // Does nothing, so the hub's meta stays as it began. What is captured reaches the test through
    // keep alone.
    setRuntimeMeta() {},
  };
  const waiting = createWaitingFinishes(tempFolder(), log, () => true);
  const keeper = createFinishKeeper({
    runtime: () => ({ hub }) as unknown as AppRuntime,
    settings: {
      getActiveChampionshipId: () => onAir.championshipId,
      getActiveDataScope: () => onAir.dataScope,
    },
    // Without a link, take puts the race on the waiting list instead of handing it to the league.
    linkOf: () => null,
    league: { hold() {}, retryNow() {} },
    sheets: () => ({
      wantsRaces: () => sheet !== undefined,
      raceOver: async (race) => {
        sheet?.(race);
        return true;
      },
      pushNow: vi.fn(),
    }),
    waiting,
    keep(finishes) {
      kept = finishes;
    },
    log,
  });
  // kept is a function because keep replaces the list later; the value itself would be the one
  // from the start.
  return { keeper, onAir, waiting, kept: () => kept, countedOnAir: () => keeper.finishesOnAir(kept).length };
}

test('a sheet gets the places that stand: with each correction they have their time anew', () => {
  // Must come before take, which starts the timer that is to be faked.
  vi.useFakeTimers();
  const sent: RaceFinish[] = [];
  const { keeper } = evening({ sheet: (race) => sent.push(race) });
  const field = (...positions: number[]) => ({
    ...CHEQUERED,
    cars: positions.map((position, carIdx) => simCar(carIdx, { position, classPosition: position })),
  });
  keeper.take(field(1, 2));
  vi.advanceTimersByTime(FINISH_SETTLED_MS - 1000);
  keeper.follow(field(2, 1));
  // The correction came at 29 s and started the 30 s anew, so at 58 s nothing has been sent yet.
  // The next second makes it 59 s, and the sheet gets the race.
  vi.advanceTimersByTime(FINISH_SETTLED_MS - 1000);
  expect(sent).toEqual([]);
  vi.advanceTimersByTime(1000);
  const places = sent.map(({ finish }) =>
    finish.rows.map(({ carNumber, finishPos }) => [carNumber, finishPos]),
  );
  // One outer element: the race was sent once, with the second car in the first place that the
  // correction gave it.
  expect(places).toEqual([expect.arrayContaining([['2', 1]])]);
});

test('a race is that of the league on air at the flag, with its names and classes, also when another is up before the last car is in', () => {
  const { keeper, onAir, waiting, countedOnAir, kept } = evening();
  /** Places, and how the league on air calls drivers and classes. */
  const field = (league: string, places: number[], classIds: number[]) => ({
    ...CHEQUERED,
    cars: places.map((position, carIdx) =>
      simCar(carIdx, {
        ...{ position, classPosition: 1, driverName: `${league} ${carIdx}`, classId: classIds[carIdx] ?? 0 },
        className: `${league} class ${classIds[carIdx]}`,
      }),
    ),
  });
  // Here the keeper notes the league on air and its field. The take below has the same race key,
  // so it uses this note and not the league that is up by then.
  keeper.flag(field('Granite', [1, 2, 3], [1, 2, 2]));
  Object.assign(onAir, { championshipId: 'other', dataScope: 'tidal' });
  keeper.take(field('Tidal', [1, 3, 2], [5, 5, 5]));
  keeper.follow(field('Tidal', [2, 3, 1], [5, 5, 5]));
  const rows = waiting.all().map(({ race: { finish }, ...owner }) => ({
    ...owner,
    rows: finish.rows.map((row) => [row.driverName, row.carClass, row.finishPos, row.classPos]),
  }));
  // Places are from the last correction, [2, 3, 1], names and classes from the flag. Cars 2 and 1
  // share class 2 and become first and second in it; car 0 is alone in class 1. The class places
  // are counted anew, as each car came in with 1.
  expect(rows).toEqual([
    {
      ...{ championshipId: 'cup', dataScope: 'default' },
      rows: [
        ['Granite 2', 'Granite class 2', 1, 1],
        ['Granite 0', 'Granite class 1', 2, 1],
        ['Granite 1', 'Granite class 2', 3, 2],
      ],
    },
  ]);
  expect(countedOnAir()).toBe(0);
  const cooldown = { ...CHEQUERED, racePhase: 'cooldown' as const };
  expect(keeper.isOfOtherLeague(cooldown)).toBe(true);
  // A new keeper has seen no race, as after a restart, and has to find the owner in the kept
  // finishes.
  expect(evening({ kept: kept(), dataScope: 'tidal' }).keeper.isOfOtherLeague(cooldown)).toBe(true);
  // The next race is the next league's, also without a number of its own.
  expect(keeper.isOfOtherLeague({ ...cooldown, racePhase: 'racing' })).toBe(false);
  // Another session number makes another race, so flag and take now note the league that is on
  // air.
  keeper.flag({ ...field('Tidal', [1], [5]), sessionNum: 3 });
  keeper.take({ ...field('Tidal', [1], [5]), sessionNum: 3 });
  expect(waiting.all().at(-1)).toMatchObject({ championshipId: 'other', dataScope: 'tidal' });
  expect(countedOnAir()).toBe(1);
});
