/*
 * Drives a race list desk with made-up cars through simulated seconds and reads the lists it
 * publishes. Time is a plain counter behind both the wall clock and the session time, so nothing
 * waits for real time. The cases cover captures by hand, cautions, the agreement of incidents with
 * events, clearing, and a receiver that mirrors a sender.
 */
import { expect, test } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { emptyRaceLists } from '#common/race/incidents/raceLists.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { RaceListDesk } from './raceListDesk.ts';
import type { RecorderCapture } from './tickRecorder.ts';

/**
 * Three cars without points and a clock at zero. The points array is handed out and read again at
 * each tick, so a test changes it in place to give a car points.
 */
function openDesk() {
  const captures: RecorderCapture[] = [];
  let sec = 0;
  const desk = new RaceListDesk({
    now: () => sec * 1000,
    saveCapture: (capture) => captures.push(capture),
    onChange() {},
    onCause() {},
    note() {},
  });
  const points = [0, 0, 0];
  return {
    desk,
    points,
    captures,
    run(seconds: number) {
      // A quarter of a second per look: one second is four looks. The counter lives outside the
      // loop, so a second run goes on where the first one ended.
      for (const until = sec + seconds; sec < until; sec += 0.25) {
        const cars = points.map((incidentCount, i) => simCar(i, { incidentCount }));
        const state = { ...emptySimState(), trackName: 'Veldmoor', sessionTime: 100 + sec, cars };
        desk.look(state, { ...defaultSceneConfig, devAdjustments: true });
      }
    },
  };
}

test('a moment that is asked for by hand waits for the one that is being taken', () => {
  const { desk, captures, run } = openDesk();
  // A moment noted at 0 ms is complete at 6000 ms. The second request comes after one second,
  // waits for that, and needs about six more seconds of its own, which the run of 20 covers.
  for (const wait of [1, 20]) {
    desk.capture();
    run(wait);
  }
  expect(captures.map(({ reason }) => reason)).toEqual(['manual', 'manual']);
});

test('the events tell of the caution, and of no car that slows down for it', () => {
  const { desk } = openDesk();
  // One minute of the same driving under either flag. Only the flag from second 38 on differs
  // between the two calls, so a different list of events is due to it alone.
  const kinds = (flag: SimFlag) => {
    desk.clear('events');
    for (let tick = 0; tick < 240; tick++) {
      const sec = tick / 4;
      // Four of twelve catch up with the queue.
      const cars = Array.from({ length: 12 }, (_, i) => {
        const speedKph = sec > 40 && i < 4 ? 80 : 220;
        return simCar(i, { speedKph, lapDistPct: (0.08 * i + sec / 90) % 1 });
      });
      const state = { ...emptySimState(), trackName: 'Veldmoor', cars };
      const isOut = sec > 38;
      desk.look({ ...state, sessionTime: 100 + sec, flag: isOut ? flag : 'green' }, defaultSceneConfig);
    }
    // A fastest lap may come up in either run and says nothing about the slowing cars.
    return desk.lists.events.events.map(({ srcKind }) => srcKind).filter((kind) => kind !== 'fastestLap');
  };
  expect(kinds('caution')).toEqual(['caution']);
  // The counter-check: without a caution the same drop from 220 to 80 km/h is told as a spin.
  expect(kinds('green')).toContain('spin');
});

test('events and incidents tell stops, flags and retirements alike, at the same moment and on the same lap', () => {
  const { desk } = openDesk();
  const ruling = {
    type: 'driveThrough',
    carIdx: 2,
    lap: 13,
    sessionTime: 110,
    cleared: false,
  } as PenaltyRecord;
  for (let sec = 0; sec < 40; sec += 0.25) {
    const isLater = sec >= 10;
    const cars = Array.from({ length: 8 }, (_, i) => simCar(i, { lapsCompleted: 11, lapDistPct: sec / 90 }));
    // Three cars change in the same look, at session time 110: one stands in its box, one leaves
    // the world, one is shown a black flag.
    if (isLater) {
      // Its box lies behind the line.
      Object.assign(cars[0] ?? {}, { trackLoc: 'in-pit-stall', onPitRoad: true, lap: 13, pitEntryLap: 12 });
      Object.assign(cars[1] ?? {}, { trackLoc: 'not-in-world', outOfWorldSec: sec - 10 });
      Object.assign(cars[2] ?? {}, { carFlag: 'black' });
    }
    // Race control speaks two seconds after the flag, yet dates its ruling 110, so the row that
    // exists by then is the one it applies to.
    const raceControl = { penalties: sec >= 12 ? [ruling] : [] } as unknown as SimState['raceControl'];
    const state = { ...emptySimState(), trackName: 'Veldmoor Speedway', cars, raceControl };
    desk.look({ ...state, sessionTime: 100 + sec }, defaultSceneConfig);
  }
  const { incidents, events } = desk.lists;
  const told = incidents.rows.map(({ kind, carIdx, lap, sessionTime }) => [kind, carIdx, lap, sessionTime]);
  // The stop counts for lap 12, where the car entered the pits, although its lap is 13 by now. The
  // penalty takes lap 13 from the ruling.
  expect(told.map(([kind, , lap]) => [kind, lap])).toEqual([
    ['dnf', 12],
    ['pit', 12],
    ['penalty', 13],
  ]);
  expect(
    events.events.map(({ srcKind, carIdx, lap, sessionTime }) => [srcKind, carIdx, lap, sessionTime]),
  ).toEqual(told);
});

test('a cleared list takes its points along: nobody has missed them', () => {
  const { desk, points, run } = openDesk();
  const missed = () =>
    desk.lists.incidents.accuracy.flatMap(({ carIdx, realTotal, status }) =>
      status === 'missed' ? [[carIdx, realTotal]] : [],
    );
  run(1);
  // Replaces the first two totals in place: the cars now have 4, 2 and 0 points.
  points.splice(0, 2, 4, 2);
  run(1);
  expect(missed()).toEqual([
    [0, 4],
    [1, 2],
  ]);
  desk.clear('incidents');
  expect(desk.lists.incidents.accuracy).toEqual([]);
  // The car had 2 points when the list was cleared, so 5 in total leaves 3 that no row explains.
  // The other car stays at 4, which leaves nothing to miss.
  points[1] = 5;
  run(1);
  expect(missed()).toEqual([[1, 3]]);
});

test('a receiver goes on showing the lists of the sender when its own are cleared', () => {
  const { desk } = openDesk();
  // A copy, because the desk starts out with the shared empty lists: only a distinct object shows
  // that the sender's lists are the ones kept.
  const lists = { ...emptyRaceLists };
  desk.setMirror(true);
  desk.mirror(lists);
  desk.clear('incidents');
  expect(desk.lists).toBe(lists);
});
