// The objects through which this window asks the service. Pages in OBS or typed into a browser have none.
import {
  type BridgeName,
  type Bridges,
  bridgeOfChannel,
  type QorBridge,
} from '#common/domain/bridge/qorBridge.ts';
import { WINDOW_INIT_KEY, type WindowInit } from '#common/domain/bridge/windowInit.ts';
import { type BridgeClient, bridgeClient } from './bridgeClient.ts';

/** What this installation doesn't offer is missing: call `getBridge().x?.()`. */
export function getBridge(): Partial<QorBridge> {
  return bridgeNamed('qor');
}

export function hasBridge(): boolean {
  return windowInit() !== null;
}

/** Null in pages that are no window of the application. */
export function windowInit(): WindowInit | null {
  return (globalThis as { [WINDOW_INIT_KEY]?: WindowInit })[WINDOW_INIT_KEY] ?? null;
}

let bridges: { [B in BridgeName]: Partial<Bridges[B]> } | null = null;

/** Puts others in their place, for pages shown without the service; null gives the window's own back. */
export function replaceBridges(others: Partial<typeof bridges> | null): void {
  bridges = others && { ...buildBridges([], null), ...others };
}

/** One of the bridges beside the main one. What isn't offered is missing there as well. */
export function bridgeNamed<B extends BridgeName>(name: B): Partial<Bridges[B]> {
  bridges ??= connectBridges(windowInit());
  return bridges[name];
}

function connectBridges(init: WindowInit | null) {
  const address = `ws://${location.host}/bridge`;
  return buildBridges(init?.operations ?? [], init && bridgeClient(address, init.token));
}

/** One object a bridge, with a function for each channel that is offered. */
export function buildBridges(operations: readonly string[], client: BridgeClient | null) {
  const built: Record<BridgeName, Record<string, unknown>> = {
    qor: {},
    qorStudioAccess: {},
    qorRally: {},
    qorLocalCam: {},
  };
  if (client) {
    for (const channel of operations) {
      const member = channel.slice(channel.indexOf('.') + 1);
      built[bridgeOfChannel(channel)][member] = /^on[A-Z]/.test(member)
        ? (listener: () => void) => client.on(channel, listener)
        : (...args: unknown[]) => client.call(channel, args);
    }
  }
  return built as { [B in BridgeName]: Partial<Bridges[B]> };
}
