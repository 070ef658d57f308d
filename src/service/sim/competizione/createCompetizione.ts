// Everything of Competizione that the service is built with.
import { idleKeys } from '../idleDirector.ts';
import type { Simulator } from '../types.ts';
import { createCompetizioneDirector } from './director.ts';
import { type CompetizioneOptions, CompetizioneTelemetry } from './telemetry.ts';

/**
 * The director gets the same telemetry that is returned here, since it reads that telemetry's race
 * and sends its commands over that telemetry's link. A second instance would have a race and link
 * of its own.
 */
export function createCompetizione(options: CompetizioneOptions): Simulator {
  const telemetry = new CompetizioneTelemetry(options);
  return {
    telemetry,
    adapter: null,
    director: createCompetizioneDirector(telemetry),
    keys: idleKeys,
    label: 'acc',
    sim: 'acc',
    mockField: null,
    mockModes: { full: false, demo: false },
  };
}
