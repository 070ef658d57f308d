import { expect, test } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { emptyRaceLists } from '#common/race/incidents/raceLists.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { RaceListDesk } from './raceListDesk.ts';
import type { RecorderCapture } from './tickRecorder.ts';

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
  for (const wait of [1, 20]) {
    desk.capture();
    run(wait);
  }
  expect(captures.map(({ reason }) => reason)).toEqual(['manual', 'manual']);
});

test('the events tell of the caution, and of no car that slows down for it', () => {
  const { desk } = openDesk();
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
    return desk.lists.events.events.map(({ srcKind }) => srcKind).filter((kind) => kind !== 'fastestLap');
  };
  expect(kinds('caution')).toEqual(['caution']);
  expect(kinds('green')).toContain('spin');
});

test('a cleared list takes its points along: nobody has missed them', () => {
  const { desk, points, run } = openDesk();
  const missed = () =>
    desk.lists.incidents.accuracy.flatMap(({ carIdx, realTotal, status }) =>
      status === 'missed' ? [[carIdx, realTotal]] : [],
    );
  run(1);
  points.splice(0, 2, 4, 2);
  run(1);
  expect(missed()).toEqual([
    [0, 4],
    [1, 2],
  ]);
  desk.clear('incidents');
  expect(desk.lists.incidents.accuracy).toEqual([]);
  points[1] = 5;
  run(1);
  expect(missed()).toEqual([[1, 3]]);
});

test('a receiver goes on showing the lists of the sender when its own are cleared', () => {
  const { desk } = openDesk();
  const lists = { ...emptyRaceLists };
  desk.setMirror(true);
  desk.mirror(lists);
  desk.clear('incidents');
  expect(desk.lists).toBe(lists);
});
