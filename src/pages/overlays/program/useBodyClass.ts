import { useLayoutEffect } from 'react';

/** Marks the page while the component stands. */
export function useBodyClass(name: string, on = true): void {
  useLayoutEffect(() => {
    if (!on) return;
    document.body.classList.add(name);
    return () => document.body.classList.remove(name);
  }, [name, on]);
}
