/*
 * Pins down how conditions and named moments turn into each other, how they are laid on the layers
 * of a graphic, and which of them the canvas can show. The helpers at the top write tests in the
 * exact shape that `make` gives them, as recognition compares by deep equality. Later tests run
 * the search on an invented race, wrapped as a canvas by `canvasOf`. The last one works on the
 * shared `canvasShows` store and the preview settings, so it depends on the state that it finds
 * there.
 */
import { expect, test } from 'vitest';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { graphicMoments, setGraphicMoments } from '../../doc/graphicMoments.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import type { Race } from '../../preview/race/field.ts';
import { stageRace } from '../../preview/race/stageRace.ts';
import { inventedRace } from '../../preview/race/stillRace.ts';
import { changePreview } from '../../preview/settings.ts';
import { type CarMode, showWhenChoices } from './choices.ts';
import {
  addShowWhenRow,
  applyShowWhenToAll,
  buildShowWhen,
  classifyShowWhen,
  type Match,
} from './recognise.ts';
import { type Canvas, tryItTarget } from './tryItTarget.ts';
import { tryOnCanvas } from './tryOnCanvas.ts';

/**
 * One popup without values and one with a single value, which gives the choices
 * `popup:fastest-lap`, `popup:flag` and `popup:flag:dsq`.
 */
const popups = [{ id: 'fastest-lap' }, { id: 'flag', values: [{ value: 'dsq', name: 'Disqualified' }] }];
const choicesOf = (car: CarMode) => showWhenChoices(car, [], popups);
const choices = choicesOf('focused');
const flag = (value: string) => ({ binding: { scope: 'session', field: 'flag' }, op: 'eq', value }) as const;
const gap = (value: number) =>
  ({
    binding: { scope: 'car', selector: { type: 'focused' }, field: 'intervalSec' },
    op: 'lte',
    value,
  }) as const;
const setOff = (value: string) =>
  ({ binding: { scope: 'trigger', trigger: 'flag', field: 'value' }, op: 'eq', value }) as const;
const even = { binding: { scope: 'listRow', field: 'even' }, op: 'eq', value: true } as const;
/**
 * Has no `match`, so both flags are asked for at once; the choice `yellow` has the same tests with
 * `any`.
 */
const yellows = { all: [flag('yellow'), flag('caution')] };

// A fit with a whole choice comes before the look at single tests: both yellows with `any` are
// `yellow`, without it they fall apart into `localYellow` and `caution`. The 2.5 seconds differ
// from the default of 1, so `closeAhead` is found only in the second way, which takes any number.
// A lone test keeps its `any`, though it makes no difference there.
test.each<[VisibilityCondition | undefined, CarMode, object]>([
  [undefined, 'focused', { kind: 'always' }],
  [{ all: [] }, 'focused', { kind: 'always' }],
  [{ ...yellows, match: 'any' }, 'focused', { kind: 'known', ids: ['yellow'], match: 'all' }],
  [yellows, 'focused', { kind: 'known', ids: ['localYellow', 'caution'], match: 'all' }],
  [{ all: [gap(2.5)] }, 'focused', { kind: 'known', ids: ['closeAhead'], match: 'all' }],
  [
    { all: [flag('checkered')], match: 'any' },
    'focused',
    { kind: 'known', ids: ['chequered'], match: 'any' },
  ],
  [{ all: [even] }, 'row', { kind: 'known', ids: ['evenRow'], match: 'all' }],
  [{ all: [setOff('dsq')] }, 'row', { kind: 'known', ids: ['popup:flag:dsq'], match: 'all' }],
  // Outside of lists there are no rows.
  [{ all: [even] }, 'focused', { kind: 'custom' }],
])('a condition is told by its moments: %j, %s', (condition, car, known) => {
  expect(classifyShowWhen(condition, choicesOf(car), car)).toEqual(known);
});

test('seconds and hold time survive another moment, and an unknown one counts for nothing', () => {
  const before = { all: [gap(2.5)], holdMs: 4000 };
  const build = (ids: string[], match: Match) => buildShowWhen(ids, match, choices, 'focused', before);
  expect(build(['closeAhead', 'gone', 'green'], 'any')).toEqual({
    all: [gap(2.5), flag('green')],
    match: 'any',
    holdMs: 4000,
  });
  expect(build(['gone'], 'all')).toBeUndefined();
  // A lone choice made of several tests brings its own `match`, which the `all` passed in doesn't
  // override.
  expect(build(['yellow'], 'all')).toEqual({ ...yellows, match: 'any', holdMs: 4000 });
});

test('what stands for several tests is taken apart before another moment joins it', () => {
  // `lapDown` is the first single choice not yet used, as the three before it in the table are for
  // rows only. The `any` comes from `yellow` and replaces the `all` passed in.
  expect(addShowWhenRow(['yellow'], 'all', choices, 'focused')).toEqual({
    ids: ['localYellow', 'caution', 'lapDown'],
    match: 'any',
  });
});

test('one condition for all layers leaves each its hold time', () => {
  const elements = [{ id: 'a', visible: { all: [even], holdMs: 900 } }, { id: 'b' }] as GraphicElement[];
  const shown = applyShowWhenToAll(elements, { all: [flag('green')] });
  expect(shown.map(({ visible }) => visible)).toEqual([
    { all: [flag('green')], holdMs: 900 },
    { all: [flag('green')] },
  ]);
  // `toEqual` ignores keys that are undefined, so this holds whether `visible` is removed or just
  // emptied.
  expect(applyShowWhenToAll(elements, undefined)).toEqual([{ id: 'a' }, { id: 'b' }]);
});

test('a graphic waits on top of what its layers wait for, and gives them back as they were', () => {
  const layers = [
    { id: 'race', visible: { all: [flag('green')], holdMs: 900 } },
    { id: 'panel' },
  ] as GraphicElement[];
  const close = { all: [gap(1)] };
  const shown = setGraphicMoments(layers, close);
  // The graphic's test goes in front of the layer's own; a layer that had nothing gets the
  // graphic's alone.
  expect(shown.map(({ visible }) => visible)).toEqual([{ all: [gap(1), flag('green')], holdMs: 900 }, close]);
  expect(graphicMoments(shown)).toEqual({ condition: close, withOwn: 1 });
  expect(setGraphicMoments(shown, undefined)).toEqual(layers);
  // A layer that was without it is included; the others don't wait twice.
  expect(setGraphicMoments([...shown, { id: 'new' } as GraphicElement], close)).toEqual([
    ...shown,
    { id: 'new', visible: close },
  ]);
  // Any yellow is one thing; a yellow or a close fight are two.
  const yellow = { ...yellows, match: 'any' } as const;
  expect(graphicMoments(setGraphicMoments(shown, yellow)).condition).toEqual(yellow);
  // `toBe` asks for the very same array: nothing was changed, not even copied.
  expect(setGraphicMoments(shown, { all: [flag('yellow'), gap(1)], match: 'any' })).toBe(shown);
});

test('how long a graphic is held can be changed and taken back; a layer with a hold time of its own keeps that', () => {
  const close = { all: [gap(1)] };
  const layers = [
    { id: 'race', visible: { all: [flag('green')], holdMs: 900 } },
    { id: 'panel' },
    { id: 'title' },
  ] as GraphicElement[];
  // Each step starts from the layers that the one before it left, so 8000 has to replace 3000, and
  // the last step has to take 8000 away.
  const shown = [3000, 8000, undefined].reduce<{ now: readonly GraphicElement[]; holds: unknown[] }>(
    ({ now, holds }, holdMs) => {
      const next = setGraphicMoments(now, { ...close, ...(holdMs && { holdMs }) });
      // The graphic's condition first, then its three layers, which makes the four columns
      // compared below. Only the 900 stays put.
      const held = [graphicMoments(next).condition, ...next.map(({ visible }) => visible)];
      return { now: next, holds: [...holds, held.map((one) => one?.holdMs)] };
    },
    { now: layers, holds: [] },
  );
  expect(shown.holds).toEqual([
    [3000, 900, 3000, 3000],
    [8000, 900, 8000, 8000],
    [undefined, 900, undefined, undefined],
  ]);
});

const own = { tables: null, revision: 0, previewAs: null };
/**
 * Stages from the race it is given, and has a list only when a row count is passed, so that the
 * search can also run without rows.
 */
const canvasOf = (race: Race, rowCount?: number): Canvas => ({
  stage: (staging) => stageRace(race, { ...staging, purpose: null }, own).race,
  now: race,
  ...(rowCount !== undefined && {
    list: { type: 'repeater', list: { type: 'standingsAll' }, rowCount } as RepeaterElement,
  }),
});

test('the canvas has nearly every moment', () => {
  const canvas = canvasOf(inventedRace(), 40);
  // The exact list is compared, so a moment that becomes reachable fails the test just as one that
  // is lost.
  const untried = choicesOf('row').filter((choice) => !tryItTarget(choice.make('row'), canvas));
  expect(untried.map(({ id }) => id)).toEqual([
    'lapDown',
    'movedUp',
    'movedDown',
    'localYellow',
    'red',
    'white',
  ]);
});

test('a moment is found in the race of the canvas, and in the rows that the list draws', () => {
  const race = inventedRace();
  // Sorted by descending position, so the first is the car furthest back, which a list of three
  // rows leaves out.
  const last = race.standings?.cars.toSorted((a, b) => b.position - a.position)[0];
  const followed: Race = {
    ...race,
    ...(race.director && { director: { ...race.director, focusedCarIdx: last?.carIdx ?? null } }),
  };
  const inPicture = showWhenChoices('row')
    .find(({ id }) => id === 'focused')
    ?.make('row');
  expect(tryItTarget(inPicture, canvasOf(followed, 40))).toMatchObject({ ms: 0 });
  // Nobody of the first three is in the picture before one of them fights for a place.
  expect(tryItTarget(inPicture, canvasOf(followed, 3))).toMatchObject({ ms: 8000 });
});

test('whoever is in the picture now, the leader can be seen there', () => {
  const race = inventedRace();
  const leads = showWhenChoices('focused')
    .find(({ id }) => id === 'leader')
    ?.make('focused');
  // Collects the cars without a target, so a failure shows which they are. Without standings the
  // result is undefined, which is no empty list, and the test fails too.
  const unseen = race.standings?.cars.filter(({ carIdx }) => {
    const followed = race.director && { director: { ...race.director, focusedCarIdx: carIdx } };
    return !tryItTarget(leads, canvasOf({ ...race, ...followed }));
  });
  expect(unseen).toEqual([]);
});

test('the canvas shows what viewers see for as long as a moment is tried', () => {
  const target = { kind: 'moment', ms: 9000, labelKey: '' } as const;
  // The second call comes while the first try still runs. If it took that state for the one to go
  // back to, `onAir` would still be true at the end.
  tryOnCanvas(target, undefined);
  tryOnCanvas(target, undefined);
  expect(canvasShows.get().onAir).toBe(true);
  // Another one begins where it ends.
  tryOnCanvas({ kind: 'scenario', id: 'results', labelKey: '' }, undefined);
  expect(canvasShows.get().onAir).toBe(true);
  // A change of the preview from outside ends the try.
  changePreview({ scenario: 'normal' });
  expect(canvasShows.get().onAir).toBe(false);
});
