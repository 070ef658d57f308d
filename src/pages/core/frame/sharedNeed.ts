/** A part that needs so much more than any other helps itself. */
const FAR = 1;

/** What parts that look alike take on: what the neediest asks for, unless it is a single one that is far beyond the others. */
export function sharedNeed(needs: Iterable<number>): number {
  const [most = 0, next = most] = [...needs].sort((a, b) => b - a);
  return most - next > FAR ? next : most;
}
