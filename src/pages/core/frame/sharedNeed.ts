/** A part that needs so much more than any other helps itself. */
const FAR = 1;
/** Of two nobody could say which one is the exception. */
const LEAST_PARTS = 3;

/**
 * What parts that look alike take on: what the neediest asks for, unless it is a single one that is far beyond the others.
 * Those that nothing helps (`Infinity`) count only beside a single other.
 */
export function sharedNeed(needs: Iterable<number>): number {
  const sorted = [...needs].sort((a, b) => b - a);
  if (sorted.length < LEAST_PARTS) return sorted[0] ?? 0;
  const [most = 0, next = most] = sorted.filter(Number.isFinite);
  return most - next > FAR ? next : most;
}
