// Who has the keyboard. A control that was reached by keyboard keeps the keys that move and press; one that was clicked
// doesn't, so that the operator's commands work right after a click.

type Mode = 'pointer' | 'keyboard' | 'restore';

const navigationKeys = new Set([
  'Tab',
  'Enter',
  ' ',
  'ArrowUp',
  'ArrowDown',
  'ArrowLeft',
  'ArrowRight',
  'Home',
  'End',
  'PageUp',
  'PageDown',
  'F6',
]);

let isInstalled = false;
let mode: Mode = 'pointer';
let lastNavigation: { event: KeyboardEvent; before: Mode } | null = null;
let keyboardFocused: Element | null = null;
let underPointer: Element | null = null;
let lastTouched: Element | null = null;

/** Once a window; it stays for as long as the window does. */
export function followKeyboardFocus(): void {
  if (isInstalled) return;
  isInstalled = true;
  const listen = <K extends keyof WindowEventMap>(type: K, listener: (event: WindowEventMap[K]) => void) =>
    addEventListener(type, listener, true);

  listen('pointerdown', ({ target }) => {
    mode = 'pointer';
    keyboardFocused = null;
    lastTouched = elementOf(target);
  });
  listen('keydown', (event) => {
    if (event.key === 'Escape') mode = 'restore';
    else if (isNavigation(event)) {
      lastNavigation = { event, before: mode };
      mode = 'keyboard';
    }
  });
  listen('blur', ({ target }) => {
    if (target === window) mode = 'restore';
  });
  listen('focusin', ({ target }) => {
    const element = elementOf(target);
    lastTouched = element;
    const isByKeyboard = mode === 'keyboard' || (mode === 'restore' && element === keyboardFocused);
    if (isByKeyboard) keyboardFocused = element;
    if (mode === 'restore') mode = 'pointer';
  });
  listen('pointerover', ({ target }) => {
    underPointer = elementOf(target);
  });
  document.documentElement.addEventListener('pointerleave', () => {
    underPointer = null;
  });
}

/** Whether the key belongs to the control that has the focus, not to the operator's commands. */
export function isKeyOfControl(event: KeyboardEvent): boolean {
  const target = elementOf(event.target);
  if (!target) return false;
  if (takesText(target)) return true;
  if (target !== keyboardFocused || event.ctrlKey || event.altKey || event.metaKey) return false;
  // Without Num Lock the number pad has arrows and page keys: its digits stay commands.
  const isDigit = /^Numpad\d$/.test(event.code);
  // Letters choose from a list.
  return (isNavigation(event) && !isDigit) || (target.matches('select') && event.key.length === 1);
}

/** The key was a command: it didn't move the focus. */
export function forgetNavigation(event: KeyboardEvent): void {
  if (lastNavigation?.event === event) mode = lastNavigation.before;
}

/** Whether the operator works in this part of the window: he points at it, or touched it last. */
export function ownsKeyboardScope(element: Element): boolean {
  followKeyboardFocus();
  return element.contains(underPointer ?? lastTouched);
}

function isNavigation({ key, ctrlKey, altKey, metaKey }: KeyboardEvent): boolean {
  return navigationKeys.has(key) && !ctrlKey && !altKey && !metaKey;
}

const withoutText = 'checkbox, radio, range, button, submit, reset, color, file, image'.split(', ');

function takesText(element: Element): boolean {
  if (element instanceof HTMLInputElement) return !withoutText.includes(element.type);
  return element instanceof HTMLTextAreaElement || (element as HTMLElement).isContentEditable === true;
}

function elementOf(target: EventTarget | null): Element | null {
  return target instanceof Element ? target : null;
}
