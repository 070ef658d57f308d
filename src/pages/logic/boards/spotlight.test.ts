import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  championshipLines,
  liveLines,
  spotlightBlocks,
  spotlightSubject,
  spotlightTitle,
} from './spotlight.ts';

const lastWord = (key: string) => key.split('.').at(-1) ?? '';

test('the card follows the car in focus, also one that nobody picked', () => {
  const cars = [simCar(0), simCar(1), simCar(2)];
  // Car 2 is left out of the picks, so focus on it has to go through the list of all cars.
  const picks = cars.slice(0, 2).map((car) => ({ car, net: 2 }));
  const subject = (focused: number | null, mode: 'manual' | 'focus' = 'focus') => {
    const shown = spotlightSubject(picks, cars, focused, mode);
    return [shown?.car.carIdx, shown?.net];
  };
  // Car 2 is shown with a null net, as only picks carry one. Index 9 matches no car and falls back
  // to the first pick, as do no focus and manual mode.
  expect([subject(1), subject(2), subject(9), subject(null), subject(2, 'manual')]).toEqual([
    [1, 2],
    [2, null],
    [0, 2],
    [0, 2],
    [0, 2],
  ]);
  expect(spotlightSubject([], cars, null, 'focus')).toBeNull();
});

test('the card has the blocks that hold something, and a title unless its own is empty', () => {
  const { onesToWatch } = defaultSceneConfig;
  const { feature } = onesToWatch;
  const has = {
    profile: false,
    live: true,
    championship: true,
    career: true,
    camera: true,
    sponsors: true,
    fields: true,
  };
  // The order is that of the configured blocks, not of the record.
  expect(spotlightBlocks({ blocks: ['fields', 'profile', 'live'] }, has)).toEqual(['fields', 'live']);
  const custom = { ...feature, titleMode: 'custom' } as const;
  expect(spotlightTitle({ title: ' ', feature: custom })).toBeNull();
  expect(spotlightTitle({ title: ' Local hero ', feature: custom })).toEqual({
    mode: 'custom',
    text: 'Local hero',
  });
  expect(spotlightTitle({ title: '', feature })).toEqual({ mode: 'spotlight', text: '' });
});

test('the lines say where a driver stands, in the race and in the championship', () => {
  // The unknown start drops the "started" line in each case, and a net of 0 drops "gained" too.
  const live = (net: number | null) =>
    liveLines(['gained', 'started', 'current'], { start: null, now: 2 }, net, 'en', lastWord).map(
      ({ label, value }) => `${label} ${value}`,
    );
  expect([live(3), live(-2), live(0)]).toEqual([
    ['gained +3', 'current 2ND'],
    ['lost -2', 'current 2ND'],
    ['current 2ND'],
  ]);
  const champ = (changes: object, label?: string) =>
    championshipLines(
      ['rankToCut', 'rankBehindLeader', 'points'],
      { row: { rank: 3 }, points: 112, toCut: 12, leader: { points: 150 }, ...changes },
      'de',
      lastWord,
      label,
    ).map((line) => `${line.label} ${line.value}`);
  // The gap to the leader is 112 - 150 = -38; the one to the cut comes in ready as 12.
  expect(champ({})).toEqual(['champPos 3. (+12)', 'champPos 3. (-38)', 'points 112']);
  const leader = { points: 100, toCut: null, row: { rank: 1 }, leader: null };
  // A leader without a cut has no gap in either line, so the brackets go as well.
  expect(champ(leader, ' Cup ')).toEqual(['Cup 1.', 'Cup 1.', 'points 100']);
  expect(champ({ row: { rank: 0 } })).toEqual(['points 112']);
});
