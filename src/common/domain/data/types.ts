// Data points: the values that an overlay document can bind to.
import type { Topic } from '../live/payloads.ts';
import type { EnumKind } from './enumLabels.ts';
import type { ValueFormat } from './formats.ts';
import type { ItemListKind } from './lists.ts';

export type DataScope =
  | 'car'
  | 'session'
  | 'championship'
  | 'focusedTelemetry'
  | 'director'
  | 'brand'
  | 'config'
  | 'trigger'
  | 'listRow'
  | 'item';

export type ValueType = 'string' | 'number' | 'timeSec' | 'gapSec' | 'boolean' | 'flag' | 'enum';

/** Headings under which editors list the points. */
export type DataGroup =
  | 'driver'
  | 'timing'
  | 'pit'
  | 'qualifying'
  | 'career'
  | 'profile'
  | 'race'
  | 'track'
  | 'weather'
  | 'raceControl'
  | 'championship'
  | 'championshipTable'
  | 'telemetry'
  | 'camera'
  | 'brand'
  | 'settings'
  | 'listRow'
  | 'item';

export interface DataPoint {
  key: string;
  labelKey: string;
  scope: DataScope;
  valueType: ValueType;
  defaultFormatter: ValueFormat;
  /** Elements that show the point need a fallback. */
  nullable: boolean;
  /** Null for what the place in a list alone gives. */
  topic: Topic | null;
  extraTopics?: readonly Topic[];
  /** Not in any payload. In the session scope, without `computed`, only the page supplies it. */
  derived?: true;
  /** Worked out from payloads by a rule of its own. */
  computed?: true;
  /** One driver's row of the championship: takes a car selector. */
  rowField?: true;
  itemKind?: ItemListKind;
  colorValued?: true;
  imageValued?: true;
  countryValued?: true;
  /** A person's name: offers the name formats. */
  nameValued?: true;
  /** The list of its values, with their labels. */
  values?: EnumKind;
  /** Read while the setting is not stored. */
  defaultValue?: string;
  /** What a progress bar spans; "laps" is 0 to the session's laps. */
  range?: { min: number; max: number } | 'laps';
  group: DataGroup;
  requires?: 'profiles';
  /** Offered to simple editing only while searching. */
  audience?: 'advanced';
  /** Never offered to simple editing. */
  hidden?: true;
  /** Still read, no longer offered. */
  retired?: true;
}

/** Numbers that conditions can compare by size. */
export function isNumericValueType(type: ValueType): boolean {
  return type === 'number' || type === 'timeSec' || type === 'gapSec';
}
