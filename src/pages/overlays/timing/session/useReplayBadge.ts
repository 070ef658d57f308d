/*
 * Turns the simulator's replay state into a badge that shows a replay and, for four seconds, the
 * return from it. A state must stand for 600 ms before it reaches `apply`, which compares it with
 * the last settled one kept in refs. A second timer takes the 'live' badge down.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ReplayState } from '#common/domain/enums.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

export type ReplayBadgeState = 'hidden' | 'replay' | 'live';

/** The simulator's state flickers while it jumps. */
const DEBOUNCE_MS = 600;
const LIVE_MS = 4000;

export function useReplayBadge(): ReplayBadgeState {
  const replay = useTopic('director', (director) => director.replay.state);
  const [badge, setBadge] = useState<ReplayBadgeState>('hidden');
  const last = useRef<ReplayState | null>(null);
  const hasPlayed = useRef(false);

  const apply = useEffectEvent((state: ReplayState) => {
    const isFirst = last.current === null;
    const wasAway = last.current !== null && last.current !== 'live';
    last.current = state;
    if (state === 'live') {
      // Live, playing, live ends in 'live'. Live, then a state other than playing, then live stays
      // 'hidden', since nothing was played.
      setBadge(wasAway && hasPlayed.current ? 'live' : 'hidden');
      hasPlayed.current = false;
    } else {
      // Who comes in a pause has missed how it began.
      hasPlayed.current ||= state === 'playing' || isFirst;
      setBadge(hasPlayed.current ? 'replay' : 'hidden');
    }
  });
  useEffect(() => {
    if (!replay) return;
    const settled = setTimeout(() => apply(replay), DEBOUNCE_MS);
    // A change within the 600 ms drops the waiting state, so it never touches the refs.
    return () => clearTimeout(settled);
  }, [replay]);
  useEffect(() => {
    if (badge !== 'live') return;
    const end = setTimeout(() => setBadge('hidden'), LIVE_MS);
    return () => clearTimeout(end);
  }, [badge]);
  // A replay goes on while the next session begins.
  useSessionReset(() => setBadge((shown) => (shown === 'live' ? 'hidden' : shown)));
  return badge;
}
