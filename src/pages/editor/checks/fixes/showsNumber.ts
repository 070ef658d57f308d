import { findDataPoint } from '#common/domain/data/find.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';
import { isNumericValueType } from '#common/domain/data/types.ts';
import type { AnyText } from '../../doc/place/textRoles.ts';
import type { PreflightFix } from '../findings.ts';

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
  const point = findDataPoint(binding.scope, binding.field);
  return format === 'plain' && point !== undefined && isNumericValueType(point.valueType);
}

/** What helps all of these texts, which are cut in some race; none when they are no texts, or fitted already. */
export function stressFix(elements: readonly (AnyText | null)[]): PreflightFix | undefined {
  const texts = elements.filter((element) => element !== null);
  if (texts.length === 0 || texts.length < elements.length) return undefined;
  const ids = texts.map(({ id }) => id);
  const isFree = (text: AnyText) => !text.fit || text.fit === 'clip';
  const canShrink = (text: AnyText) => isFree(text) || (showsNumber(text) && text.fit === 'ellipsis');
  if (texts.every(canShrink)) return { kind: 'shrinkText', ids };
  const isShrunk = (text: AnyText) => text.fit === 'shrink' && !showsNumber(text);
  return texts.every(isShrunk) ? { kind: 'shortenText', ids } : undefined;
}
