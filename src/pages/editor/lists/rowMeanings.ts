// What the rows of different lists have in common: each calls the place, the name and the main figure in its own way.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { customFieldKey, parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import { itemDataPoints } from '#common/domain/data/items.ts';
import type { ChampionshipListSource, ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList, isItemList } from '#common/domain/data/lists.ts';
import { car, item, standing } from '#common/templates/kit/data.ts';
import { nameColumnField } from '../data/driverNames.ts';
import { findPlaceField } from './tablePlace.ts';

type Tables = readonly CustomDataCollection[];

export type Meaning =
  | 'place'
  | 'classPlace'
  | 'name'
  | 'number'
  | 'team'
  | 'country'
  | 'class'
  | 'classColour'
  | 'logo'
  /** By which the list is ordered: a gap, points, a time. */
  | 'figure'
  /** Of a championship: as it was before the race, or as it will be when the race ends so. */
  | 'otherPlace'
  | 'otherFigure'
  | 'next'
  | 'bestLap'
  /** Of a car its newest one, of a lap its own. */
  | 'lap'
  | 'start';

/** The best first. */
export type RowMeanings = { readonly [M in Meaning]?: readonly DataBinding[] };

const rowNumber: DataBinding = { scope: 'listRow', field: 'number' };

const ofCars: RowMeanings = {
  place: [car('row', 'position')],
  classPlace: [car('row', 'classPosition')],
  name: [car('row', 'driverName')],
  number: [car('row', 'carNumber')],
  team: [car('row', 'team')],
  country: [car('row', 'country')],
  class: [car('row', 'className')],
  classColour: [car('row', 'classColor')],
  logo: [car('row', 'teamLogo')],
  figure: [car('row', 'gapToLeaderSec')],
  next: [car('row', 'intervalSec')],
  bestLap: [car('row', 'bestLapTimeSec')],
  lap: [car('row', 'lastLapTimeSec')],
  start: [car('row', 'startPosition')],
};

function championshipMeanings({ order }: ChampionshipListSource): RowMeanings {
  const places = [standing('row', 'rank'), standing('row', 'projectedRank')];
  const figures = [standing('row', 'points'), standing('row', 'projectedPoints')];
  if (order === 'projected') for (const pair of [places, figures]) pair.reverse();
  return {
    place: places.slice(0, 1),
    otherPlace: places.slice(1),
    classPlace: [standing('row', 'classRank')],
    name: [standing('row', 'displayName')],
    number: [standing('row', 'carNumber')],
    team: [standing('row', 'team')],
    country: [standing('row', 'country')],
    class: [standing('row', 'carClass')],
    figure: figures.slice(0, 1),
    otherFigure: figures.slice(1),
    next: [standing('row', 'pointsGapToNext')],
  };
}

/** Of all lists of records: those that a list has count. */
const ofRecords: { readonly [M in Meaning]?: readonly string[] } = {
  place: ['position', 'rank', 'finish', 'round', 'stint', 'lap'],
  classPlace: ['classPosition'],
  name: ['driverName', 'name', 'driver', 'toDriver', 'teamName', 'track'],
  number: ['carNumber'],
  country: ['country'],
  class: ['className'],
  classColour: ['classColor'],
  logo: ['logo'],
  figure: ['points', 'gapToWinnerSec', 'timeSec', 'pitLaneSec', 'date', 'penaltySec', 'incidents'],
  next: ['deltaToBestSec'],
  bestLap: ['bestLapTimeSec'],
  start: ['start'],
};

export function rowMeanings(list: ListSource, tables: Tables): RowMeanings {
  if (isChampionshipList(list)) return championshipMeanings(list);
  if (isItemList(list)) return recordMeanings(list.type);
  return list.type === 'customData' ? tableMeanings(list, tables) : ofCars;
}

function recordMeanings(kind: string): RowMeanings {
  const keys = new Set(itemDataPoints.filter(({ itemKind }) => itemKind === kind).map(({ key }) => key));
  const entries = Object.entries(ofRecords).map(([meaning, fields]) => [
    meaning,
    fields.filter((field) => keys.has(field)).map(item),
  ]);
  const known: RowMeanings = Object.fromEntries(entries);
  return {
    ...known,
    place: [...(known.place ?? []), rowNumber],
    ...(kind === 'carLaps' && { lap: [item('timeSec')] }),
  };
}

/** Only the table itself knows drivers who aren't in the session. */
function tableMeanings(
  { binding, direction, includeAbsent }: Extract<ListSource, { type: 'customData' }>,
  tables: Tables,
): RowMeanings {
  const place = findPlaceField(tables, { binding, direction });
  const key = parseCustomFieldKey(binding.field);
  const name = includeAbsent ? tableNameField(binding.field, tables) : null;
  return {
    ...ofCars,
    place: [...(place ? [car('row', place as `custom.${string}`)] : []), rowNumber],
    name: [...(name ? [car('row', name)] : []), car('row', 'driverName')],
    figure: key?.type === 'number' ? [binding] : [],
  };
}

/** The column of names in the table of a field; null when it has none. */
export function tableNameField(field: string, tables: Tables): `custom.${string}` | null {
  const key = parseCustomFieldKey(field);
  const table = tables.find(({ id }) => id === key?.collectionId);
  const names = table?.scope === 'driver' ? nameColumnField(table) : undefined;
  if (!table || !names) return null;
  return customFieldKey({ type: 'text', collectionId: table.id, fieldId: names.id });
}
