import type { KeyboardEvent } from 'react';

/**
 * The ways out of a `Float` that has buttons: `leave` for those, `onKeyDown` for Escape. Both give the focus back to
 * its anchor.
 */
export function floatExits(anchor: HTMLElement | null, onClose: () => void) {
  const leave = () => {
    onClose();
    anchor?.focus();
  };
  return {
    leave,
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      leave();
    },
  };
}
