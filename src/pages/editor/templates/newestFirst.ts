/** What was changed last stands first; without a date last. */
export function newestFirst<D extends { readonly updatedAt?: string }>(docs: readonly D[]): readonly D[] {
  return docs.toSorted((a, b) => (b.updatedAt ?? '').localeCompare(a.updatedAt ?? ''));
}
