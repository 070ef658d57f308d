/*
 * Checks the calculations behind the lists without rendering anything: where rows stand, which
 * rows or cars a page holds, how a list takes on the settings of a built-in overlay, and how a
 * ticker strip runs. Scene configs are laid over defaultSceneConfig, so some expected numbers,
 * such as the nine rows of championship-hero, rest on its defaults. The repeater element and the
 * binding context are partial objects cast to their types; code that starts to read another field
 * of them needs it added here.
 */
import { expect, test } from 'vitest';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { championshipFieldOverride, countsRaceInPoints } from './championshipOverride.ts';
import { followList } from './followList.ts';
import { listGrid, rowsBesideHeadings } from './listGrid.ts';
import { pageOfRows } from './listSources.ts';
import { selectCars } from './selectCars.ts';
import { itemsPerPage, tickerGeometry } from './tickerGeometry.ts';
import { classicListPaging } from './useClassicPaging.ts';

const frame = { x: 0, y: 0, w: 210, h: 400 };

test('rows stand in columns, each group below its heading', () => {
  const grid = { frame, rowHeight: 40, rowGap: 4, columns: 2, columnGap: 10, columnStagger: 10 };
  // Two columns share 210 less the gap of 10, so each is 100 wide. Row 3 is the second in column
  // 1: left is 100 + 10, top is one step of 44 plus the stagger of 10.
  expect(listGrid(grid, 4, [])).toMatchObject({
    columnWidth: 100,
    headings: [],
    rows: { 3: { left: 110, top: 54 } },
  });
  // The first group takes 20 for its heading and 2 rows of 40, so the second heading stands at 100
  // and its row at 120.
  const grouped = listGrid({ frame, rowHeight: 40, groupHeaderHeight: 20 }, 3, [2, 1]);
  expect(grouped.headings.map(({ top }) => top)).toEqual([0, 100]);
  expect(grouped.rows.map(({ top }) => top)).toEqual([20, 60, 120]);
});

// A row step is 36 and a heading 30. With a height of 844, (846 - 120) / 36 leaves 20 rows; with
// 720, (722 - 120) / 36 leaves 16. In the last case five headings need more than the whole height,
// yet the lower bound, the smaller of rows and classes, keeps all 3.
test.each([
  ['there is room for all', 20, 4, 844, 20],
  ['the frame holds the rows alone', 20, 4, 720, 16],
  ['there are more classes than rows', 3, 5, 108, 3],
])('headings take the place of rows where %s', (_, wanted, classes, h, rows) => {
  const list = { frame: { ...frame, h }, rowHeight: 34, rowGap: 2, groupHeaderHeight: 28 };
  expect(rowsBesideHeadings(list, wanted, classes)).toBe(rows);
});

// There are pages 0 to 2. Unheld, the index goes round: 3 is the first page again and -1 the last.
// Held, 7 stays on the last page.
test.each([
  [3, false, '0-9'],
  [-1, false, '20-22'],
  [7, true, '20-22'],
])('page %i of 23 rows, held: %s', (index, hold, shown) => {
  const rows = Array.from({ length: 23 }, (_, row) => row);
  const page = pageOfRows(rows, { size: 10, index, hold, lists: 'car' });
  expect(`${page.at(0)}-${page.at(-1)}`).toBe(shown);
});

test('every class has a place in a grouped list, also the slowest', () => {
  const field = Array.from({ length: 60 }, (_, index) =>
    simCar(index, { position: index + 1, classId: Math.floor(index / 20) }),
  );
  const choice = { limit: 12, grouped: true, turns: null, paging: null };
  // Three classes of 20 share 12 rows, 4 each, so the car at index 8 is the first of the third
  // class, 40.
  expect(selectCars(field, choice)).toMatchObject({ groupSizes: [4, 4, 4], cars: { 8: { carIdx: 40 } } });
  const turned = selectCars(field, {
    ...choice,
    grouped: false,
    turns: { topRows: 3, page: 1 },
  });
  // The top 3 stay and 9 rows turn. Page 0 would hold cars 3 to 11, so page 1 begins at 12. The 57
  // others fill 7 pages.
  expect(turned.cars.map(({ carIdx }) => carIdx)).toEqual([0, 1, 2, 12, 13, 14, 15, 16, 17, 18, 19, 20]);
  expect(turned.pageCount).toBe(7);
  // Still grouped, so the classes take turns: 17 cars below the top 3 make 2 pages for each class,
  // 6 in all. Page 3 is the second of class 1. It ends with that class's last car, 39, and reaches
  // back to 31 to fill its 9 rows.
  const byClass = selectCars(field, { ...choice, turns: { topRows: 3, page: 3 } });
  expect(byClass.pageCount).toBe(6);
  expect(byClass.cars.map(({ carIdx }) => carIdx)).toEqual([20, 21, 22, 31, 32, 33, 34, 35, 36, 37, 38, 39]);
});

test('a list turns like the tower that it stands in for, while that one turns', () => {
  const config = { ...defaultSceneConfig, features: { 'horizontal-leaderboard': true } };
  const cycling = { ...config, leaderboard: { ...config.leaderboard, cycleBottom: true, cycleTopRows: 4 } };
  const all = { type: 'standingsAll' } as const;
  expect(classicListPaging(all, config, 'leaderboard')).toBeNull();
  expect(classicListPaging(all, cycling, 'leaderboard')).toMatchObject({
    topRows: 4,
    rows: null,
  });
  expect(classicListPaging({ type: 'pittedCars' }, cycling, 'leaderboard')).toBeNull();
  // This one turns under the very config that gave null for the leaderboard; what it needs is its
  // feature, as the last check shows.
  expect(classicListPaging(all, config, 'horizontal-leaderboard')).toMatchObject({ topRows: 5, rows: 10 });
  expect(classicListPaging(all, defaultSceneConfig, 'horizontal-leaderboard')).toBeNull();
});

// Standings count from the top of the table: 10 rows from rank 4 on leave 10 - 3 = 7. In relative,
// n falls from 6 to the range of 4, as 12 rows would have room for 5 on either side. The results
// overlay has no rule, so its list stays as it is.
test.each<[OverlayKey, object, object]>([
  ['championship-standings', { type: 'championshipStandings', fromRank: 4 }, { rowCount: 7 }],
  ['championship-hero', { type: 'championshipStandings' }, { rowCount: 9 }],
  ['career-card', { type: 'recentForm' }, { rowCount: 3 }],
  ['relative', { type: 'focusedNeighbours', n: 6 }, { rowCount: 12, list: { n: 4 } }],
  ['grid', { type: 'standingsAll' }, { rowCount: 12, groupBy: 'class' }],
  ['results', { type: 'standingsAll' }, { rowCount: 12 }],
])('a list in the place of %s is as the operator has set that one', (overlayKey, list, expected) => {
  const config = mergeSceneConfig(defaultSceneConfig, {
    championshipOverlay: { standingsRows: 10 },
    relative: { range: 4 },
    grid: { style: 'cards', groupByClass: true },
    studioApply: { championship: true, 'career-card': true, relative: true, grid: true },
  });
  const el = { type: 'repeater', rowCount: 12, list } as unknown as RepeaterElement;
  expect(followList(el, config, overlayKey)).toMatchObject(expected);
  // Compares identity: where no setting applies, the same object must come back and not an equal
  // copy.
  expect(followList(el, { ...config, studioApply: {} }, overlayKey)).toBe(el);
});

test('a design in the place of a championship graphic counts the race as that one does', () => {
  const counts = (pointsMode: string, overlayKey: OverlayKey, championship = true) =>
    countsRaceInPoints(
      mergeSceneConfig(defaultSceneConfig, {
        studioApply: { championship },
        championshipOverlay: { pointsMode },
      }),
      overlayKey,
    );
  // The first case meets every condition; each of the others breaks one: the points mode, the
  // studio switch, the kind of overlay.
  expect([
    counts('auto', 'championship-hero'),
    counts('confirmed', 'championship-hero'),
    counts('auto', 'championship-hero', false),
    counts('auto', 'results'),
  ]).toEqual([true, false, false, false]);
});

test('the season card of a class has ranks of its own', () => {
  // Drivers 1 and 3 are of class B and driver 2 of class A. Driver 3 is third in the array but
  // second in its class, hence the rank of 2. The spaces around B in the filter must be trimmed,
  // or no driver would match and the result would be undefined.
  const standings = {
    projected: true,
    drivers: [1, 2, 3].map((custId) => driver(custId, custId === 2 ? 'A' : 'B')),
  };
  const context = {
    session: { sceneConfig: { ...defaultSceneConfig, yazrekSeasonCard: { classFilter: ' B ' } } },
    championship: { standings },
    row: { custId: 3, car: null },
  } as unknown as BindingContext;
  const read = (field: string, overlayKey: OverlayKey) =>
    championshipFieldOverride(
      { scope: 'championship', field, selector: { type: 'row' } },
      context,
      overlayKey,
    );
  expect(read('rank', 'yazrek-season-card')).toBe(2);
  expect(read('points', 'results')).toBeUndefined();
});

function driver(custId: number, carClass: string) {
  return { custId, carClass, confirmedPoints: custId, projectedPoints: 10 + custId };
}

test('a strip is as long as it must be, and runs no faster than can be read', () => {
  const strip = { frame: { ...frame, w: 500 }, itemWidth: 100, gap: 20, speedPxPerSec: 60 };
  // Five steps of 120 make a cycle of 600, which takes 10 seconds at 60 px per second. Shifted by
  // a whole cycle, the strip must still cover the 500 of the frame; that needs 1100, and two
  // copies give 1200.
  expect(tickerGeometry(strip, 5)).toEqual({ cycle: 600, copies: 2, durationMs: 10_000 });
  // At 1000 px per second a cycle would take 600 ms, but it is held at 1500. At 2 px per second it
  // would take 300 seconds and is cut to 60.
  expect(tickerGeometry({ ...strip, speedPxPerSec: 1000 }, 5).durationMs).toBe(1500);
  expect(tickerGeometry({ ...strip, speedPxPerSec: 2 }, 5).durationMs).toBe(60_000);
  // The last item needs no gap after it: (500 + 20) / 120 gives 4 whole items.
  expect(itemsPerPage(strip)).toBe(4);
});
