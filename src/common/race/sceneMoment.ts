import type { SessionPayload, StandingsPayload } from '../domain/live/payloads.ts';
import type { FeatureMoment } from '../domain/scene/features.ts';
import { gridRefusal } from '../domain/scene/gridRefusal.ts';
import type { SceneConfig } from '../domain/scene/sceneConfig.ts';
import { isBeforeStart, isCooldown, isRaceFinished } from './raceStates.ts';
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

/** What boards that wait for the end of the race, or were called up in one session, go by. */
export function pictureOfSession(session: SessionPayload): { raceOver: boolean; session: string | null } {
  const raceOver = isRaceFinished(session.sessionKind, session.racePhase);
  return { raceOver, session: sessionKey(session) };
}

/** Whether laps can still take the pole. */
export function isPoleOpen({ sessionKind, racePhase }: SessionPayload): boolean {
  return sessionKind === 'qualifying' && !isCooldown(racePhase);
}

/** Key of the race that is about to start; null at any other time. */
export function preRaceSession(session: SessionPayload): string | null {
  return isBeforeStart(session.sessionKind, session.racePhase) ? sessionKey(session) : null;
}

/** Some car of the grid's source is in the field, and the simulator has placed the cars, or a finished session does. */
function isGridReady(
  config: Pick<SceneConfig, 'grid'>,
  session: SessionPayload,
  standings: StandingsPayload | null,
): boolean {
  return standings?.cars.length !== 0 && gridRefusal(config, session) === null;
}
