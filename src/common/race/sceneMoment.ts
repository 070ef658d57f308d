import type { SessionPayload, StandingsPayload } from '../domain/live/payloads.ts';
import type { FeatureMoment } from '../domain/scene/features.ts';
import { gridRefusal } from '../domain/scene/gridRefusal.ts';
import type { SceneConfig } from '../domain/scene/sceneConfig.ts';
import { sessionKey } from './sessionKeys.ts';

/** What the race allows a switched overlay to do now. */
export function sceneMoment(
  config: Pick<SceneConfig, 'grid'>,
  session: SessionPayload | null,
  standings: StandingsPayload | null,
): FeatureMoment {
  if (!session) return { preRaceSession: null, gridReady: false };
  return { preRaceSession: preRaceSession(session), gridReady: isGridReady(config, session, standings) };
}

/** Key of the race that is about to start; null at any other time. */
export function preRaceSession(session: SessionPayload): string | null {
  return session.sessionKind === 'race' && session.racePhase === 'pre' ? sessionKey(session) : null;
}

/** Some car of the grid's source is in the field, and the simulator has placed the cars, or a finished session does. */
function isGridReady(
  config: Pick<SceneConfig, 'grid'>,
  session: SessionPayload,
  standings: StandingsPayload | null,
): boolean {
  return standings?.cars.length !== 0 && gridRefusal(config, session) === null;
}
