import { eventOfSession, historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { tvCameraGroup, useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { eventReplayJump, type JumpRequest } from './eventReplayJump.ts';

/** Reads the cameras that a jump may take, when it is made. */
export function useReplayCameras(): () => Pick<JumpRequest, 'camGroup' | 'tvGroup'> {
  const groups = useCameraGroups();
  return () => ({
    camGroup: getOverlayHubClient().lastPayload('director')?.camGroupNumber ?? null,
    tvGroup: tvCameraGroup(groups)?.num ?? null,
  });
}

export function useEventReplayJump(): (request: Omit<JumpRequest, 'camGroup' | 'tvGroup'>) => void {
  const cameras = useReplayCameras();
  return (request) => void eventReplayJump({ ...request, ...cameras() });
}

/** `SessionKey` of the session that runs; empty while nothing is known. */
export function useSessionKey(): string {
  return useTopic('session', (session) => sessionKey(session) ?? historySessionKey(session)) ?? '';
}

/** Some simulators have no replay, or none that other programs can control. */
export function useHasReplay(): boolean {
  return useTopic('session', ({ capabilities: can }) => !can || can.replay || can.instantReplay) ?? true;
}

/** The simulator keeps the replay of all sessions of an event, and no other. */
export function isInThisReplay(key: string, current: string): boolean {
  return eventOfSession(key) === eventOfSession(current);
}
