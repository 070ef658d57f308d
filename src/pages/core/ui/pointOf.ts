import type { FloatAnchor } from './Float.tsx';

/** Where a menu opens for this press: at the pointer, or at the control when it was pressed from the keyboard. */
export function pointOf(event: {
  readonly clientX: number;
  readonly clientY: number;
  readonly currentTarget: Element;
}): FloatAnchor {
  const { clientX: x, clientY: y, currentTarget } = event;
  return x === 0 && y === 0 ? currentTarget : { x, y };
}
