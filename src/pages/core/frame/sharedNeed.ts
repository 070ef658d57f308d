/** A part that needs so much more than any other helps itself. */
const FAR = 1;
/** Of two nobody could say which one is the exception. */
const LEAST_PARTS = 3;

/** What parts that look alike take on: what the neediest asks for, unless it is a single one that is far beyond the others. */
export function sharedNeed(needs: Iterable<number>): number {
  const sorted = [...needs].sort((a, b) => b - a);
  const [most = 0, next = most] = sorted;
  return sorted.length >= LEAST_PARTS && most - next > FAR ? next : most;
}
