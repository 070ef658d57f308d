// What fills the rows of a repeater or a ticker, as overlay documents store it.
import type { CarSelector } from './selectors.ts';

type CarRef = Exclude<CarSelector, { type: 'row' }>;

export type CarListSource =
  | { readonly type: 'standingsAll' | 'pittedCars' }
  | { readonly type: 'standingsByClass'; readonly classId: number }
  | { readonly type: 'topN' | 'focusedNeighbours'; readonly n?: number }
  | { readonly type: 'triggered'; readonly trigger?: string }
  | CustomListSource;

export interface CustomListFilter {
  readonly op: 'hasValue' | 'eq' | 'ne' | 'gt' | 'gte' | 'lt' | 'lte';
  readonly value?: string | number | boolean;
}

/** Drivers in the order of a field of the operator's own tables. */
export interface CustomListSource {
  readonly type: 'customData';
  readonly binding: {
    readonly scope: 'car';
    readonly selector: { readonly type: 'row' };
    readonly field: string;
  };
  readonly direction?: 'asc' | 'desc';
  readonly onlySavedRows?: boolean;
  /** Lists the drivers of the table, also those who aren't in the session. */
  readonly includeAbsent?: boolean;
  readonly filter?: CustomListFilter;
}

/** A session of the event: by its number, or the latest of a kind. */
export type ResultsPick = 'previous' | 'qualify' | 'practice' | 'race' | { readonly sessionNum: number };

export type StandingsOrder = 'confirmed' | 'projected';

export type ItemListSource =
  | { readonly type: 'carLaps'; readonly car: CarRef; readonly newestFirst?: boolean }
  | { readonly type: 'carStints'; readonly car: CarRef; readonly includeCurrent?: boolean }
  | { readonly type: 'teamDrivers' | 'recentForm'; readonly car: CarRef }
  | { readonly type: 'schedule'; readonly onlyUpcoming?: boolean }
  | { readonly type: 'sessionResults'; readonly session: ResultsPick; readonly classId?: number }
  | { readonly type: 'stageResults'; readonly stage: 'latest' | number }
  | { readonly type: 'penalties'; readonly includeCleared?: boolean }
  | { readonly type: 'teamStandings'; readonly order?: StandingsOrder }
  | { readonly type: 'recentIncidents' | 'partners' | 'pitStops' | 'driverChanges' | 'raceCues' };

export interface ChampionshipListSource {
  readonly type: 'championshipStandings';
  readonly order?: StandingsOrder;
  readonly carClass?: string;
  readonly fromRank?: number;
}

export type ListSource = CarListSource | ItemListSource | ChampionshipListSource;
