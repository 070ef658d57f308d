import type { Translate } from '#common/lib/translateType.ts';
import './onAirFields.ts';

const known: ReadonlySet<string> = new Set(['csv', 'hub', 'sim', 'yazrek']);

/** Who says so: the roster file, the league, the simulator. */
export function sourceLabel(t: Translate, source: string): string {
  return known.has(source) ? t(`control.onAir.source.${source}`) : source;
}
