import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { placesAreInClass } from './shownPlaces.ts';

const wholeList = { focusedClassOnly: false, groupByClass: false };

// biome-ignore format: one tower a line
test.each([
  ['under the headings of classes', {}, 'standard', true],
  ['one class at a time', { groupByClass: false }, 'standard', true],
  ['the whole field in one list', wholeList, 'standard', false],
  ['the best three of each class', { ...wholeList, top3PerClass: true }, 'standard', true],
  ['without class places', { showClassPos: false }, 'standard', false],
  ['a tower that knows no classes', {}, 'openWheel', false],
  ['touring cars, turning through the field', { focusedClassOnly: false, cycleBottom: true }, 'supercars', false],
] as const)('places are counted as the tower lists the cars: %s', (_, patch, family, inClass) => {
  expect(placesAreInClass({ ...defaultSceneConfig.leaderboard, ...patch }, family, false)).toBe(inClass);
});
