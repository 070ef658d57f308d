/** One change of set-ups at a time, whichever window makes it: each reads, decides and writes in several steps. */
export function inTurn<T>(change: () => Promise<T>): Promise<T> {
  return navigator.locks.request('qor.setups', change);
}
