// Runs beside the service and sends it each key that goes down or up, until the service lets go of it.
import { UiohookKey, type UiohookKeyboardEvent, uIOhook } from 'uiohook-napi';
import type { KeyPress } from './hotkeys.ts';
import { loadPlaces } from './keyPlaces.ts';

export type KeyMessage = 'ready' | KeyPress;

/** Without Num Lock the number pad sends other keys, but in a browser they keep their codes. */
const padKeys: Readonly<Record<string, string>> = {
  NumpadInsert: 'Numpad0',
  NumpadEnd: 'Numpad1',
  NumpadArrowDown: 'Numpad2',
  NumpadPageDown: 'Numpad3',
  NumpadArrowLeft: 'Numpad4',
  NumpadArrowRight: 'Numpad6',
  NumpadHome: 'Numpad7',
  NumpadArrowUp: 'Numpad8',
  NumpadPageUp: 'Numpad9',
  NumpadDelete: 'NumpadDecimal',
};

const names = new Map(Object.entries(UiohookKey).map(([name, keycode]) => [keycode as number, name]));
const placeOf = process.platform === 'win32' ? await loadPlaces() : null;

const send = (message: KeyMessage) => process.send?.(message);
const tell =
  (isDown: boolean) =>
  ({ keycode, ctrlKey: ctrl, altKey: alt, shiftKey: shift, metaKey: meta }: UiohookKeyboardEvent) => {
    const place = placeOf?.(keycode, names.get(keycode) ?? '') ?? keycode;
    const name = names.get(place);
    if (name) send({ code: codeOf(name), ctrl, alt, shift, meta, isDown });
  };
uIOhook.on('keydown', tell(true));
uIOhook.on('keyup', tell(false));
process.on('disconnect', () => {
  uIOhook.stop();
  process.exit();
});
// The terminal's Ctrl+C reaches this process too; the service ends it.
process.on('SIGINT', () => {});
uIOhook.start();
send('ready');

/** As a keyboard event of the browser names the key. */
function codeOf(name: string): string {
  if (/^[A-Z]$/.test(name)) return `Key${name}`;
  if (/^\d$/.test(name)) return `Digit${name}`;
  return padKeys[name] ?? name;
}
