import type { PointerEvent } from 'react';

/** The handles of something small lie over its neighbours: whoever only presses means those. */
export function pressBelow(press: Pick<PointerEvent, 'clientX' | 'clientY' | 'shiftKey'>): void {
  const there = document.elementsFromPoint(press.clientX, press.clientY);
  const below = there.find((one) => one.classList.contains('cv-area'));
  below?.dispatchEvent(new MouseEvent('click', { ...press, bubbles: true }));
}
