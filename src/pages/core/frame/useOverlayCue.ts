import { createContext, use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { cueShowMs, isCueHeld, isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../live/topicHooks.ts';
import { usePausableTimers } from '../timers/usePausableTimers.ts';

export interface OverlayCueState {
  /** The operator has called the overlay up, for a moment or until further notice. */
  readonly on: boolean;
  readonly held: boolean;
  /** How often it was shown for a moment since the page opened. */
  readonly shot: number;
}

export const idleCue: OverlayCueState = { on: false, held: false, shot: 0 };

export const FrameCueContext = createContext(idleCue);

/** The cue of the overlay that the component is part of. */
export function useFrameCue(): OverlayCueState {
  return use(FrameCueContext);
}

export function useOverlayCue(
  key: string,
  config: Pick<SceneConfig, 'features' | 'overlayCues'>,
): OverlayCueState {
  const timers = usePausableTimers();
  // Undefined until the service has spoken: the configuration before that knows of no cue.
  const session = useTopic('session', sessionKey);
  const cue = isOverlayCueKey(key) ? config.overlayCues[key] : undefined;
  const held = isOverlayCueKey(key) && isCueHeld(config, key, session);
  const [shows, setShows] = useState({ showing: false, shot: 0 });
  const seen = useRef<string>(undefined);

  const mode = cue?.mode;
  const stamp = session === undefined ? undefined : `${mode}:${cue?.nonce}`;
  const onCue = useEffectEvent(() => {
    if (mode !== 'show') {
      setShows((before) => (before.showing ? { ...before, showing: false } : before));
      return;
    }
    setShows(({ shot }) => ({ showing: true, shot: shot + 1 }));
    return timers.setTimeout(
      () => setShows((before) => ({ ...before, showing: false })),
      cueShowMs(key) ?? 0,
    );
  });
  useEffect(() => {
    if (stamp === undefined || stamp === seen.current) return;
    const isFirst = seen.current === undefined;
    seen.current = stamp;
    if (isFirst) return;
    const timer = onCue();
    return () => timers.clearTimeout(timer);
  }, [stamp, timers]);

  const { showing, shot } = shows;
  if (!held && !showing && shot === 0) return idleCue;
  return { on: held || showing, held, shot };
}
