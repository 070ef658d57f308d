// Other pages lead here to the key of one command.
const EVENT = 'qor:hotkey-focus';

let asked: string | null = null;

export function requestHotkeyFocus(commandId: string): void {
  asked = commandId;
  dispatchEvent(new Event(EVENT));
}

/** The command that was asked for, once. */
export function takeHotkeyFocus(): string | null {
  const commandId = asked;
  asked = null;
  return commandId;
}

export function onHotkeyFocus(listener: () => void): () => void {
  addEventListener(EVENT, listener);
  return () => removeEventListener(EVENT, listener);
}
