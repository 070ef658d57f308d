import type { HotkeyBridge } from '#common/domain/bridge/maintenance.ts';
import type { GlobalHotkeys } from '../../hotkeys.ts';
import type { BridgeServer } from '../server.ts';

export function registerHotkeys(bridge: BridgeServer, hotkeys: GlobalHotkeys): void {
  bridge.register<HotkeyBridge>(
    {
      getGlobalHotkeyStatus: hotkeys.status,
      setGlobalHotkeysSuspended: ({ key }, on) => hotkeys.suspend(key, on === true),
    },
    { events: ['onGlobalHotkeyStatus', 'onGlobalHotkeyFired'] },
  );
  // A window that closes, reloads or crashes records no keys any more.
  bridge.onLeft((windowKey) => hotkeys.suspend(windowKey, false));
}
