import { useEffect, useState } from 'react';

/** The value once it has stood unchanged for `holdMs`; until then the last one that had. */
export function useSettled<T>(value: T, holdMs: number): T {
  const [settled, setSettled] = useState(() => value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(() => value), Math.max(0, holdMs));
    return () => clearTimeout(timer);
  }, [value, holdMs]);
  return holdMs > 0 ? settled : value;
}
