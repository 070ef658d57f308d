// What values are resolved against: the latest payloads, and the row that the asking element stands in.
import type { CalculatedSnapshot, LiveCustomData } from '../../document/data/types.ts';
import type { BoundValue } from '../../domain/data/binding.ts';
import type {
  ChampionshipPayload,
  DirectorPayload,
  HistoryPayload,
  LiveDataPayload,
  PositionHistoryPayload,
  ResultsPayload,
  SessionPayload,
  StandingsCar,
  StandingsPayload,
} from '../../domain/live/payloads.ts';
import type { ShowcallerSnapshot } from '../../domain/live/raceRecords.ts';

/** One row of a list: a driver, a record of the list's own, or both. */
export interface ListItemRow {
  readonly custId: number | null;
  readonly car: StandingsCar | null;
  /** Of a championship's driver who is in no car now. */
  readonly entrant?: { readonly custId: number; readonly carClass: string };
  readonly item?: Readonly<Record<string, BoundValue>>;
}

/** The live fires of a graphic's triggers, by trigger id; the newest last. */
export type TriggerFires = Readonly<
  Record<
    string,
    {
      readonly instances: readonly {
        /** Null for a trigger of the session. */
        readonly carIdx: number | null;
        readonly value: BoundValue;
        readonly snap?: Readonly<Record<string, BoundValue>>;
      }[];
    }
  >
>;

/** Each car's last change of place. Times are of the wall clock, ms. */
export interface PlaceChanges {
  readonly now: number;
  readonly byCar: ReadonlyMap<number, { readonly dir: 'up' | 'down'; readonly at: number }>;
}

export interface BindingContext {
  readonly session?: SessionPayload | null;
  readonly liveData?: LiveDataPayload | null;
  readonly standings?: StandingsPayload | null;
  readonly director?: DirectorPayload | null;
  readonly championship?: ChampionshipPayload | null;
  readonly history?: HistoryPayload | null;
  readonly positionHistory?: PositionHistoryPayload | null;
  readonly results?: ResultsPayload | null;
  readonly showcaller?: ShowcallerSnapshot | null;
  readonly customData?: LiveCustomData | null;
  readonly calculatedData?: CalculatedSnapshot | null;
  readonly row?: ListItemRow | null;
  readonly rowCar?: StandingsCar | null;
  /** Counted from 1. */
  readonly listRow?: number | null;
  /** The row stands among cars of several classes, in one order for all. */
  readonly inMixedField?: boolean;
  /** Values of the session that only pages know. */
  readonly derived?: Readonly<Record<string, BoundValue>> | null;
  readonly triggers?: TriggerFires | null;
  /** Absent: the focused car is followed; null: none is. */
  readonly followCarNumber?: string | null;
  /** Which one it is, where several have the number. */
  readonly followCarIdx?: number | undefined;
  readonly placeChanges?: PlaceChanges | null;
  /** The car that has just ended its talk on the radio. */
  readonly talkerIdx?: number | null;
}

/** What a row adds. */
export type RowContext = Pick<BindingContext, 'row' | 'rowCar' | 'listRow'>;

/**
 * The context of one row. It stands on the other one instead of copying it, as on pages some members cost to read; so
 * a spread of it holds the row alone.
 */
export function rowContext(context: BindingContext, row: RowContext): BindingContext {
  return Object.assign(Object.create(context), row);
}

const noCars: readonly StandingsCar[] = [];

export function carsOf({ standings }: BindingContext): readonly StandingsCar[] {
  return standings?.cars ?? noCars;
}

/** Works out one field of a session or a car. undefined and null both mean that there is no value now. */
export type Reader<Subject> = (subject: Subject, context: BindingContext) => BoundValue | undefined;

/** A text, number or boolean of the record as it stands; null for lists and records. */
export function memberValue(record: object | null | undefined, field: string): BoundValue {
  const value = (record as Readonly<Record<string, unknown>> | null | undefined)?.[field];
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? value : null;
}

export function positiveOrNull(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : null;
}

/** Blank text is no value. */
export function textOrNull(value: unknown): string | null {
  return typeof value === 'string' && value.trim() !== '' ? value : null;
}

/** Signed differences go on air as plain numbers. */
export function milliseconds(sec: number | null | undefined): number | null {
  return typeof sec === 'number' ? Math.round(sec * 1000) / 1000 : null;
}
