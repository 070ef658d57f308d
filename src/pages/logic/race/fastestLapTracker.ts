/*
 * Keeps one shared log of fastest-lap events, stepped from the standings of the hub client, and
 * offers a hook to read it.
 */
import { type FastestLapEvent, freshFastestLapState, stepFastestLap } from '#common/race/stepFastestLap.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { standingsEvents, useStandingsEvents } from './standingsEvents.ts';

export const fastestLapTracker = standingsEvents(stepFastestLap, freshFastestLapState, getOverlayHubClient);

export function useFastestLapEvents(): readonly FastestLapEvent[] {
  return useStandingsEvents(fastestLapTracker);
}
