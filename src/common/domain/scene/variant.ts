import { isRecord } from '../../lib/isRecord.ts';
import {
  type Field,
  type Fields,
  oneOf,
  type RecordField,
  type RecordOf,
  record,
  required,
} from './section.ts';

type Kinds = Readonly<Record<string, Fields>>;
type VariantOf<Tag extends string, K extends Kinds> = {
  [Kind in keyof K & string]: { readonly [T in Tag]: Kind } & RecordOf<K[Kind]>;
}[keyof K & string];

/**
 * Records of several kinds, each with fields of its own; the word under `tag` tells them apart. Always written whole.
 * The first kind is the fallback.
 */
export function variant<const Tag extends string, K extends Kinds>(
  tag: Tag,
  kinds: K,
): Field<VariantOf<Tag, K>> & { readonly kinds: K } {
  const records = new Map<unknown, RecordField<Fields>>(
    Object.entries(kinds).map(([kind, fields]) => [
      kind,
      record({ [tag]: required(oneOf([kind])), ...fields }),
    ]),
  );
  const [first] = records.values();
  if (!first) throw new Error(`No kind to tell apart by "${tag}"`);
  const parse = (value: unknown) => (isRecord(value) ? records.get(value[tag])?.parse(value) : undefined);
  return { ...first, kinds, parse } as unknown as Field<VariantOf<Tag, K>> & { readonly kinds: K };
}
