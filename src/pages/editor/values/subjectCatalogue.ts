// The subjects as pickers list them.
import type { ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList, isItemList } from '#common/domain/data/lists.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { SubjectId } from './subjects.ts';

/** What has to be said about a subject beside its kind. */
export type SubjectParam = 'classId' | 'position' | 'carNumber' | 'carIdx' | 'trigger';

export interface SubjectEntry {
  readonly id: SubjectId;
  /** The heading under which it is listed. */
  readonly group: 'row' | 'cars' | 'race' | 'show';
  readonly params: readonly SubjectParam[];
  /** Offered only where it is chosen already, or where there is something to choose. */
  readonly rare?: true;
}

const entry = (
  group: SubjectEntry['group'],
  id: SubjectId,
  params: SubjectEntry['params'] = [],
): SubjectEntry => ({ id, group, params });

/** In the order of the pickers. */
export const subjectCatalogue: readonly SubjectEntry[] = [
  entry('row', 'item'),
  entry('row', 'row'),
  entry('row', 'championshipRow'),
  entry('row', 'listRow'),
  entry('cars', 'focused'),
  entry('cars', 'focusedAhead'),
  entry('cars', 'focusedBehind'),
  entry('cars', 'focusedAheadClass'),
  entry('cars', 'focusedBehindClass'),
  entry('cars', 'byPosition', ['position']),
  entry('cars', 'byClassPosition', ['classId', 'position']),
  entry('cars', 'byCarNumber', ['carNumber']),
  { ...entry('cars', 'byCarIdx', ['carIdx']), rare: true },
  entry('cars', 'followed'),
  entry('cars', 'fastestLapHolder'),
  entry('cars', 'lastOvertaker'),
  entry('cars', 'lastOvertaken'),
  entry('cars', 'radioTransmitter'),
  entry('cars', 'cautionCause'),
  entry('cars', 'freePass'),
  entry('cars', 'paceCar'),
  entry('race', 'session'),
  { ...entry('race', 'league'), rare: true },
  entry('race', 'championship'),
  entry('race', 'focusedTelemetry'),
  entry('show', 'director'),
  entry('show', 'brand'),
  entry('show', 'config'),
  { ...entry('show', 'trigger', ['trigger']), rare: true },
];

/** Nothing is unknown: the car in the picture stands in. */
export function subjectEntry(id: SubjectId): SubjectEntry {
  return (subjectCatalogue.find((known) => known.id === id) ??
    subjectCatalogue.find((known) => known.id === 'focused')) as SubjectEntry;
}

/** Whether a row of the list has that subject; outside of lists none of the rows' subjects exists. */
export function isOfRow(id: SubjectId, list: ListSource | undefined): boolean {
  if (!list) return false;
  if (id === 'item') return isItemList(list);
  if (id === 'championshipRow') return isChampionshipList(list) || !isItemList(list);
  return true;
}

const ofCars: readonly Topic[] = ['standings', 'director', 'liveData', 'session'];
const topics: { readonly [Id in SubjectId]?: readonly Topic[] } = {
  session: ['session', 'liveData', 'standings', 'showcaller'],
  config: ['session'],
  brand: ['session'],
  trigger: ['session'],
  item: ['session'],
  listRow: ['session'],
  focusedTelemetry: ['director'],
  director: ['director'],
  championship: ['championship', 'standings', 'director', 'session'],
  championshipRow: ['championship', 'standings', 'director', 'session'],
};

/** What the samples of the subject's values are made from. */
export function subjectTopics(id: SubjectId): readonly Topic[] {
  return topics[id] ?? [...ofCars, 'positionHistory', 'showcaller'];
}
