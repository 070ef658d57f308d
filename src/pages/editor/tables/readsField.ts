import type { FieldRef } from '#common/document/data/types.ts';
import { calcLimits } from '#common/domain/calcLimits.ts';

/** Whether a calculation reads the field: without it nothing of the tables could be stored any more. */
export function readsField(calculation: unknown, ref: FieldRef, depth = 0): boolean {
  if (typeof calculation !== 'object' || calculation === null || depth > 2 * calcLimits.depth) return false;
  const { collectionId, fieldId } = calculation as Partial<FieldRef>;
  if (collectionId === ref.collectionId && fieldId === ref.fieldId) return true;
  return Object.values(calculation).some((member) => readsField(member, ref, depth + 1));
}
