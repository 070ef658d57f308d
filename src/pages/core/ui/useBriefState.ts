import { useEffect, useState } from 'react';

/** A state that goes back to `rest` by itself, for words such as "Copied". Another value starts the time anew. */
export function useBriefState<T>(rest: T, showMs: number) {
  const [state, setState] = useState(rest);
  useEffect(() => {
    if (state === rest) return;
    const timer = setTimeout(() => setState(rest), showMs);
    return () => clearTimeout(timer);
  }, [state, rest, showMs]);
  return [state, setState] as const;
}
