import type { SimState } from '../../domain/live/simState.ts';
import type { RaceSources } from '../data/calculationSources.ts';

/** What calculations read of a state. Without a track there is no session to speak of. */
export function raceSourcesOf(
  state: SimState | null,
  { championship, profiles }: Pick<RaceSources, 'championship' | 'profiles'>,
): RaceSources {
  const hasTrack = state !== null && (state.trackId > 0 || state.trackName.trim() !== '');
  const session = hasTrack ? state : null;
  return {
    session,
    championship,
    profiles,
    focused: session?.focusedCarTelemetry ?? null,
    flag: session?.flag ?? null,
  };
}
