// The formats that turn a bound value into text.
import type { DataPoint } from './types.ts';

export const FORMATS = [
  'plain',
  'integer',
  'lapTime',
  'gap',
  'raceGap',
  'raceInterval',
  'clock',
  'ordinal',
  'percent',
  'speed',
  'temp',
  'flagLabel',
  'enumLabel',
  'wetness',
  'boolean',
  'abbrev3',
  'lastName',
  'initialDot',
  'countryFlag',
] as const;
export type ValueFormat = (typeof FORMATS)[number];

const formatIds: ReadonlySet<unknown> = new Set(FORMATS);

export function isValueFormat(id: unknown): id is ValueFormat {
  return formatIds.has(id);
}

/** The car field that each race format belongs to; it knows cars that are out, in the pits or laps down. */
const raceGapFields: Partial<Record<ValueFormat, string>> = {
  raceGap: 'gapToLeaderSec',
  raceInterval: 'classIntervalSec',
};

export function isRaceGapFormat(format: unknown): format is 'raceGap' | 'raceInterval' {
  return format === 'raceGap' || format === 'raceInterval';
}

export interface ValueForm {
  readonly format: ValueFormat;
  readonly decimals?: number | undefined;
}

/** How a text begins to write the value. Laps are won by thousandths. */
export function usualForm({ defaultFormatter: format }: DataPoint): ValueForm {
  return format === 'lapTime' ? { format, decimals: 3 } : { format };
}

const specialNumberFormats: readonly ValueFormat[] = ['ordinal', 'percent', 'speed', 'temp', 'wetness'];

/** The formats that an editor offers for the point. */
export function formatOptionsFor(point: DataPoint): ValueFormat[] {
  switch (point.valueType) {
    case 'string':
      if (point.countryValued) return ['plain', 'countryFlag'];
      return point.nameValued ? ['plain', 'abbrev3', 'lastName', 'initialDot'] : ['plain'];
    case 'number': {
      const formats: ValueFormat[] = ['integer', 'plain'];
      if (specialNumberFormats.includes(point.defaultFormatter)) formats.push(point.defaultFormatter);
      if (point.values) formats.push('enumLabel');
      return formats;
    }
    case 'timeSec':
      return ['lapTime', 'clock'];
    case 'gapSec': {
      const race = FORMATS.find((format) => raceGapFields[format] === point.key);
      return point.scope === 'car' && race ? ['gap', race] : ['gap'];
    }
    case 'boolean':
      return ['boolean'];
    case 'flag':
      return ['flagLabel'];
    case 'enum':
      return ['enumLabel'];
  }
}
