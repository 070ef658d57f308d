/*
 * Builds the race model from the parts of the runtime and the links that the hub hands in. Stores
 * that this run doesn't have are left out of the options instead of being passed as undefined. The
 * two engines are given as factories, so the model supplies the `emit` through which their results
 * come back.
 */
import { CalculatedDataEngine } from '#common/document/engine/calculatedDataEngine.ts';
import type { RaceModelOptions } from '../race/contracts.ts';
import { RaceModel } from '../race/model/raceModel.ts';
import { ShowcallerEngine } from '../race/showcaller/engine.ts';
import type { RuntimeParts } from './parts.ts';
import { shippedCorners } from './shippedCorners.ts';

/** The race model with all that a running service has for it. */
export function createRaceModel(
  { options, league, now }: RuntimeParts,
  links: Pick<RaceModelOptions, 'sink' | 'together' | 'hasReaders'>,
): RaceModel {
  const { env, rendererDir, raceMemory, raceLists, saveIncidentCapture, log } = options;
  return new RaceModel({
    ...links,
    builtInCorners: shippedCorners(rendererDir, log),
    league,
    ...(raceMemory && { memory: raceMemory }),
    ...(raceLists && { listMemory: raceLists }),
    ...(saveIncidentCapture && { saveIncidentCapture }),
    calculations: (emit) =>
      new CalculatedDataEngine(emit, {
        // A clock that never jumps back, but counts from the start of the process: its figures
        // can't be compared with those of `now`.
        now: () => performance.now(),
        warn: (message, fields) => log.warn(message, fields),
      }),
    showcaller: (emit) =>
      new ShowcallerEngine(emit, { log, now, failsOnPurpose: env.showcallerFaults === true }),
    log: (level, message, fields) => log[level](message, { ...fields }),
    now,
  });
}
