import type { SessionPayload, StandingsPayload } from '../../../common/domain/live/payloads.ts';
import type { FeatureMoment } from '../../../common/domain/scene/features.ts';
import type { SceneConfig } from '../../../common/domain/scene/sceneConfig.ts';
import { resolveGridSourcePick } from '../../../common/domain/scene/sourcePicks.ts';
import { sessionKey } from '../../../common/race/sessionKeys.ts';

/** What the race allows a switched overlay to do now. */
export function sceneMoment(
  config: Pick<SceneConfig, 'grid'>,
  session: SessionPayload | null,
  standings: StandingsPayload | null,
): FeatureMoment {
  if (!session) return { preRaceSession: null, gridReady: false };
  const isPreRace = session.sessionKind === 'race' && session.racePhase === 'pre';
  return {
    preRaceSession: isPreRace ? sessionKey(session) : null,
    gridReady: isGridReady(config, session, standings),
  };
}

/** Some car of the grid's source is in the field, and the simulator has placed the cars, or a finished session does. */
function isGridReady(
  { grid }: Pick<SceneConfig, 'grid'>,
  { gridReady, subSessionId, sessionNum }: SessionPayload,
  standings: StandingsPayload | null,
): boolean {
  if (standings?.cars.length === 0) return false;
  const isPicked = resolveGridSourcePick(grid.sourcePick, subSessionId, sessionNum) !== null;
  return isPicked || gridReady?.ready !== false;
}
