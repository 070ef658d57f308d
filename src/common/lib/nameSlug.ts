import { normalizeSearchText } from './searchText.ts';

/** "Lap Chart 2!" → "lap-chart-2": for ids and file names. */
export function nameSlug(name: string, fallback = 'overlay'): string {
  const slug = normalizeSearchText(name)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 40);
  return slug || fallback;
}
