// Cars that fight for a place swap it back and forth. A board that picks by places won would change with each swap.

export interface SmoothedNet {
  /** As the board counts it. */
  net: number;
  /** A new value that has to last. */
  pending: number | null;
  since: number;
}

export type SmoothedNets = ReadonlyMap<number, SmoothedNet>;

const CONFIRM_MS = 15_000;
/** What a fight can cost or bring; after a round of stops it is more. */
export const SWAPPED_PLACES = 2;

/**
 * A value that has changed by few places counts once the old one hasn't come back for `confirmMs`. The same map when
 * nothing changed.
 */
export function smoothNets(
  previous: SmoothedNets | null,
  raw: ReadonlyMap<number, number>,
  nowMs: number,
  confirmMs = CONFIRM_MS,
): SmoothedNets {
  const next = new Map(
    [...raw].map(([carIdx, net]) => [carIdx, smoothed(previous?.get(carIdx), net, nowMs, confirmMs)]),
  );
  const isSame =
    previous?.size === next.size && [...next].every(([carIdx, net]) => previous.get(carIdx) === net);
  return isSame ? previous : next;
}

export function smoothedNets(nets: SmoothedNets): Map<number, number> {
  return new Map([...nets].map(([carIdx, { net }]) => [carIdx, net]));
}

function smoothed(
  before: SmoothedNet | undefined,
  net: number,
  nowMs: number,
  confirmMs: number,
): SmoothedNet {
  if (!before || Math.abs(net - before.net) > SWAPPED_PLACES) return { net, pending: null, since: nowMs };
  if (net === before.net) return before.pending === null ? before : { net, pending: null, since: nowMs };
  const since = before.pending === null ? nowMs : before.since;
  const waitedMs = nowMs - since;
  if (waitedMs >= confirmMs || waitedMs < 0) return { net, pending: null, since: nowMs };
  return before.pending === net ? before : { net: before.net, pending: net, since };
}
