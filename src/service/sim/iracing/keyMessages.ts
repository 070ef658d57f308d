// Keys and letters as the window messages that a keyboard makes.
import type { KeyModifier } from '../types.ts';
import type { WindowMessage } from './window.ts';

const KEY_DOWN = 0x100;
const KEY_UP = 0x101;
const LETTER = 0x102;
const ALT_KEY_DOWN = 0x104;
const ALT_KEY_UP = 0x105;

const ENTER = 0x0d;
const modifierKeys: Readonly<Record<KeyModifier, number>> = { shift: 0x10, ctrl: 0x11, alt: 0x12 };

/** What a message tells beside its key: pressed once, with Alt held, let go. */
const ONCE = 1;
const WITH_ALT = 1 << 29;
const LET_GO = 3 << 30;

/** Answers the key's number on the keyboard, which its messages carry too. */
export type ScanCodeOf = (key: number) => number;

export function keyPress(scanCodeOf: ScanCodeOf, key: number, modifier?: KeyModifier): WindowMessage[] {
  const isAlt = modifier === 'alt';
  const [down, up, held] = isAlt ? [ALT_KEY_DOWN, ALT_KEY_UP, WITH_ALT] : [KEY_DOWN, KEY_UP, 0];
  const messageOf = (message: number, first: number, state: number) => ({
    message,
    first,
    second: ONCE | (scanCodeOf(first) << 16) | state,
  });
  const press = [messageOf(down, key, held), messageOf(up, key, held | LET_GO)];
  if (!modifier) return press;
  const other = modifierKeys[modifier];
  return [messageOf(down, other, held), ...press, messageOf(KEY_UP, other, LET_GO)];
}

/** Ends with Enter. */
export function typedLine(scanCodeOf: ScanCodeOf, text: string): WindowMessage[] {
  const letters = Array.from({ length: text.length }, (_, index) => text.charCodeAt(index));
  return [
    ...letters.map((first) => ({ message: LETTER, first, second: ONCE })),
    ...keyPress(scanCodeOf, ENTER),
  ];
}
