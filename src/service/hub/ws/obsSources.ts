/*
 * Sums up what the connected pages report into one record: how many browser sources there are, at
 * which sizes, and which overlays viewers see or have hidden from them. One function reads this
 * from the connections of this machine, the other joins two such records. In both, an overlay that
 * is seen anywhere is not listed as covered.
 */
import equal from 'fast-deep-equal';
import type { ObsSources, SourceSize } from '#common/domain/live/payloads.ts';
import { type HubConnection, isObsSource } from './connection.ts';
import { MAX_CLAIMS, MAX_OBS_ENTRIES } from './constants.ts';

type Source = Pick<HubConnection, 'src' | 'overlay' | 'viewport' | 'seen' | 'covered'>;

/** The browser sources that are connected, as the session tells it. */
export function readObsSources(clients: Iterable<Source>): Required<Omit<ObsSources, 'ndiReceivers'>> {
  let count = 0;
  let program = 0;
  const programSizes = new Map<string, SourceSize>();
  const overlays = new Set<string>();
  const overlaySizes = new Map<string, SourceSize & { overlay: string }>();
  const allSeen = new Set<string>();
  const allCovered = new Map<string, string>();
  for (const { src, overlay, viewport, seen, covered } of clients) {
    // Of two pages that name the same key, the later one wins, as long as the map has room.
    for (const [key, by] of Object.entries(covered))
      if (allCovered.size < MAX_CLAIMS) allCovered.set(key, by);
    for (const key of seen) if (allSeen.size < MAX_CLAIMS) allSeen.add(key);
    if (isObsSource(src)) count += 1;
    // Serves as the key of the maps below, so that ten sources of 1920x1080 give one entry.
    const size = viewport && `${viewport.width}x${viewport.height}`;
    if (src === 'obs-program') {
      program += 1;
      if (size && programSizes.size < MAX_OBS_ENTRIES) programSizes.set(size, viewport);
    }
    if (src !== 'obs-overlay' || overlay === null) continue;
    if (overlays.size < MAX_OBS_ENTRIES) overlays.add(overlay);
    if (size && overlaySizes.size < MAX_OBS_ENTRIES) {
      // The same overlay at two sizes makes two entries, and at one size only one.
      overlaySizes.set(`${overlay} ${size}`, { overlay, ...viewport });
    }
  }
  return {
    count,
    program,
    programSizes: [...programSizes.values()].sort(bySize),
    overlays: [...overlays].sort(),
    overlaySizes: [...overlaySizes.values()].sort(
      (a, b) => a.overlay.localeCompare(b.overlay) || bySize(a, b),
    ),
    seen: [...allSeen].sort(),
    covered: Object.fromEntries([...allCovered].filter(([key]) => !allSeen.has(key))),
  };
}

/** As if the sources of both were connected to one machine. */
export function joinObsSources(a: ObsSources, b: ObsSources): ObsSources {
  const seen = union(a.seen, b.seen);
  // For a key that both have covered, the word of `b` counts.
  const covered = Object.entries({ ...a.covered, ...b.covered }).filter(([key]) => !seen.includes(key));
  const ndiReceivers = (a.ndiReceivers ?? 0) + (b.ndiReceivers ?? 0);
  return {
    count: countOf(a) + countOf(b),
    program: a.program + b.program,
    programSizes: union(a.programSizes, b.programSizes),
    overlays: union(a.overlays, b.overlays),
    overlaySizes: union(a.overlaySizes, b.overlaySizes),
    seen,
    covered: Object.fromEntries(covered),
    ...(ndiReceivers > 0 && { ndiReceivers }),
  };
}

/**
 * Without a count, one program source and one overlay make 2. Overlays are listed once each, so
 * several sources of one overlay count as one here.
 */
const countOf = ({ count, program, overlays }: ObsSources) => count ?? program + overlays.length;

function union<T>(a: readonly T[] = [], b: readonly T[] = []): T[] {
  // Keeps the order of `a` and puts what is new in `b` behind it, compared by content, since sizes
  // are objects.
  return [...a, ...b.filter((one) => !a.some((other) => equal(one, other)))];
}

function bySize(a: SourceSize, b: SourceSize): number {
  return a.width - b.width || a.height - b.height;
}
