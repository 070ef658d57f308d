/*
 * Turns a bound value into the text shown for it, by the format that the document names. Missing
 * values are settled first, then the formats that work on words or on values of several types; the
 * rest goes to a table of number writers, and a format without a writer gets plain text. Writers
 * and text formats answer with an empty string where they have nothing to say, and formatValue
 * turns that into the placeholder.
 */
import { docLimits } from '#common/document/format/limits.ts';
import { parseCountryCode } from '#common/domain/countries.ts';
import type { BoundValue, DataBinding } from '#common/domain/data/binding.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { clamp } from '#common/lib/clamp.ts';
import { clockText, formatDelta, formatLapTime } from '#common/lib/timeText.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { initialDotSurname, lastNameOf } from '../../../core/drivers/names.ts';
import { hasDecimalComma, writeNumber } from '../../../core/texts/numbers.ts';
import { addTexts, type Language, translateIn } from '../../../core/texts/translate.ts';
import { formatSpeed, formatTemperature, wetnessKey } from '../../../core/texts/units.ts';
import { gearText } from '../../kit/gearText.ts';
import { labelOfEnumValue } from './enumLabel.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

export interface FormatOptions {
  imperial: boolean;
  lang: Language;
  /** Whose value it is: some fields have words of their own. */
  binding?: Pick<DataBinding, 'scope' | 'field'>;
}

export function formatOptionsOf({ units, language }: Pick<SceneConfig, 'units' | 'language'>): FormatOptions {
  return { imperial: units === 'imperial', lang: language ?? 'en' };
}

/** The value as it is read on air; the placeholder where there is none, and where it isn't of the format's kind. */
export function formatValue(
  format: ValueFormat | undefined,
  value: BoundValue | undefined,
  placeholder: string,
  decimals: number | undefined,
  options: FormatOptions,
): string {
  // Only null and undefined are missing here: 0 and an empty string go on to their format.
  if (value === null || value === undefined) return placeholder;
  const { lang } = options;
  switch (format) {
    case 'wetness': {
      const key = typeof value === 'number' ? wetnessKey(value) : null;
      return key ? translateIn(lang, key) : placeholder;
    }
    case 'boolean':
      // Goes by truthiness: 0 reads as no, but the text 'false' as yes.
      return translateIn(lang, value ? 'overlay.custom.yes' : 'overlay.custom.no');
    case 'flagLabel':
    case 'enumLabel': {
      const label = labelOfEnumValue(format, value, lang, options.binding);
      // A value that no list knows is shown by its raw name, so 'something-new' reads 'SOMETHING
      // NEW'; null gives the placeholder.
      return label === undefined ? String(value).replaceAll('-', ' ').toUpperCase() : (label ?? placeholder);
    }
    case 'abbrev3':
    case 'lastName':
    case 'initialDot':
    case 'countryFlag':
      return textFormats[format](String(value)) || placeholder;
    default:
      break;
  }
  const write = format && numberFormats[format];
  if (!write) {
    // Text stays as it is even if it looks like a number: '3.6' keeps its point where numbers are
    // written with a comma.
    if (typeof value !== 'number') return String(value);
    // Means, quotients and readings would have fifteen.
    return writeNumber(value, hasDecimalComma(lang), { most: decimalsOf(decimals) ?? MOST_DECIMALS });
  }
  // Number formats don't parse text: '12' as an integer gives the placeholder, as do NaN and the
  // infinities.
  if (typeof value !== 'number' || !Number.isFinite(value)) return placeholder;
  // Decimals that aren't set are passed on as undefined, so that the writer's own default holds: 1
  // for lap times and gaps, 0 for the clock.
  return write(value, { ...options, decimals: decimalsOf(decimals) }) || placeholder;
}

const MOST_DECIMALS = 3;

type NumberOptions = FormatOptions & { decimals: number | undefined };

/**
 * The sign is tested before rounding, so 0.04 still reads '+0.0', while 0 and less are empty.
 */
const behind = (sec: number, { decimals = 1 }: NumberOptions) => (sec > 0 ? formatDelta(sec, decimals) : '');

/** Empty where the number says nothing. */
const numberFormats: { readonly [F in ValueFormat]?: (value: number, options: NumberOptions) => string } = {
  integer: (value, { binding }) => (binding?.field === 'gear' ? gearText(value) : String(whole(value))),
  lapTime: (sec, { decimals = 1 }) => formatLapTime(sec, decimals),
  gap: behind,
  raceGap: behind,
  raceInterval: behind,
  clock: (sec, { decimals = 0 }) => clockText(sec, decimals),
  ordinal: (value) => (value > 0 ? `P${whole(value)}` : ''),
  percent: (value) => `${whole(value * 100)}%`,
  speed: (kph, { imperial, lang }) => {
    const { value, unit } = formatSpeed(kph, imperial, translateIn(lang, 'units.kph'));
    return `${value} ${unit}`;
  },
  temp: (celsius, { imperial }) => {
    const { value, unit } = formatTemperature(celsius, imperial);
    return value + unit;
  },
};

const textFormats = {
  abbrev3: (name: string) => formatDriverName(name, 'surname3'),
  lastName: lastNameOf,
  initialDot: initialDotSurname,
  countryFlag,
};

/** The sign of a country: two letters of an alphabet of their own. */
function countryFlag(country: string): string {
  const code = parseCountryCode(country) ?? '';
  if (!/^[A-Z]{2}$/.test(code)) return '';
  // Moves each letter as far from 0x1f1e6 as it is from A, which is 65: in DE, D is 68 and gives
  // 0x1f1e9, E is 69 and gives 0x1f1ea.
  return String.fromCodePoint(...[...code].map((letter) => 0x1f1e6 + letter.charCodeAt(0) - 65));
}

/** Adding 0 turns -0 into 0. */
function whole(value: number): number {
  return Math.round(value) + 0;
}

function decimalsOf(decimals: number | undefined): number | undefined {
  // NaN and the infinities count as not set. Others are rounded, then held in range, so -2 gives
  // 0. The cast is there because Number.isFinite doesn't narrow the type.
  return Number.isFinite(decimals) ? clamp(Math.round(decimals as number), 0, docLimits.decimals) : undefined;
}
