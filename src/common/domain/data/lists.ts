// What a list element can show, one row an entry.
import type { Topic } from '../live/payloads.ts';

interface ListDef {
  kind: string;
  /** Cars of the field, drivers of the championship, or records with fields of their own. */
  rows: 'cars' | 'championship' | 'items';
  /** The topic that holds the rows. */
  topic: Topic;
  extraTopics?: readonly Topic[];
  /** Belongs to one car, named by a selector. */
  ofCar?: true;
}

// biome-ignore format: one list a line
const lists = [
  { kind: 'standingsAll', rows: 'cars', topic: 'standings' },
  { kind: 'standingsByClass', rows: 'cars', topic: 'standings' },
  { kind: 'topN', rows: 'cars', topic: 'standings' },
  { kind: 'pittedCars', rows: 'cars', topic: 'standings' },
  { kind: 'focusedNeighbours', rows: 'cars', topic: 'standings', extraTopics: ['director'] },
  { kind: 'triggered', rows: 'cars', topic: 'standings' },
  { kind: 'customData', rows: 'cars', topic: 'standings', extraTopics: ['customData', 'calculatedData'] },
  { kind: 'championshipStandings', rows: 'championship', topic: 'championship' },
  { kind: 'carLaps', rows: 'items', topic: 'history', ofCar: true },
  { kind: 'carStints', rows: 'items', topic: 'history', ofCar: true },
  { kind: 'teamDrivers', rows: 'items', topic: 'standings', ofCar: true },
  { kind: 'recentForm', rows: 'items', topic: 'session', ofCar: true },
  { kind: 'recentIncidents', rows: 'items', topic: 'history' },
  { kind: 'schedule', rows: 'items', topic: 'session' },
  { kind: 'partners', rows: 'items', topic: 'session' },
  { kind: 'sessionResults', rows: 'items', topic: 'results', extraTopics: ['session'] },
  { kind: 'stageResults', rows: 'items', topic: 'session' },
  { kind: 'pitStops', rows: 'items', topic: 'session' },
  { kind: 'driverChanges', rows: 'items', topic: 'session' },
  { kind: 'penalties', rows: 'items', topic: 'session' },
  { kind: 'raceCues', rows: 'items', topic: 'session' },
  { kind: 'teamStandings', rows: 'items', topic: 'championship' },
] as const satisfies readonly ListDef[];

export const LIST_KINDS: readonly (ListDef & { kind: ListKind })[] = lists;

type Row = (typeof lists)[number];
export type ListKind = Row['kind'];
/** Lists whose rows are records with fields of their own. */
export type ItemListKind = Extract<Row, { rows: 'items' }>['kind'];

const byKind = new Map<unknown, ListDef>(lists.map((list) => [list.kind, list]));

/** None for a kind that doesn't exist. */
export function listDef(kind: unknown): ListDef | undefined {
  return byKind.get(kind);
}

function rowsOf(list: unknown): ListDef['rows'] | undefined {
  return byKind.get((list as { type?: unknown } | null | undefined)?.type)?.rows;
}

/** Whether the list's rows are records that item data points read. */
export function isItemList(list: unknown): list is { type: ItemListKind } {
  return rowsOf(list) === 'items';
}

export function isChampionshipList(list: unknown): list is { type: 'championshipStandings' } {
  return rowsOf(list) === 'championship';
}
