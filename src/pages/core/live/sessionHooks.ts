// What components ask about the session and the connection: its clock, its changes, whether the service is there.
import {
  useCallback,
  useContext,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { isNonRace } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { LiveDataOverrideContext } from './LiveDataOverrideContext.ts';
import { getOverlayHubClient } from './pageClient.ts';
import { createSessionClock, type SessionClock } from './sessionClock.ts';
import { useTopic } from './topicHooks.ts';

/** The session clock in seconds, running on between frames. Null before the first frame and where samples are shown. */
export function useSessionClock(enabled: boolean, hz = 10): number | null {
  const read = useSessionClockReader(enabled);
  const [time, setTime] = useState<number | null>(null);
  useEffect(() => {
    if (!enabled) return;
    const tick = setInterval(() => setTime(read()), Math.max(16, Math.round(1000 / hz)));
    return () => clearInterval(tick);
  }, [enabled, read, hz]);
  return enabled ? time : null;
}

/** The same clock, read when it is needed. The component renders again when its first frame has come. */
export function useSessionClockReader(enabled: boolean): () => number | null {
  const isSample = useContext(LiveDataOverrideContext) !== null;
  const clock = useMemo(() => (enabled && !isSample ? createSessionClock() : null), [enabled, isSample]);
  const [, setRunning] = useState<SessionClock | null>(null);
  useEffect(() => {
    if (!clock) return;
    return getOverlayHubClient().on('director', (_, { sessionTime }) => {
      clock.hear(sessionTime, performance.now());
      setRunning(clock);
    });
  }, [clock]);
  return useCallback(() => clock?.read(performance.now()) ?? null, [clock]);
}

/** Calls back when another session begins; not for the first one that the component sees. */
export function useSessionReset(onReset: () => void): void {
  const key = useTopic('session', sessionKey);
  const known = useRef<string>(undefined);
  const reset = useEffectEvent(onReset);
  useEffect(() => {
    if (!key) return;
    if (known.current !== undefined && known.current !== key) reset();
    known.current = key;
  }, [key]);
}

/** True where laps decide, not places on the road. */
export function useIsNonRace(): boolean {
  return useTopic('session', ({ sessionKind }) => isNonRace(sessionKind)) ?? false;
}

/** Both false while the first attempt to reach the service is under way. */
export function useSocketState(): { open: boolean; lost: boolean } {
  const client = getOverlayHubClient();
  const open = useSyncExternalStore(client.onOpenChange, () => client.isOpen());
  const lost = useSyncExternalStore(
    client.onOpenChange,
    () => !client.isOpen() && (client.hasEverOpened() || client.hasEverFailed()),
  );
  return { open, lost };
}
