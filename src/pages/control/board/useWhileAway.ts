import { useRef, useState } from 'react';

/**
 * Holds a value still while the pointer or the keyboard is in a place, so that nothing there moves under the operator's
 * hand. The handlers go to that place.
 */
export function useWhileAway<T>(value: T) {
  const [isBusy, setBusy] = useState(false);
  const isPointed = useRef(false);
  const held = useRef(value);
  if (!isBusy) held.current = value;
  const settle = (place: Element) =>
    setBusy(isPointed.current || place.querySelector(':focus-visible') !== null);
  return {
    value: held.current,
    place: {
      onPointerEnter: ({ currentTarget }: { currentTarget: Element }) => {
        isPointed.current = true;
        settle(currentTarget);
      },
      onPointerLeave: ({ currentTarget }: { currentTarget: Element }) => {
        isPointed.current = false;
        settle(currentTarget);
      },
      onFocusCapture: ({ currentTarget }: { currentTarget: Element }) => settle(currentTarget),
      // The next element has the focus only after this event.
      onBlurCapture: ({ currentTarget }: { currentTarget: Element }) =>
        void requestAnimationFrame(() => settle(currentTarget)),
    },
  };
}
