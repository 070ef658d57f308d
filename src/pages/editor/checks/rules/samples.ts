// Long values that texts must have room for.
import type { DataTextElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';

type Samples = Readonly<Partial<Record<ValueFormat, string>>>;

/** One in ten drivers has a name as long as these. */
const shrunk: Samples = {
  plain: 'Leonardo Castellanos',
  lastName: 'Castellanos',
  initialDot: 'L. Castellanos',
};
/** A name that is cut anyway is only to tell who it is. */
const cut: Samples = { plain: 'Nadia Dorvell', lastName: 'Dorvell', initialDot: 'N. Dorvell' };

/** For messages. */
export const longName = shrunk.plain ?? '';

/** A long name in the format of the element; none when it shows no person. */
export function longSample({
  binding,
  format,
  fit,
  prefix = '',
  suffix = '',
}: DataTextElement): string | undefined {
  if (!findDataPoint(binding.scope, binding.field)?.nameValued) return undefined;
  const name = (fit === 'ellipsis' ? cut : shrunk)[format ?? 'plain'];
  return name && `${prefix}${name}${suffix}`;
}
