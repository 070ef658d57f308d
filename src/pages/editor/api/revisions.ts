// On which stored version of each graphic the changes of this window are based. The service refuses a save that would
// write over somebody else's.

/** By graphic. Empty: the stored one has no date. */
const bases = new Map<string, string>();

export function baseRevision(id: string): string | undefined {
  return bases.get(id);
}

/** After a write: from now on the changes are based on that. */
export function noteRevision(id: string, revision: unknown): void {
  if (typeof revision === 'string') bases.set(id, revision);
}

/**
 * Of a list that was read. A graphic with unsaved changes keeps the base that they were made on; without `isPending`
 * any may have some.
 */
export function noteListed(
  graphics: readonly { readonly id: string; readonly updatedAt?: string }[],
  isPending: (id: string) => boolean = () => true,
): void {
  for (const { id, updatedAt = '' } of graphics) {
    const base = bases.get(id);
    // ISO times: the later one is the greater text.
    if (base === undefined || (updatedAt > base && !isPending(id))) bases.set(id, updatedAt);
  }
}

export function forgetRevision(id: string): void {
  bases.delete(id);
}
