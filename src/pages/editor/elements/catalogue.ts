// All live values that a graphic can show, as the data panel lists them.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { dataPointCatalogue } from '#common/domain/data/find.ts';
import { itemDataPoints } from '#common/domain/data/items.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList, isItemList } from '#common/domain/data/lists.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import type { DataGroup, DataPoint, DataScope } from '#common/domain/data/types.ts';
import { placeInRows } from '../doc/cars.ts';
import { elementsIn } from '../doc/elements.ts';
import { tableFieldBinding } from '../values/tableFields.ts';
import { isSameBinding } from '../values/valueRows.ts';

/** "suggested": what goes with the rest; "league": the operator's own tables. */
export type EntryGroup = DataGroup | 'suggested' | 'league';

export interface CatalogueEntry {
  readonly group: EntryGroup;
  readonly point: DataPoint;
  /** What an element shows that takes it. */
  readonly binding: DataBinding;
}

export interface Who {
  /** Null: the session is meant, and no car. */
  readonly car: CarSelector | null;
  /** In whose row the value will stand. */
  readonly list: ListSource | undefined;
}

const groupOrder: readonly EntryGroup[] = [
  ...(['suggested', 'league', 'item', 'driver', 'timing', 'pit', 'qualifying', 'championship'] as const),
  ...(['telemetry', 'career', 'profile', 'listRow', 'race', 'raceControl', 'track', 'weather'] as const),
  ...(['championshipTable', 'camera', 'brand', 'settings'] as const),
];

/** Of everything that the program knows, in the order of their groups. */
export function liveCatalogueEntries({ car, list }: Who): readonly CatalogueEntry[] {
  const isOffered = ({ scope, retired, hidden }: DataPoint) =>
    !retired && !hidden && scope !== 'trigger' && (scope !== 'listRow' || list !== undefined);
  const ofItem =
    car?.type === 'row' && isItemList(list)
      ? itemDataPoints.filter(({ itemKind }) => itemKind === list.type)
      : [];
  const selector = car ?? { type: 'focused' };
  const entries = [...ofItem, ...dataPointCatalogue].filter(isOffered).map((point): CatalogueEntry => {
    const { scope, key, group, rowField } = point;
    const isOfCar = scope === 'car' || rowField === true;
    return { group, point, binding: { scope, ...(isOfCar && { selector }), field: key } };
  });
  // A championship has drivers who aren't in the race: their cars have nothing to show.
  const ofList = car?.type === 'row' && isChampionshipList(list) ? 'championship' : undefined;
  const placeOf = ({ group }: CatalogueEntry) => (group === ofList ? -1 : groupOrder.indexOf(group));
  return entries.toSorted((a, b) => placeOf(a) - placeOf(b));
}

export function leagueEntries(fields: readonly DataPoint[], list: ListSource | undefined): CatalogueEntry[] {
  return fields.map((point) => ({
    group: 'league',
    point,
    binding: tableFieldBinding(point, list !== undefined),
  }));
}

/** Whether the value belongs to one car, and not to the session. */
export function isCarLevel({ scope, rowField }: DataPoint): boolean {
  return rowField === true || ['car', 'item', 'listRow', 'focusedTelemetry'].includes(scope);
}

/** What graphics show most, the most usual first. Of one car its place within the class, as on its card and in the tower. */
const usual: { readonly [S in DataScope]?: readonly string[] } = {
  car: [
    ...['driverName', 'position', 'carNumber', 'team', 'gapToLeaderSec', 'lastLapTimeSec', 'bestLapTimeSec'],
    ...['intervalSec', 'className', 'pitStopCount', 'country'],
  ],
  session: ['sessionTimeRemainingSec', 'sessionLapsRemaining', 'trackName', 'flag', 'airTempC', 'trackTempC'],
  championship: ['displayName', 'rank', 'points', 'carNumber', 'team', 'pointsGapToLeader'],
};
const MOST_SUGGESTED = 4;

/**
 * The next that the graphic, or the row, doesn't show yet. What it has got since `before` keeps its line, or the others would
 * move up under the pointer.
 */
export function suggestedEntries(
  entries: readonly CatalogueEntry[],
  doc: GraphicDoc,
  before: GraphicDoc,
  { car, list, listId }: Who & { readonly listId: string | undefined },
): CatalogueEntry[] {
  // Rows of other lists have their own values, which stand open anyway.
  if (car?.type === 'row' && isItemList(list)) return [];
  const scope =
    car === null ? 'session' : car.type === 'row' && isChampionshipList(list) ? 'championship' : 'car';
  const placeOfCar = () => {
    if (car?.type === 'row') return placeInRows(doc.elements.find(({ id }) => id === listId));
    return car?.type === 'byPosition' ? 'position' : 'classPosition';
  };
  const isMissingIn = (graphic: GraphicDoc) => {
    const shown = elementsIn(graphic, listId).flatMap((element) =>
      'binding' in element && element.binding ? [element.binding] : [],
    );
    return ({ binding }: CatalogueEntry) => !shown.some((one) => isSameBinding(one, binding));
  };
  const offered = (usual[scope] ?? [])
    .map((key) => (scope === 'car' && key === 'position' ? placeOfCar() : key))
    .flatMap((key) => entries.find(({ point }) => point.key === key && point.scope === scope) ?? [])
    .filter(isMissingIn(before));
  const lastFree = offered.filter(isMissingIn(doc))[MOST_SUGGESTED - 1];
  return offered
    .slice(0, lastFree ? offered.indexOf(lastFree) + 1 : undefined)
    .map((entry) => ({ ...entry, group: 'suggested' }));
}

export function grouped(
  entries: readonly CatalogueEntry[],
): (readonly [group: EntryGroup, entries: readonly CatalogueEntry[]])[] {
  return [...Map.groupBy(entries, ({ group }) => group)];
}
