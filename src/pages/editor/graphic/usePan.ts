import { type KeyboardEvent, type PointerEvent, useEffect, useState } from 'react';
import { drag } from '../../core/ui/drag.ts';
import { isTyped } from '../../core/ui/isTyped.ts';
import { lastPressed } from '../../core/ui/lastPressed.ts';

const keys = 'button, a[href], select, summary, input, [role=slider], [role=tab]';

/**
 * While Space is held, a press anywhere on the canvas takes hold of the picture and moves it. `isWide`: wherever the
 * keyboard is, as long as the pointer is over the picture; but a key that the Tab key has come to is pressed.
 */
export function usePan(viewport: HTMLElement | null, isWide = false) {
  const [state, setState] = useState<'off' | 'held' | 'now'>('off');
  useEffect(() => {
    if (!isWide || !viewport) return;
    const onKey = (event: globalThis.KeyboardEvent) => {
      const { key, target } = event;
      if (key !== ' ' || !(target instanceof Element) || isTyped(target) || !viewport.matches(':hover'))
        return;
      const pressed = viewport.contains(target) ? null : target.closest(keys);
      if (pressed && pressed !== lastPressed()) return;
      event.preventDefault();
      event.stopPropagation();
      viewport.focus({ preventScroll: true });
      setState((now) => (now === 'off' ? 'held' : now));
    };
    // Before anything hears of it as a press.
    window.addEventListener('keydown', onKey, true);
    return () => window.removeEventListener('keydown', onKey, true);
  }, [isWide, viewport]);
  const [breakOff, setBreakOff] = useState<(() => void) | null>(null);
  const release = () => {
    breakOff?.();
    setBreakOff(null);
    setState('off');
  };

  return {
    state,
    onKeyDown(event: KeyboardEvent) {
      if (
        event.key !== ' ' ||
        (event.target as Element).closest('button:not(.cv-area), input, textarea, [contenteditable]')
      )
        return;
      event.preventDefault();
      if (state === 'off') setState('held');
    },
    onKeyUp: (event: KeyboardEvent) => event.key === ' ' && release(),
    release,
    /** Before anything on the canvas hears of the press. */
    onPointerDownCapture(event: PointerEvent<Element>) {
      if (state === 'off' || !viewport) return;
      const { scrollLeft: left, scrollTop: top } = viewport;
      setState('now');
      const rest = () => setState('held');
      const stop = drag(event, {
        move: (dx, dy) => viewport.scrollTo({ left: left - dx, top: top - dy, behavior: 'instant' }),
        end: rest,
        cancel: rest,
      });
      setBreakOff(() => stop);
    },
  };
}
