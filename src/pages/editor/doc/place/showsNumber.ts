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
