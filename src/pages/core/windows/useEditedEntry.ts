import equal from 'fast-deep-equal';
import { type Patch, patched } from '#common/lib/patched.ts';
import { useLeagueDraft } from './useLeagueDraft.ts';

interface Edited<E> {
  readonly entry: E;
  /** As it was stored then; null for a new one. */
  readonly stored: E | null;
}

/**
 * A copy of the list's entry that is being changed, until it is saved. It waits while another league is live. It may be
 * open for days: fields that nobody has touched here follow what others store meanwhile.
 */
export function useEditedEntry<E extends { readonly id: string }>(name: string, list: readonly E[]) {
  const [draft, setDraft] = useLeagueDraft<Edited<E> | null>(name, null);
  const storedOf = (id: string) => list.find((one) => one.id === id) ?? null;
  const latest = (one: Edited<E> | null) => one && followed(one, storedOf(one.entry.id));
  const begin = (entry: E | null) => entry && { entry, stored: storedOf(entry.id) };

  const edited = latest(draft);
  const edit = (entry: E | null) => setDraft(begin(entry));
  // An upload may end when another entry is open.
  const change = (patch: Patch<E>) =>
    setDraft((now) => {
      const entry = latest(now);
      return entry && entry.id === edited?.id ? begin(patched(entry, patch)) : now;
    });
  return [edited, edit, change] as const;
}

function followed<E extends object>({ entry, stored: before }: Edited<E>, now: E | null): E {
  if (!before || !now) return entry;
  const fields = Object.keys({ ...before, ...now }) as (keyof E)[];
  const untouched = fields.filter((field) => equal(entry[field], before[field]));
  return patched(entry, Object.fromEntries(untouched.map((field) => [field, now[field]])));
}
