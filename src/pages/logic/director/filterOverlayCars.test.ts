/*
 * Runs `filterOverlayCars` over one small field: each table row gives a partial selection, two
 * switches, the focused car and the car indexes that should remain, in field order. Some rows
 * narrow the field, others must leave it whole.
 */
import { expect, test } from 'vitest';
import type { CameraSelection } from '#common/domain/scene/autoDirector.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { filterOverlayCars } from './filterOverlayCars.ts';

const { autoDirector } = defaultSceneConfig;
/**
 * Car 2 answers to two class ids, 2 and 77; car 3 lists a second driver besides its `driverName`.
 */
const cars = [
  simCar(0, { classId: 1, classPosition: 1 }),
  simCar(1, { classId: 2, classPosition: 1, team: 'Apex' }),
  simCar(2, { classId: 2, classPosition: 2, iracingClassId: 77 }),
  simCar(3, {
    classId: 1,
    classPosition: 2,
    driverName: 'Ana Molen',
    teamDrivers: ['Ben Oder', 'Ana Molen'],
  }),
];

// With class leaders on, cars 0 and 1 come in as leaders and 3 as the focused one, so number '3'
// has to bring in car 2.
test.each<[string, Partial<CameraSelection>, { lead?: true; off?: true }, number | null, number[]]>([
  ['a class', { classIds: [2] }, {}, null, [1, 2]],
  ["the simulator's class", { classIds: [77] }, {}, null, [2]],
  ['a team and a driver', { teams: ['Apex'], driverNames: ['Ana Molen'] }, {}, null, [1, 3]],
  ['a driver whose team-mate has the car now', { driverNames: ['Ben Oder'] }, {}, null, [3]],
  ['a car, its class leaders and the followed car', { carNumbers: ['3'] }, { lead: true }, 3, [0, 1, 2, 3]],
  ['a car that is gone: everybody', { carNumbers: ['99'] }, {}, 3, [0, 1, 2, 3]],
  ['nobody in particular', {}, {}, 3, [0, 1, 2, 3]],
  ['a class while the filter is off', { classIds: [2] }, { off: true }, null, [0, 1, 2, 3]],
])('overlays show %s', (_, selected, { lead, off }, focused, shown) => {
  const director = {
    enabled: true,
    filterOverlays: !off,
    includeClassLeaders: lead ?? false,
    selection: { ...autoDirector.selection, ...selected },
  };
  expect(filterOverlayCars(cars, director, focused).map((car) => car.carIdx)).toEqual(shown);
});
