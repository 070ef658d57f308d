// Stands for a simulator that can be chosen and isn't read yet: it says what it could do, and never that it is there.
import { emptySimState } from '#common/domain/live/simState.ts';
import { type SimId, simCapabilities } from '#common/domain/simulators.ts';
import type { TelemetrySource } from './types.ts';

export function unreadSource(sim: SimId): TelemetrySource {
  const state = { ...emptySimState(), sim, capabilities: { ...simCapabilities[sim] } };
  return {
    status: 'searching',
    getSnapshot: () => state,
    getLastTickMs: () => 0,
    start() {},
    stop() {},
    on() {},
    off() {},
    getSimPerf: () => null,
    getMaxCarsLimit: () => null,
    getSessionParseFailing: () => false,
  };
}
