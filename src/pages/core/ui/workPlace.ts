// The picture that somebody works on, and the keys beside it. Whoever presses one of those with the pointer, or has typed
// something there, goes on with the picture: its keys are the ones that he means.
import { isTyped } from './isTyped.ts';

let goBack: (() => void) | null = null;
/** The keyboard came to its place by a press, not by the Tab key or from a search to what it found. */
let isByPress = false;
/** Where the last press or the keyboard went: what had the keyboard may be gone by now. */
let wasBesideWork = false;

const around = '[data-work]';
const noteKey = ({ key, target }: KeyboardEvent) => {
  const isToFound = key === 'ArrowDown' && target instanceof Element && target.matches('[inputmode=search]');
  if (key === 'Tab' || key === 'F6' || isToFound) isByPress = false;
};
const notePlace = ({ type, target }: Event) => {
  if (type === 'pointerdown') isByPress = true;
  wasBesideWork = target instanceof Element && target.closest(around) !== null;
};
/** Enter ends what is typed. */
const endTyping = ({ key, target, defaultPrevented }: KeyboardEvent) => {
  if (key !== 'Enter' || defaultPrevented || !(target instanceof HTMLInputElement)) return;
  if (isTyped(target) && !target.matches('[inputmode=search], [role=combobox], form *')) backToWork(target);
};

/** `focus` gives the keyboard to the picture. Around its keys stands an element with `data-work`. Answers the end of it. */
export function provideWork(focus: () => void): () => void {
  goBack = focus;
  const end = new AbortController();
  const { signal } = end;
  document.addEventListener('pointerdown', notePlace, { capture: true, signal });
  document.addEventListener('focusin', notePlace, { signal });
  document.addEventListener('keydown', noteKey, { capture: true, signal });
  document.addEventListener('keydown', endTyping, { signal });
  return () => {
    end.abort();
    if (goBack === focus) goBack = null;
  };
}

/** A key that was pressed there can be meant for the picture. The picture itself hears its own. */
export function isAroundWork(target: Element): boolean {
  if (target === document.body) return wasBesideWork;
  const nearest = target.closest(`[role=application], [aria-modal], [role=menu], ${around}`);
  return nearest?.matches(around) === true;
}

/** What floats above the keys has the keyboard for itself. */
const isBesideWork = (element: Element | null) =>
  goBack !== null && element?.closest(`[popover], [role=dialog], ${around}`)?.matches(around) === true;

/** False where there is nothing to go back to. */
export function backToWork(from: Element): boolean {
  if (!isBesideWork(from)) return false;
  goBack?.();
  return true;
}

/** The arrow keys move what is selected in the picture, not from key to key. */
export const keepsArrows = () => isByPress && isBesideWork(document.activeElement);

/** Whoever goes from key to key by Tab doesn't mean the picture with an arrow, on none of them. */
export const arrowsMeanWork = (target: Element) => isByPress || target === document.body;
