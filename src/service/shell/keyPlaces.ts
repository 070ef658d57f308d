// On Windows the hook names keys by what they type, a browser by their places. On a German keyboard Y and Z have
// changed places, on a French one A and Q.
import { windowsLibrary } from '../lib/windowsLibrary.ts';

/** Windows' number of each key that types a sign, by the hook's number. */
const signKeys: Readonly<Record<number, number>> = {
  12: 0xbd, // -
  13: 0xbb, // =
  26: 0xdb, // [
  27: 0xdd, // ]
  39: 0xba, // ;
  40: 0xde, // '
  41: 0xc0, // `
  43: 0xdc, // \
  51: 0xbc, // ,
  52: 0xbe, // .
  53: 0xbf, // /
  125: 0xdf, // ! on French keyboards
};

/** The place of a key on the keyboard in use, as the hook numbers the keys of an English one. */
export type PlaceOf = (keycode: number, name: string) => number;

export const placeOn =
  (scanCodeOf: (virtualKey: number) => number): PlaceOf =>
  (keycode, name) => {
    const virtualKey = /^[A-Z\d]$/.test(name) ? name.charCodeAt(0) : signKeys[keycode];
    return (virtualKey && scanCodeOf(virtualKey)) || keycode;
  };

/** Rejects on other systems. */
export async function loadPlaces(): Promise<PlaceOf> {
  const user = await windowsLibrary('user32.dll');
  const window = user.func('void *GetForegroundWindow()');
  const threadOf = user.func('uint32 GetWindowThreadProcessId(void *window, void *process)');
  const layoutOf = user.func('void *GetKeyboardLayout(uint32 thread)');
  const mapKey = user.func('uint32 MapVirtualKeyExW(uint32 key, uint32 kind, void *layout)');
  // Each program has a keyboard layout of its own.
  return placeOn((key) => mapKey(key, 0, layoutOf(threadOf(window(), null))));
}
