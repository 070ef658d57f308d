// Key chords: how they are written, shown and checked. Pages and the service share these rules.

/** A key with the modifiers held. `code` is the keyboard event's: KeyA, Digit1, Numpad3. */
export interface Chord {
  code: string;
  ctrl?: boolean;
  alt?: boolean;
  shift?: boolean;
}

interface KeyDef {
  label: string;
  /** Its name in system-wide shortcuts; a key without one can't have any. */
  accelerator?: string;
  /** The Windows virtual-key number. */
  vk?: number;
}

// biome-ignore format: one key a line
const namedKeys: Readonly<Record<string, KeyDef>> = {
  Space: { label: 'Space', accelerator: 'Space', vk: 32 },
  Enter: { label: 'Enter', accelerator: 'Enter', vk: 13 },
  Tab: { label: 'Tab', vk: 9 },
  Backspace: { label: 'Backspace', accelerator: 'Backspace', vk: 8 },
  Escape: { label: 'Esc', vk: 27 },
  Insert: { label: 'Ins', accelerator: 'Insert', vk: 45 },
  Delete: { label: 'Del', accelerator: 'Delete', vk: 46 },
  Home: { label: 'Home', accelerator: 'Home', vk: 36 },
  End: { label: 'End', accelerator: 'End', vk: 35 },
  PageUp: { label: 'PgUp', accelerator: 'PageUp', vk: 33 },
  PageDown: { label: 'PgDn', accelerator: 'PageDown', vk: 34 },
  ArrowLeft: { label: '←', accelerator: 'Left', vk: 37 },
  ArrowUp: { label: '↑', accelerator: 'Up', vk: 38 },
  ArrowRight: { label: '→', accelerator: 'Right', vk: 39 },
  ArrowDown: { label: '↓', accelerator: 'Down', vk: 40 },
  Semicolon: { label: ';', accelerator: ';', vk: 186 },
  Equal: { label: '=', accelerator: '=', vk: 187 },
  Comma: { label: ',', accelerator: ',', vk: 188 },
  Minus: { label: '-', accelerator: '-', vk: 189 },
  Period: { label: '.', accelerator: '.', vk: 190 },
  Slash: { label: '/', accelerator: '/', vk: 191 },
  Backquote: { label: '`', accelerator: '`', vk: 192 },
  BracketLeft: { label: '[', accelerator: '[', vk: 219 },
  Backslash: { label: '\\', accelerator: '\\', vk: 220 },
  BracketRight: { label: ']', accelerator: ']', vk: 221 },
  Quote: { label: "'", accelerator: "'", vk: 222 },
  NumpadMultiply: { label: 'Numpad*', accelerator: 'nummult', vk: 106 },
  NumpadAdd: { label: 'Numpad+', accelerator: 'numadd', vk: 107 },
  NumpadSubtract: { label: 'Numpad-', accelerator: 'numsub', vk: 109 },
  NumpadDecimal: { label: 'Numpad.', accelerator: 'numdec', vk: 110 },
  NumpadDivide: { label: 'Numpad/', accelerator: 'numdiv', vk: 111 },
  NumpadEnter: { label: 'NumpadEnter', vk: 13 },
};

/** Keys that never form a chord alone. */
export const modifierKeyCodes: readonly string[] = [
  'ShiftLeft',
  'ShiftRight',
  'ControlLeft',
  'ControlRight',
  'AltLeft',
  'AltRight',
  'MetaLeft',
  'MetaRight',
];

/** The identity of a chord everywhere: "Ctrl+Shift+KeyR". */
export function bindingString(chord: Chord): string {
  return modifierPrefix(chord) + chord.code;
}

/** The chord as people read it: "Ctrl+Shift+R". */
export function bindingLabel(chord: Chord): string {
  return modifierPrefix(chord) + keyCodeLabel(chord.code);
}

export function keyCodeLabel(code: string): string {
  return keyDef(code)?.label ?? code;
}

/** What a pressed key is bound by; none while the system's own modifier is held. */
export function chordFromKeyEvent(event: {
  code: string;
  ctrlKey: boolean;
  altKey: boolean;
  shiftKey: boolean;
  metaKey: boolean;
}): string | undefined {
  if (event.metaKey) return undefined;
  return bindingString({ code: event.code, ctrl: event.ctrlKey, alt: event.altKey, shift: event.shiftKey });
}

/** The chord as a system-wide shortcut; none for keys that can't be one. */
export function acceleratorFor(chord: Chord): string | undefined {
  const key = keyDef(chord.code)?.accelerator;
  return key && modifierPrefix(chord) + key;
}

/** Whether the chord may work in other programs: one that people type with must not. */
export function isGlobalEligible(chord: Chord): boolean {
  if (!acceleratorFor(chord)) return false;
  if (chord.ctrl || chord.alt) return true;
  if (/^(Key|Digit)/.test(chord.code)) return false;
  return Boolean(chord.shift) || /^F\d+$/.test(chord.code);
}

/** Chords that windows need for themselves: leaving, moving on (F6: to the next part), full screen, reload, search, copying, developer tools. */
export function isReservedKey(chord: Chord): boolean {
  if (['Escape', 'Tab', 'F11', 'F12'].includes(chord.code)) return true;
  if (chord.code === 'F6') return !chord.ctrl && !chord.alt;
  if (!chord.ctrl) return false;
  if (chord.code === 'KeyC') return !chord.alt && !chord.shift;
  return chord.code === 'KeyR' || chord.code === 'KeyK' || (chord.code === 'KeyI' && Boolean(chord.shift));
}

/** The Windows virtual-key number; none for keys that the simulator's machine doesn't know by number. */
export function legacyKeyCode(code: string): number | undefined {
  return keyDef(code)?.vk;
}

function modifierPrefix(chord: Chord): string {
  return (chord.ctrl ? 'Ctrl+' : '') + (chord.alt ? 'Alt+' : '') + (chord.shift ? 'Shift+' : '');
}

function keyDef(code: string): KeyDef | undefined {
  if (Object.hasOwn(namedKeys, code)) return namedKeys[code];
  const letter = /^Key([A-Z])$/.exec(code)?.[1];
  if (letter) return { label: letter, accelerator: letter, vk: letter.charCodeAt(0) };
  const digit = /^Digit(\d)$/.exec(code)?.[1];
  if (digit) return { label: digit, accelerator: digit, vk: 48 + Number(digit) };
  const pad = /^Numpad(\d)$/.exec(code)?.[1];
  if (pad) return { label: code, accelerator: `num${pad}`, vk: 96 + Number(pad) };
  const fn = Number(/^F([1-9]|1\d|2[0-4])$/.exec(code)?.[1]);
  if (fn) return { label: code, accelerator: code, vk: fn <= 12 ? 111 + fn : undefined };
  return undefined;
}
