import { useEffect, useEffectEvent } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';

/** While it is on, every key pressed in this window comes here and does nothing else. */
export function useKeyRecorder(isOn: boolean, onKey: (event: KeyboardEvent) => void): void {
  const hear = useEffectEvent(onKey);
  useEffect(() => {
    if (!isOn) return;
    const listener = (event: KeyboardEvent) => {
      event.preventDefault();
      event.stopImmediatePropagation();
      if (!event.repeat) hear(event);
    };
    addEventListener('keydown', listener, true);
    suspendGlobalHotkeys(true);
    return () => {
      removeEventListener('keydown', listener, true);
      suspendGlobalHotkeys(false);
    };
  }, [isOn]);
}

/** A key that works everywhere would fire while it is pressed for recording. */
function suspendGlobalHotkeys(on: boolean): void {
  getBridge()
    .setGlobalHotkeysSuspended?.(on)
    .catch(() => {});
}
