import { normalizeSearchText } from '#common/lib/searchText.ts';

/** Whether one of the texts has the searched words in it; without any, all have. */
export function matches(query: string, ...texts: readonly string[]): boolean {
  const wanted = normalizeSearchText(query);
  return wanted === '' || texts.some((text) => normalizeSearchText(text).includes(wanted));
}
