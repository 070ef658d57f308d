import isEqual from 'fast-deep-equal';
import { changedFields } from '../../core/storage/changedFields.ts';
import { useStoredDraft } from '../../core/storage/useStoredDraft.ts';

/** What is typed into a form and not saved yet. It is still there when the operator comes back from another driver. */
export function useUnsaved<T extends object>(name: string, stored: T, save: (value: T) => Promise<boolean>) {
  const [typed, setTyped] = useStoredDraft<Partial<T>>(name, {});
  const value = { ...stored, ...typed };
  return {
    value,
    isUnsaved: !isEqual(value, stored),
    type: (change: Partial<T>) => setTyped(changedFields<Partial<T>>(stored, { ...typed, ...change })),
    save: async () => {
      if (await save(value)) setTyped({});
    },
  };
}
