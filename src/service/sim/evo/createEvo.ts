// Everything of Assetto Corsa EVO that the service is built with.
import { idleDirector, idleKeys } from '../idleDirector.ts';
import type { Simulator } from '../types.ts';
import { type EvoOptions, EvoTelemetry } from './telemetry.ts';

export function createEvo(options: EvoOptions): Simulator {
  return {
    telemetry: new EvoTelemetry(options),
    adapter: null,
    director: idleDirector,
    keys: idleKeys,
    label: 'ac-evo',
    sim: 'ac-evo',
    mockField: null,
    mockModes: { full: false, demo: false },
  };
}
