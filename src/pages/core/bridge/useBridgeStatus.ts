import { useEffect, useState } from 'react';

type Ask<S> = (() => Promise<S>) | undefined;
type Follow<S> = ((listener: (status: S) => void) => () => void) | undefined;

/** A state that the service tells once, and then with every change where there are any. Both stay the same functions. */
export function useBridgeStatus<S>(ask: Ask<S>, follow?: Follow<S>): [S | null, (status: S) => void] {
  const [status, setStatus] = useState<S | null>(null);
  useEffect(() => {
    const stop = follow?.(setStatus);
    // A change that came in the meantime is newer.
    ask?.().then(
      (first) => setStatus((known) => known ?? first),
      () => {},
    );
    return stop;
  }, [ask, follow]);
  return [status, setStatus];
}
