/*
 * Holds the static data tables to one another and pins what the lookups return. The first group
 * walks whole tables, so a new row is checked without a new case. The remaining cases ask for
 * points, labels, formats and selectors by name and compare the answers with fixed examples,
 * including names that must find nothing. No case changes the shared tables, so their order
 * doesn't matter.
 */
import { describe, expect, it } from 'vitest';
import { enumLabelKey, enumLabels } from './enumLabels.ts';
import { dataPointCatalogue, findDataPoint } from './find.ts';
import { formatOptionsFor, isValueFormat } from './formats.ts';
import { itemDataPointFor, itemDataPoints, itemKindsForKey } from './items.ts';
import { isChampionshipList, isItemList, LIST_KINDS } from './lists.ts';
import { newSelector, selectorTypes, topicsOfSelector } from './selectors.ts';

const allPoints = [...dataPointCatalogue, ...itemDataPoints];

describe('the catalogue', () => {
  it('names every point once, and formats and value lists that exist', () => {
    // The list kind belongs to the name because lists share keys: `item.carLaps.lap` and
    // `item.penalties.lap` are two points, but both would be `item.lap` without it.
    const names = allPoints.map((point) => `${point.scope}.${point.itemKind ?? ''}.${point.key}`);
    expect(new Set(names).size).toBe(names.length);
    // A default format must also be among those offered for the point. A `code` row passes only
    // because its value list adds `enumLabel` to the number formats.
    const broken = allPoints.filter(
      (point) =>
        !isValueFormat(point.defaultFormatter) ||
        !formatOptionsFor(point).includes(point.defaultFormatter) ||
        (point.values && !enumLabels[point.values]),
    );
    expect(broken).toEqual([]);
  });

  it('has a table of fields for each list of records', () => {
    const kinds = LIST_KINDS.filter((list) => isItemList({ type: list.kind })).map((list) => list.kind);
    // Comparing sets ignores order. A kind whose table is empty yields no point, so it fails here.
    expect(new Set(itemDataPoints.map((point) => point.itemKind))).toEqual(new Set(kinds));
    expect(kinds).toHaveLength(14);
    expect([
      isItemList({ type: 'topN' }),
      isItemList(null),
      isChampionshipList({ type: 'championshipStandings' }),
    ]).toEqual([false, false, true]);
  });
});

describe('findDataPoint', () => {
  it.each([
    ['car', 'driverName', { topic: 'standings', nullable: false, nameValued: true }],
    ['car', 'profileShortName', { retired: true, requires: 'profiles' }],
    ['car', 'gapToLeaderSec', { valueType: 'gapSec', defaultFormatter: 'gap' }],
    ['session', 'flag', { topic: 'liveData', valueType: 'flag' }],
    ['session', 'statusCountdown', { derived: true }],
    ['trigger', 'snap.lap', { labelKey: 'dataPoint.trigger.snapshot', nullable: true }],
    ['item', 'penaltyType', { labelKey: 'dataPoint.item.penaltyType', itemKind: 'penalties' }],
    [
      'session',
      'custom.color.cd-team.cd-main_2',
      { topic: 'customData', valueType: 'string', colorValued: true },
    ],
    ['car', 'custom.number.cd-a.cd-b', { scope: 'car', valueType: 'number', defaultFormatter: 'plain' }],
  ])('%s.%s', (scope, field, expected) => {
    // Compares only the properties listed in the row; others on the point may change freely.
    expect(findDataPoint(scope, field)).toMatchObject(expected);
  });

  // `snap.` has an empty name after its prefix, which counts as no snapshot, so the lookup falls
  // through to the table and finds nothing.
  it.each([
    ['car', 'sectorTimes'],
    ['session', 'driverName'],
    ['trigger', 'snap.'],
    ['brand', 'custom.text.cd-a.cd-b'],
    ['car', 'custom.list.cd-a.cd-b'],
    ['car', 'custom.text.a.b'],
  ])('knows no %s.%s', (scope, field) => {
    expect(findDataPoint(scope, field)).toBeUndefined();
  });
});

it('tells the fields of one list from those of another', () => {
  expect(itemDataPointFor('penalties', 'lap')?.nullable).toBe(true);
  expect(itemDataPointFor('carLaps', 'lap')).toMatchObject({ nullable: false, topic: 'history' });
  expect(itemDataPointFor('partners', 'lap')).toBeUndefined();
  expect(itemKindsForKey('name')).toEqual(['teamDrivers', 'schedule', 'partners']);
});

it('labels values, hides the silent ones and leaves unknown ones alone', () => {
  // Null means known but silent, undefined means unknown or for selects only. The string '3' finds
  // the number 3 because values are keyed as strings.
  expect([
    enumLabelKey('flag', 'red'),
    enumLabelKey('flag', 'none'),
    enumLabelKey('flag', 'purple'),
    enumLabelKey('paceMode', 4),
    enumLabelKey('skies', '3'),
    enumLabelKey('units', 'metric'),
  ]).toEqual(['overlay.enum.flag.red', null, undefined, null, 'overlay.enum.skies.3', undefined]);
});

it.each([
  ['car', 'country', ['plain', 'countryFlag']],
  ['car', 'driverName', ['plain', 'abbrev3', 'lastName', 'initialDot']],
  ['car', 'position', ['integer', 'plain', 'ordinal']],
  ['car', 'classIntervalSec', ['gap', 'raceInterval']],
  ['car', 'intervalSec', ['gap']],
  ['session', 'skies', ['integer', 'plain', 'enumLabel']],
])('offers the formats of %s.%s', (scope, field, formats) => {
  const point = findDataPoint(scope, field);
  // A missing point leaves undefined here, which fails against the expected list.
  expect(point && formatOptionsFor(point)).toEqual(formats);
});

it('offers sixteen car selectors, each with the topics that finding the car takes', () => {
  expect(new Set(selectorTypes).size).toBe(16);
  expect(newSelector('byClassPosition')).toEqual({ type: 'byClassPosition', classId: 0, position: 1 });
  expect(topicsOfSelector({ type: 'paceCar' })).toEqual(['standings', 'session']);
  expect(topicsOfSelector({ type: 'row' })).toEqual([]);
});
