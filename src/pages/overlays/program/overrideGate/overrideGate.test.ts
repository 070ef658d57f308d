/*
 * Checks how operator settings reach a design that stands in for an overlay: which values are
 * patched, when it is off, when a pit card shows and which parts are left out. Each case merges a
 * small patch into the default scene config and passes the result to the plain functions, so no
 * component is rendered. The designs are bare objects with just the keys that the functions read.
 * The pit card test is the one that carries state from step to step, so the order of its lines
 * matters.
 */
import { expect, test } from 'vitest';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { designSettings, isSwitchedOff, patchDesign } from './designSettings.ts';
import { isPitCardOfFocus, type PitVisits, showsPitVisit, stepPitVisits } from './pitCards.ts';
import { suppressedParts, suppressionRules } from './suppressedParts.ts';

/**
 * Whatever a patch doesn't mention keeps its default, so several expectations below also depend on
 * the defaults.
 */
const configure = (patch: ScenePatch) => mergeSceneConfig(defaultSceneConfig, patch);
const car = (field: string) => ({ scope: 'car', field, selector: { type: 'focused' } });
const near = (value: number) => ({ all: [{ binding: car('intervalSec'), op: 'lte', value }] });

test('a battle design follows the operator’s gap, unless its designer chose another', () => {
  const design = {
    id: 'd',
    elements: [
      { id: 'a', visible: near(1) },
      { id: 'b', children: [{ visible: near(0.4) }] },
    ],
  };
  // toBe rather than toEqual: with the default gap the very same object must come back, not an
  // equal copy.
  expect(patchDesign(design, designSettings(configure({}), 'battle'))).toBe(design);
  const patched = patchDesign(design, designSettings(configure({ battleCard: { showGapSec: 2 } }), 'battle'));
  // The test at 1 matches the usual gap and moves to 2. The one at 0.4 doesn't match, and its
  // element must even keep its identity.
  expect(patched.elements).toEqual([{ id: 'a', visible: near(2) }, design.elements[1]]);
  expect(patched.elements[1]).toBe(design.elements[1]);
});

// The columns are the operator's maximum, the designed row count and the expected result, which is
// the smaller of the two.
test.each([
  [3, 10, 3],
  [12, 10, 10],
])('with at most %i pit cards, a list of %i shows %i', (maxCards, rowCount, shown) => {
  const config = configure({
    pitPopup: { maxCards, positionMode: 'class' },
    studioApply: { 'pit-popup': true },
  });
  const design = {
    elements: [
      {
        type: 'repeater',
        list: { type: 'pittedCars' },
        rowCount,
        row: [{ type: 'dataText', binding: { scope: 'car', field: 'position' } }],
      },
    ],
  };
  expect(patchDesign(design, designSettings(config, 'pit-popup')).elements[0]).toMatchObject({
    rowCount: shown,
    row: [{ binding: { scope: 'car', field: 'classPosition' } }],
  });
});

// The second row shows board mode keeping the design on. The last two differ only in studioApply,
// without which the radio switch has no effect.
test.each<[string, ScenePatch, boolean]>([
  ['flag-banner', { popups: { flagBanner: false } }, true],
  ['fastest-lap', { popups: { fastestLap: false }, fastestLaps: { mode: 'board' } }, false],
  ['radio', { popups: { radio: false } }, false],
  ['radio', { popups: { radio: false }, studioApply: { radio: true } }, true],
])('%s with %o is off: %s', (key, patch, off) => {
  expect(isSwitchedOff(configure(patch), key)).toBe(off);
});

test('a car keeps the pit card that it came in with, until it stands too long', () => {
  const rules = { topOnly: 5, positionMode: 'overall', maxStopSec: 60, lane: 'open' } as const;
  // Replaced by every call of shown, so each expectation builds on the visit that the previous one
  // left behind.
  let visits: PitVisits = new Map();
  const shown = (fields: Partial<StandingsCar>) => {
    visits = stepPitVisits(visits, [{ ...simCar(1), ...fields }], rules);
    return showsPitVisit(visits.get(1), 'box');
  };
  // Place 4 is within the top 5, so the visit qualifies, but with 'box' the card waits until the
  // car has stood.
  expect(shown({ position: 4, onPitRoad: true })).toBe(false);
  // Place 9 would fail the top 5 now, yet the decision from the entry stands.
  expect(shown({ position: 9, onPitRoad: true, isStopped: true, pitBoxTimeSec: 1 })).toBe(true);
  // 61 seconds exceed the limit of 60, which dismisses the card for the rest of the visit.
  expect(shown({ position: 9, onPitRoad: true, isStopped: true, pitBoxTimeSec: 61 })).toBe(false);
  expect(shown({ position: 9, onPitRoad: false })).toBe(false);
  // Back on pit road after leaving it, the car starts a new visit, judged afresh: place 9 is
  // outside the top 5.
  expect(shown({ position: 9, onPitRoad: true, isStopped: true })).toBe(false);
  expect(
    isPitCardOfFocus({ elements: [{ visible: { all: [{ binding: car('onPitRoad'), op: 'eq' }] } }] }),
  ).toBe(true);
  expect(isPitCardOfFocus({ elements: [{ type: 'repeater' }] })).toBe(false);
});

// The third column lists fields before types within each part. The 'hud' row is empty because no
// telemetry rule names that style.
test.each<[OverlayKey, ScenePatch, readonly string[]]>([
  ['leaderboard', {}, []],
  ['leaderboard', { leaderboard: { showCompound: false } }, ['car.tyreCompound', 'tyre']],
  ['ticker', {}, ['car.position', 'car.classPosition']],
  ['telemetry', { telemetry: { show: { name: false } } }, ['car.driverName']],
  ['telemetry', { telemetry: { style: 'hud', show: { name: false, tyre: false } } }, []],
  ['championship-bubble', { championshipOverlay: { showFlag: false, showTeam: true } }, []],
  [
    'championship-bubble',
    { championshipOverlay: { showTeam: true }, studioApply: { championship: true } },
    ['car.country', 'car.profileNationality', 'championship.country', 'nationFlag'],
  ],
  ['driver-card', { driverCard: { style: 'road' }, studioApply: { 'driver-card': true } }, []],
  ['yazrek-season-card', {}, []],
])('a design for %s with %o leaves out %j', (key, patch, left) => {
  const parts = suppressedParts(configure(patch), key);
  expect(parts.flatMap(({ fields = [], types = [] }) => [...fields, ...types])).toEqual(left);
});

// Guards against misspelt names, which would otherwise match no bound value and fail silently.
// Types, texts and pictures aren't covered.
test('every value that a switch takes away exists', () => {
  const fields = Object.values(suppressionRules).flatMap((rules) =>
    rules.flatMap(([, parts]) => parts.fields ?? []),
  );
  const unknown = fields.filter((name) => {
    const [scope = '', field = ''] = name.split('.');
    return !findDataPoint(scope, field);
  });
  expect(unknown).toEqual([]);
});
