// Heat events: short races whose first finishers start the next one in reverse order.

/** How many of the first places a heat name's prefix sends on; 0 where the text names no number. */
export interface TopNPrefix {
  prefix: string;
  topN: number;
}

/** The first `count` items in reverse order, then the rest. */
export function invertTopN<T>(list: readonly T[], count: number | 'all'): T[] {
  const turned = count === 'all' ? list.length : Math.max(0, Math.floor(count));
  return [...list.slice(0, turned).reverse(), ...list.slice(turned)];
}

/** Whether a session is a heat by its name: "Heat", "HEAT RACE 2", "heat 1b". */
export function isHeatRaceName(name: string | null | undefined): boolean {
  const words = (name ?? '').trim().toUpperCase().replace(/\s+/g, ' ');
  return /^HEAT(?: RACE)? ?(\d+[A-Z]?)?$/.test(words);
}

/** Reads "Pro: 5; Am top 3, Rookie". */
export function parseTopNPrefixes(text: string | null | undefined): TopNPrefix[] {
  return (text ?? '')
    .split(/[,;]+/)
    .map((piece) => piece.trim())
    .filter(Boolean)
    .map((piece) => {
      const [, prefix, topN] = /^(.*\S)(?:\s*[:=]\s*|\s+top\s+)(\d+)$/i.exec(piece) ?? [];
      return prefix ? { prefix, topN: Number(topN) } : { prefix: piece, topN: 0 };
    });
}
