/*
 * Checks the calculations behind the timing overlays without mounting a component. Inputs are
 * small literals or cars from simCar, chosen so that the expected value can be worked out by hand.
 * The tests share nothing that changes, so their order doesn't matter.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { itemsInForce } from './ferroRaceControl.ts';
import { rejoinPosition, typicalLaneSec } from './norvanePit.ts';
import { pitCardTimeText } from './pitCardText.ts';
import { poleCar, qualifyingClock } from './qualifyingBoard.ts';
import { leaderOf } from './RaceRecap.tsx';
import { sectorBars } from './SectorInfo.tsx';
import { pitCueCard } from './usePitPopup.ts';

// 59.96 has to carry into the minute instead of reading 60.0. Long stops drop the tenths: 1312.4 s
// is 21 min 52 s.
test.each([
  [null, '—'],
  [19.84, '19.8'],
  [59.96, '1:00.0'],
  [65.3, '1:05.3'],
  [1312.4, '21:52'],
])('a pit time of %s reads %s', (sec, text) => expect(pitCardTimeText(sec)).toBe(text));

const running = { flag: 'green', racePhase: 'racing', sessionTime: 898, hotLaps: null } as const;
/**
 * hotLaps stays null from running, so the rows that don't set it test the case without a count,
 * where the phase decides.
 */
const flagOut = { ...running, flag: 'checkered', racePhase: 'checkered', remainingSec: 0 } as const;
test.each([
  [{ ...running, remainingSec: 302.4 }, ['remaining', '05:02', 0.748]],
  // As the clocks of the towers: they can stand beside it.
  [{ ...running, remainingSec: 4.6 }, ['remaining', '00:05', 0.995]],
  [{ ...running, remainingSec: 3725 }, ['remaining', '1:02:05', 0.194]],
  [{ ...running, remainingSec: null }, ['remaining', null, null]],
  [{ ...flagOut, hotLaps: 2 }, ['finalLaps', null, 1]],
  [{ ...flagOut, hotLaps: 0 }, ['complete', null, 1]],
  [flagOut, ['finalLaps', null, 1]],
  [{ ...flagOut, racePhase: 'cooldown' as const }, ['complete', null, 1]],
])('the clock of qualifying: %o', (moment, expected) => {
  const { state, remaining, progress } = qualifyingClock(moment);
  // The && lets a null progress through as null; a number is rounded to three places.
  expect([state, remaining, progress && Math.round(progress * 1000) / 1000]).toEqual(expected);
});

test('cars without a place are neither on pole nor in the lead', () => {
  const unplaced = simCar(0, { position: 0, bestLapTimeSec: 80 });
  const last = simCar(1, { position: 999, bestLapTimeSec: 81 });
  const first = simCar(2, { position: 1, bestLapTimeSec: 82 });
  expect(poleCar([unplaced, last, first])).toBe(first);
  expect(poleCar([unplaced, last])).toBeNull();
  expect(leaderOf([unplaced, first])).toBe(first);
  expect(leaderOf([last])).toBe(last);
});

test('there are at least three sectors', () => {
  // Neither car has a third time, yet a third bar is expected for both, as none.
  const cars = [simCar(0, { sectorTimes: [30, 41] }), simCar(1, { sectorTimes: [31, 40] })];
  expect(cars.map((car) => sectorBars(car, cars))).toEqual([
    ['overall', 'pb', 'none'],
    ['pb', 'overall', 'none'],
  ]);
});

test('the place after a stop counts those who will have come past', () => {
  const at = (carIdx: number, laps: number, lane: number | null = null, sinceSec: number | null = null) =>
    simCar(carIdx, {
      onPitRoad: sinceSec !== null,
      pitTimeSec: sinceSec,
      lapsCompleted: Math.floor(laps),
      lapDistPct: laps % 1,
      lastLapTimeSec: 100,
      lastPitLaneSec: lane,
    });
  const placeAfter = (sinceSec: number, sinceOther: number | null = null) => {
    // Its own 99 s must stay out of the typical time, which is 32 from 30 and 34. After 22 s in
    // the lane 10 s are left, a tenth of a 100 s lap: car 2 gets from 10.25 to 10.35, short of
    // 10.4, so the place is 2. After 12 s it gets to 10.45, and the place is 3.
    const stopping = at(1, 10.4, 99, sinceSec);
    const cars = [at(0, 10.5, 30), stopping, at(2, 10.25, 34, sinceOther), at(3, 9.9)];
    const typical = typicalLaneSec(cars, stopping.carIdx) ?? 0;
    return [typical, rejoinPosition(cars, stopping, typical)];
  };
  expect(placeAfter(22)).toEqual([32, 2]);
  expect(placeAfter(12)).toEqual([32, 3]);
  // 37 s is past the typical 32 s, so there is no more time to lose.
  expect(placeAfter(37)).toEqual([32, 2]);
  // Who follows it into the lane loses the same time there.
  expect(placeAfter(12, 10)).toEqual([32, 2]);
});

test('a stop that is called up came in where the car was then, not where it is now', () => {
  const placeIn = (car: Parameters<typeof simCar>[1]) => {
    const stop = { car: simCar(0, { position: 8, ...car }), laneSec: 30, boxSec: 9 };
    return pitCueCard({ ...stop, stopCount: 1, cycleDelta: null }, 1, false).entryPosition;
  };
  expect(placeIn({ pitFrom: { position: 3, classPosition: 2 } })).toBe(3);
  // Without pitFrom the place is 0, not the present 8.
  expect(placeIn({})).toBe(0);
});

test('race control calls no sector yellow that is clear again', () => {
  const cue = (seq: number, kind: 'localYellow' | 'sectorClear', sector: number) => ({
    key: String(seq),
    kind: 'cue' as const,
    cars: [],
    cue: { seq, kind, sector, sectorCount: 3, turn: null, sessionTime: 0, at: 0, lap: 2 },
  });
  // The clear of sector 2 takes back the yellow before it but not the one after it, and leaves
  // sector 3 alone.
  const items = [
    cue(1, 'localYellow', 2),
    cue(2, 'localYellow', 3),
    cue(3, 'sectorClear', 2),
    cue(4, 'localYellow', 2),
  ];
  expect(itemsInForce(items).map(({ key }) => key)).toEqual(['2', '3', '4']);
});
