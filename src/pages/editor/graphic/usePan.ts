import { type KeyboardEvent, type PointerEvent, useState } from 'react';
import { drag } from '../../core/ui/drag.ts';

/** While Space is held, a press anywhere on the canvas takes hold of the picture and moves it. */
export function usePan(viewport: HTMLElement | null) {
  const [state, setState] = useState<'off' | 'held' | 'now'>('off');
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
