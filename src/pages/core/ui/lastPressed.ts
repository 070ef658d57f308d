// The key that was pressed last: what there is to say about the press stands beside it.

let pressed: Element | null = null;

const keys = 'button, a[href], input, select, textarea, [role=button]';

/** What is worked on with the pointer is no key: nothing may cover it. */
const keyAt = (target: EventTarget | null) =>
  target instanceof Element && !target.closest('[role=application]') ? target.closest(keys) : null;

function note(event: Event): void {
  // Other keys of the keyboard are about what is selected.
  const isPress = !(event instanceof KeyboardEvent) || event.key === 'Enter' || event.key === ' ';
  pressed = isPress ? keyAt(event.target) : null;
}

/** Answers the end of it. */
export function followPresses(): () => void {
  const end = new AbortController();
  for (const type of ['pointerdown', 'keydown'])
    document.addEventListener(type, note, { capture: true, signal: end.signal });
  return () => {
    end.abort();
    // The press that led away is none of those that come after the return.
    pressed = null;
  };
}

/** Null when it is gone. For an entry of a menu that has closed: the key that had opened the menu. */
export function lastPressed(): Element | null {
  if (!pressed) return null;
  const key = pressed.checkVisibility() ? pressed : keyAt(document.activeElement);
  return key?.checkVisibility() ? key : null;
}
