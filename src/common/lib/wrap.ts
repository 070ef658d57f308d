/** A place on a ring that counts from 0: after the last comes the first, before it the last. */
export function wrap(place: number, length: number): number {
  return ((place % length) + length) % length;
}
