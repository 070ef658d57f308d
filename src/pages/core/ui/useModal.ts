import { createFocusTrap } from 'focus-trap';
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';

/**
 * Keeps the keyboard inside a dialog while it is open, and gives the focus back afterwards, unless `hasLeft` says that the
 * operator went elsewhere. For the dialog's `ref`. With `takesKeysAtOnce`, what is typed right after the opening key arrives
 * in it, also on a busy machine; the opening key itself must not press anything there.
 */
export function useModal<E extends HTMLElement>(
  open: boolean,
  onEscape: () => void,
  hasLeft?: RefObject<boolean>,
  takesKeysAtOnce = false,
): RefObject<E | null> {
  const dialog = useRef<E>(null);
  const leave = useEffectEvent(onEscape);
  useEffect(() => {
    const element = dialog.current;
    if (!open || !element) return;
    const trap = createFocusTrap(element, {
      fallbackFocus: element,
      // The key that most came for, where something else stands above it.
      initialFocus: () => element.querySelector<HTMLElement>('[data-first]:enabled') ?? undefined,
      delayInitialFocus: !takesKeysAtOnce,
      allowOutsideClick: true,
      escapeDeactivates: () => {
        leave();
        return false;
      },
    });
    trap.activate();
    return () => void trap.deactivate({ returnFocus: hasLeft?.current !== true });
  }, [open, hasLeft, takesKeysAtOnce]);
  return dialog;
}
