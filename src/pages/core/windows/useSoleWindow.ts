import { useEffect, useState } from 'react';

/**
 * True in one window of this browser, however many ask for the name: the first, and after it the next. Browsers tell
 * windows of each other only on this machine; elsewhere it is always true.
 */
export function useSoleWindow(name: string): boolean {
  const locks: LockManager | undefined = navigator.locks;
  const [isSole, setSole] = useState(!locks);
  useEffect(() => {
    if (!locks) return;
    const waiting = new AbortController();
    let release = () => {};
    locks
      .request(name, { signal: waiting.signal }, () => {
        setSole(true);
        return new Promise<void>((resolve) => {
          release = resolve;
        });
      })
      .catch(() => {});
    return () => {
      waiting.abort();
      release();
    };
  }, [locks, name]);
  return isSole;
}
