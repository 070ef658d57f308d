/*
 * Checks for which towers a car's place is counted within its class. Each row lays a few settings
 * over the default leaderboard and names a theme, since the theme's family decides which of those
 * settings matter; hiding the class stays off throughout.
 */
import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { placesAreInClass } from './shownPlaces.ts';

/**
 * Without headings and without a single class, only a class view of the theme itself or
 * top3PerClass can still make the places those of the class.
 */
const wholeList = { focusedClassOnly: false, groupByClass: false };

// biome-ignore format: one tower a line
test.each([
  ['under the headings of classes', {}, 'qor', true],
  ['one class at a time', { groupByClass: false }, 'qor', true],
  ['the whole field in one list', wholeList, 'qor', false],
  ['the best three of each class', { ...wholeList, top3PerClass: true }, 'qor', true],
  ['without class places', { showClassPos: false }, 'qor', false],
  ['a tower that knows no classes', {}, 'qor-open-wheel', false],
  ['touring cars, turning through the field', { focusedClassOnly: false, cycleBottom: true }, 'supercars', false],
  ['a pylon, which has no headings', { focusedClassOnly: false }, 'oval-pylon', false],
  ['a pylon of one class', { groupByClass: false }, 'oval-pylon', true],
  ['a pylon with a pane for each class', wholeList, 'kelp-road', true],
] as const)('places are counted as the tower lists the cars: %s', (_, patch, themeId, inClass) => {
  expect(placesAreInClass({ ...defaultSceneConfig.leaderboard, ...patch }, themeId, false)).toBe(inClass);
});
