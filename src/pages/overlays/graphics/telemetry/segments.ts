import { clamp } from '#common/lib/clamp.ts';
import { englishOrdinal } from '#common/lib/ordinals.ts';

/** How many lamps of a dial are lit: at least one while the engine runs. */
export function litSegments(fraction: number, segments = 30): number {
  const share = clamp(fraction, 0, 1);
  return share > 0 ? Math.max(1, Math.round(share * segments)) : 0;
}

/** What follows a place: "nd", "." or "º". */
export function placeSuffix(position: number, locale: string): string {
  if (locale.startsWith('en')) return englishOrdinal(position).replace(/^\d+/, '');
  return locale.startsWith('de') ? '.' : 'º';
}
