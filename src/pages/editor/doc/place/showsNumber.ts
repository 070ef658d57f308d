import type { DataTextElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';
import { type AnyText, isNumberText } from './textRoles.ts';

const numericFormats: ReadonlySet<ValueFormat | undefined> = new Set<ValueFormat>([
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
]);

/** Numbers that are stored as texts. */
const numericFields = new Set(['carNumber', 'relativeGap']);

/** A number that is cut says something false; a name that is cut still tells who it is. */
export function showsNumber(element: AnyText): boolean {
  if (element.type === 'text') return /^[+−-]?\d[\d.,:’'\s]*(?:[%°]|[a-z]{1,3})?$/i.test(element.text.trim());
  const { binding, format = 'plain' } = element;
  if (numericFormats.has(format) || numericFields.has(binding.field)) return true;
  return format === 'plain' && isNumberText(element);
}

/** Words in which the built-in graphics tell how the session stands. */
const statusFields = new Set(['statusFlagLabel', 'statusCountdown', 'statusCountdownLabel', 'paceModeLabel']);

/** One word of a few, such as a flag: what tells it from the others may stand at its end. */
export function showsState({ binding: { scope, field } }: DataTextElement): boolean {
  return statusFields.has(field) || findDataPoint(scope, field)?.values !== undefined;
}
