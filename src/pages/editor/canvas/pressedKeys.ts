type Press = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>;

/** What some layouts write only with more keys, or not at all: there the place on the keyboard counts. */
const byPlace: Readonly<Record<string, string | undefined>> = {
  KeyC: 'C',
  KeyV: 'V',
  BracketLeft: '[',
  BracketRight: ']',
};
const byLetter: Readonly<Record<string, string | undefined>> = { '{': '[', '}': ']', Backspace: 'Delete' };

/** The press as operations name it: "Mod+Shift+]", "Delete". */
export function pressedKeys({ key, code, ctrlKey, metaKey, altKey, shiftKey }: Press): string {
  const hasMod = ctrlKey || metaKey;
  const letter = key.length === 1 ? key.toUpperCase() : key;
  const named = byLetter[letter] ?? ((hasMod && !/^[A-Z[\]]$/.test(letter) && byPlace[code]) || letter);
  return [hasMod && 'Mod', altKey && 'Alt', shiftKey && 'Shift', named].filter(Boolean).join('+');
}
