import { useCallback, useEffect, useRef } from 'react';

/**
 * For sliders and colour pickers: hears the value once the choice is made. React's `onChange` hears every step on the way.
 */
export function useCommitted(onCommit: (value: string) => void) {
  const latest = useRef(onCommit);
  useEffect(() => {
    latest.current = onCommit;
  });
  return useCallback((input: HTMLInputElement) => {
    const hear = () => latest.current(input.value);
    input.addEventListener('change', hear);
    return () => input.removeEventListener('change', hear);
  }, []);
}
