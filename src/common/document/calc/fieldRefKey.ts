/*
 * Joins both ids of a field into one map key.
 */
import type { FieldRef } from '../data/types.ts';

export function fieldRefKey({ collectionId, fieldId }: FieldRef): string {
  return `${collectionId}/${fieldId}`;
}
