import { useLayoutEffect, useRef } from 'react';

/**
 * For what goes away by itself or with a press, in a window that directs a show: the keyboard stays at the place around it.
 * On the next key, a second press would do what nobody meant. The result goes to its element.
 */
export function useLeaveKeyboard() {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const element = ref.current;
    return () => {
      if (!element?.contains(document.activeElement)) return;
      element.closest<HTMLElement>('[tabindex="-1"]')?.focus({ preventScroll: true });
    };
  }, []);
  return ref;
}
