/** One change of set-ups at a time, whichever window makes it: each reads, decides and writes in several steps. */
export async function inTurn<T>(change: () => Promise<T>): Promise<T> {
  // Pages opened from another machine have no locks, and no set-ups either.
  return isSecureContext ? navigator.locks.request('qor.setups', change) : change();
}
