import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignCheck } from './designStore.ts';

/** What the store itself needs of a design: a record with an id and a name. Marks when it was stored. */
export const checkDesign: DesignCheck = (value) => {
  if (!isRecord(value)) return { ok: false, error: 'not_an_object' };
  const { id, name, createdAt } = value;
  if (typeof id !== 'string' || !id.trim()) return { ok: false, error: 'id_required' };
  if (typeof name !== 'string' || !name.trim()) return { ok: false, error: 'name_required' };
  const now = new Date().toISOString();
  return {
    ok: true,
    value: {
      ...value,
      id: id.trim(),
      name: name.trim(),
      createdAt: typeof createdAt === 'string' ? createdAt : now,
      updatedAt: now,
    },
  };
};
