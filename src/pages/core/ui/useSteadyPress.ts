import { useLayoutEffect, useRef } from 'react';

/** Ms in which nobody can have seen a change, thought of it and pressed. */
const UNSEEN_MS = 500;
/** Until a press has shown its effect. */
const OWN_MS = 1000;

/**
 * A graphic can leave the air by itself just as somebody presses its key to take it off: the press would bring it back.
 * Wraps the key's own handler, which doesn't hear such a press.
 */
export function useSteadyPress<Event>(
  isOn: boolean,
  onPress: ((event: Event) => void) | undefined,
): (event: Event) => void {
  const known = useRef(isOn);
  const pressedAt = useRef(-Infinity);
  const leftAt = useRef(-Infinity);
  useLayoutEffect(() => {
    if (known.current === isOn) return;
    known.current = isOn;
    const now = performance.now();
    if (!isOn && now - pressedAt.current > OWN_MS) leftAt.current = now;
  }, [isOn]);
  return (event) => {
    const now = performance.now();
    if (now - leftAt.current < UNSEEN_MS) return;
    pressedAt.current = now;
    onPress?.(event);
  };
}
