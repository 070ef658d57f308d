/*
 * Checks the rules behind the camera card and the camera wall without drawing anything: whom they
 * show, how streaming cameras are searched for, where tiles lie, who was shown lately and which
 * state a video is in. The tests for picking drivers share one small field of cars. The search and
 * the memory of recent drivers are driven with made-up times passed in as numbers, so nothing
 * waits for a real clock. Each step there gets the state that the step before returned.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { autoCamPicks, battleNext, cardTarget, cardWarmCandidates, fieldOrder } from './camPicks.ts';
import { nothingFound, shareTiles, stepSearch } from './camSearch.ts';
import type { Cameras, SlotReport } from './localCamViewer.ts';
import { localVideoState } from './localVideoState.ts';
import { wallPlaces } from './wallLayout.ts';
import { nothingShown, stepRecent } from './warmCams.ts';

/**
 * The member id is ten times the car's index, so an expected 30 means car 3. The cast leaves out
 * the fields that the picking code doesn't need here.
 */
const car = (carIdx: number, position: number, classId: number, classPosition: number) =>
  ({ carIdx, custId: carIdx * 10, position, classId, classPosition }) as StandingsCar;
// Two classes, mixed on the road; the last has no place yet, and car 9 no driver.
const cars = [
  car(5, 0, 1, 0),
  car(1, 1, 1, 1),
  car(2, 2, 2, 1),
  car(3, 3, 1, 2),
  car(4, 4, 1, 3),
  { ...car(9, 5, 1, 4), custId: 0 },
];

// Neighbours are sought within the class: behind car 1 comes car 3, though car 2 of the other
// class runs between them. Car 4 has nobody behind, because the next class place belongs to car 9,
// which has no driver. Driver 77 isn't in the field and is shown all the same.
test.each([
  ['focus', 3, 30],
  ['focus', null, undefined],
  ['leader', 4, 10],
  ['classLeader', 2, 20],
  ['classLeader', null, 10],
  ['ahead', 4, 30],
  ['ahead', 1, undefined],
  ['behind', 1, 30],
  ['behind', 4, undefined],
  ['custId', 1, 77],
] as const)('the card "%s" with car %s in the picture shows driver %s', (source, focused, custId) => {
  expect(cardTarget(cars, { source, custId: 77 }, focused)?.custId).toBe(custId);
});

test('the card keeps those ready whom it would show after the next cut', () => {
  const facts = { focusedCarIdx: 3, hasCam: () => true, battleCloseSec: 1, kind: 'race' } as const;
  const warm = (source: 'focus' | 'behind' | 'leader') =>
    cardWarmCandidates(cars, { ...facts, settings: { source, custId: null } });
  // From car 3 a cut can go to car 1 or car 4. "focus" would show those two; "behind" would show
  // car 3 after a cut to car 1 and nobody after one to car 4; "leader" stays the same whatever is
  // cut to.
  expect([warm('focus'), warm('behind'), warm('leader')]).toEqual([[10, 40], [30], []]);
});

test('the wall takes its tiles by its rule', () => {
  const context = {
    cars,
    focusedCarIdx: 3,
    // Driver 10, the overall leader, has no camera, so the results show which fills mind that.
    hasCam: (id: number) => id !== 10,
    stories: [cars[4] ?? car(4, 4, 1, 3)],
  };
  const picks = (fill: Parameters<typeof autoCamPicks>[0]['fill'], onlyWithCam = false, count = 3) =>
    autoCamPicks({ fill, count, custIds: [77, 10], onlyWithCam }, context).map(({ custId }) => custId);
  expect(fieldOrder(cars).at(-1)?.carIdx).toBe(5);
  expect(picks('live')).toEqual([20, 30, 40]);
  expect(picks('leaders')).toEqual([10, 20, 30]);
  // Driver 10 is taken out before the list is cut to two, so 30 moves up.
  expect(picks('leaders', true, 2)).toEqual([20, 30]);
  expect(picks('classLeaders')).toEqual([10, 20]);
  // The battle has three at most, even with room for nine.
  expect(picks('battle', false, 9)).toEqual([10, 30, 40]);
  expect(picks('manual')).toEqual([77, 10]);
  expect(picks('gainers')).toEqual([40]);
  // A cut to car 1 gives 10 and 30, one to car 4 gives 30 and 40; the shared driver stays in
  // twice.
  expect(battleNext(3, false, context).map(({ custId }) => custId)).toEqual([10, 30, 30, 40]);
});

test('the wall finds the cameras that stream, a few at a time, and then keeps them', () => {
  const picks = Array.from({ length: 20 }, (_, index) => ({ custId: index + 1 }));
  const streaming = [6, 11, 12, 17, 19, 20];
  let search = nothingFound;
  const walls: number[][] = [];
  // One turn is one second, so walls[12] is the wall at 12 s. Six cameras are open at a time: four
  // tiles and two more.
  for (let now = 0; now <= 60_000; now += 1000) {
    const { onAir, next } = shareTiles(picks, search, { count: 4, isHidden: true });
    const open = [...onAir, ...next.slice(0, 2)].map(({ custId }) => custId);
    search = stepSearch(search, open, now);
    // Stands in for the videos reporting back: an open camera that streams counts as online from
    // the next turn on.
    search = { ...search, online: new Set(open.filter((id) => streaming.includes(id))) };
    walls.push(onAir.map(({ custId }) => custId).filter((id) => search.online.has(id)));
  }
  // Cameras 1 to 5 are given up at 10 s, and 7 to 11 are opened at 11 s beside 6. Camera 11 is
  // found among the extra two and gets its tile a turn later.
  expect(walls[12]).toEqual([6, 11]);
  // Camera 17 is opened at 33 s and fills the last tile at 34 s. 19 and 20 stream too, but come
  // later in the order and push nobody out.
  expect(walls.slice(35).map(String)).toEqual(walls.slice(35).map(() => '6,11,12,17'));
});

test('tiles fill the wall, stay inside it and never meet', () => {
  const area = { w: 1280, h: 720 };
  const strap = 40;
  for (const layout of ['grid', 'hero', 'twoUp'] as const) {
    for (let count = 0; count <= 9; count++) {
      // A tile's height is that of a 16:9 picture plus the strap and 3 px.
      const tiles = wallPlaces(layout, count, area, strap).map(({ x, y, w }) => ({
        x,
        y,
        right: x + w,
        bottom: y + (w * 9) / 16 + strap + 3,
      }));
      expect(tiles).toHaveLength(layout === 'twoUp' ? Math.min(2, count) : count);
      tiles.forEach((a, i) => {
        const isInside = a.x >= 3 && a.y >= 3 && a.right <= 1277 && a.bottom <= 717.5;
        const meets = tiles.some(
          (b, j) => i !== j && a.x < b.right && b.x < a.right && a.y < b.bottom && b.y < a.bottom,
        );
        // Layout, count and index are there only so that a failure names its case.
        expect({ layout, count, i, isInside, meets }).toMatchObject({ isInside: true, meets: false });
      });
    }
  }
  const rows = wallPlaces('grid', 5, area, strap);
  expect(new Set(rows.map(({ y }) => y)).size).toBe(2);
  // With the second row centred, the space left of its first tile equals the space right of its
  // last, so these add up to the full width. The precision of -1 allows a difference of just under
  // 5 px.
  expect((rows[3]?.x ?? 0) + (rows[4]?.x ?? 0) + (rows[4]?.w ?? 0)).toBeCloseTo(1280, -1);
});

// The window is 100 ms. Driver 1 leaves at 10 and driver 2 at 50, so at 110 only 2 is left. When 1
// is shown again at 60, it drops out of the list and 3 comes first. All three steps start from the
// same third state, which must therefore stay unchanged.
test('who left the picture is remembered for the window, the last one first', () => {
  const at = (now: number, ids: number[], before = nothingShown) => stepRecent(before, ids, now, 100);
  const first = at(0, [1, 2]);
  const second = at(10, [2], first);
  const third = at(50, [3], second);
  expect(third.recent.map(({ id }) => id)).toEqual([2, 1]);
  expect(at(60, [3], third)).toBe(third);
  expect(at(110, [3], third).recent.map(({ id }) => id)).toEqual([2]);
  expect(at(60, [1], third).recent.map(({ id }) => id)).toEqual([3, 2]);
});

test.each<[string, number | null, SlotReport | null, number | null, Partial<Cameras>?]>([
  ['idle', null, null, null],
  ['connecting', 1, null, null],
  ['live', 1, { state: 'live', custId: 1 }, 1],
  // The last driver's picture stays until the next one has come, if one will.
  ['live', 2, { state: 'live', custId: 1 }, 1],
  ['offline', 3, { state: 'live', custId: 1 }, 1],
  ['connecting', 1, { state: 'queued', custId: 1 }, null],
  ['offline', 1, { state: 'offline', custId: 1 }, null],
  ['connecting', 1, { state: 'offline', custId: 2 }, null],
  ['offline', 1, { state: 'capped', custId: null }, null],
  ['offline', 1, { state: 'live', custId: 1 }, 1, { disabled: 'lanMode' }],
])('%s: driver %s is wanted, the slot says %j and %s is seen', (state, want, slot, presented, more) => {
  // Driver 3's camera is known but stalled, so wanting it gives "offline" even while driver 1's
  // picture is still there.
  const byCustId = new Map([[1, 'live'] as const, [2, 'live'] as const, [3, 'stalled'] as const]);
  expect(localVideoState({ want, slot, presented, cameras: { known: true, byCustId, ...more } })).toBe(state);
});
