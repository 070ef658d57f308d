import type { DataBinding } from '../../domain/data/binding.ts';
import { findCustomField } from './readCustomField.ts';
import type { CustomDataCollection } from './types.ts';

type Tables = readonly CustomDataCollection[];

/**
 * Whether a field was there and is gone afterwards, or tells something else. Where draft and live differ, either will do:
 * what reads it may have been made for the one or the other.
 */
export function isFieldLost(
  binding: Pick<DataBinding, 'scope' | 'field'>,
  before: readonly Tables[],
  after: Tables,
): boolean {
  const meaningIn = (tables: Tables) => {
    const found = findCustomField(binding, tables);
    return found && `${found.collection.scope} ${found.field.unit ?? 'scalar'}`;
  };
  const meanings = before.map(meaningIn).filter((meaning) => meaning !== null);
  return meanings.length > 0 && !meanings.includes(meaningIn(after) ?? '');
}
