// Measured values in the units of the viewers.
import { writeNumber } from './numbers.ts';

export interface Measure {
  value: string;
  unit: string;
}

export function formatSpeed(kph: number, imperial: boolean, metricUnit: string): Measure {
  return imperial ? measure(kph * 0.621371, 'mph') : measure(kph, metricUnit);
}

/** Written without a blank: "31°C". */
export function formatTemperature(celsius: number, imperial: boolean): Measure {
  return imperial ? measure((celsius * 9) / 5 + 32, '°F') : measure(celsius, '°C');
}

export function formatTrackLength(metres: number, imperial: boolean, decimalComma = false): Measure {
  const length = metres / (imperial ? 1609.344 : 1000);
  return { value: writeNumber(length, decimalComma, { least: 2, most: 2 }), unit: imperial ? 'mi' : 'km' };
}

export function formatAltitude(metres: number, imperial: boolean): Measure {
  return imperial ? measure(metres / 0.3048, 'ft') : measure(metres, 'm');
}

const KiB = 1024;
const MiB = KiB * 1024;
const GiB = MiB * 1024;

/** "1.5 MB", as file managers count; empty for what is no size. Texts take `{ bytes }` and write it themselves. */
export function formatByteSize(bytes: number, decimalComma: boolean): string {
  if (!Number.isFinite(bytes) || bytes < 0) return '';
  const short = (size: number) => writeNumber(size, decimalComma, { most: 1 });
  if (bytes >= GiB) return `${short(bytes / GiB)} GB`;
  return bytes >= MiB ? `${short(bytes / MiB)} MB` : `${Math.ceil(bytes / KiB)} KB`;
}

const MINUTE = 60_000;
const spans: readonly (readonly [unit: Intl.RelativeTimeFormatUnit, ms: number])[] = [
  ['year', 365 * 24 * 60 * MINUTE],
  ['month', 30 * 24 * 60 * MINUTE],
  ['week', 7 * 24 * 60 * MINUTE],
  ['day', 24 * 60 * MINUTE],
  ['hour', 60 * MINUTE],
  ['minute', MINUTE],
];

/** "2 hours ago", "yesterday"; empty for less than a minute, for times to come and for what is no time. */
export function formatAgo(locale: string, time: string | number | Date, now: number = Date.now()): string {
  const passed = now - new Date(time).getTime();
  const span = spans.find(([, ms]) => passed >= ms);
  if (!span) return '';
  const [unit, ms] = span;
  return new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(-Math.floor(passed / ms), unit);
}

const wetness = [
  'dry',
  'mostlyDry',
  'veryLightlyWet',
  'lightlyWet',
  'moderatelyWet',
  'veryWet',
  'extremelyWet',
] as const;

/** The text key of the track's state, which the simulator counts from 1 (dry); null while unknown. */
export function wetnessKey(level: number | null | undefined): string | null {
  const state = level && wetness[level - 1];
  return state ? `overlay.wetness.${state}` : null;
}

function measure(value: number, unit: string): Measure {
  // Adding 0 turns -0 into 0.
  return { value: String(Math.round(value) + 0), unit };
}
