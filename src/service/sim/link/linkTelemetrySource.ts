/*
 * Builds a telemetry source that is fed by its owner and keeps its state in closure variables.
 * `feed` and `setStatus` store the new values before they tell the listeners, so a listener that
 * reads the source back sees what it was just told. After `stop` the last state and status remain,
 * but nobody is told until someone subscribes again.
 */
import type { SimState } from '#common/domain/live/simState.ts';
import type { LinkTelemetrySource, SourceStatus } from '../types.ts';

type Listener = (value: never) => void;

export function createLinkTelemetrySource(now: () => number = Date.now): LinkTelemetrySource {
  const listeners = { tick: new Set<Listener>(), status: new Set<Listener>() };
  let status: SourceStatus = 'searching';
  let snapshot: SimState | null = null;
  let lastTickMs = 0;
  const emit = (event: keyof typeof listeners, value: unknown) => {
    // Goes over a copy, so listeners may subscribe or unsubscribe while they are being told.
    for (const listener of [...listeners[event]]) listener(value as never);
  };

  return {
    get status() {
      return status;
    },
    getSnapshot: () => snapshot,
    getLastTickMs: () => lastTickMs,
    start() {},
    stop() {
      listeners.tick.clear();
      listeners.status.clear();
    },
    on: (event: keyof typeof listeners, listener: Listener) => void listeners[event].add(listener),
    off: (event: keyof typeof listeners, listener: Listener) => void listeners[event].delete(listener),
    getSimPerf: () => null,
    getMaxCarsLimit: () => null,
    getSessionParseFailing: () => false,
    feed(state) {
      snapshot = state;
      lastTickMs = now();
      emit('tick', state);
    },
    setStatus(next) {
      // Repeating the present status tells nobody; the first change has to differ from
      // 'searching'.
      if (next === status) return;
      status = next;
      emit('status', next);
    },
  };
}
