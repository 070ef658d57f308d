import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { SponsorVideo } from '../../../../common/domain/scene/driverCard.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

type Clip = SponsorVideo['clips'][number];

/** One showing of a clip. */
export interface ClipTurn {
  readonly id: number;
  readonly clip: Clip;
}

interface Options {
  readonly clips: readonly Clip[];
  /** Nothing is shown without; a clip that plays stops. */
  readonly enabled: boolean;
  readonly intervalSec: number;
  /** Counts the operator's presses: each shows a clip at once. */
  readonly fire: number;
}

/** The clips by turns, each until its time is over or `end` is called. */
export function useClipTurns({ clips, enabled, intervalSec, fire }: Options): {
  turn: ClipTurn | null;
  end: () => void;
} {
  const [turn, setTurn] = useState<ClipTurn | null>(null);
  const count = useRef(0);
  const end = () => setTurn(null);
  const next = useEffectEvent(() => {
    const clip = clips[count.current % clips.length];
    if (!enabled || !clip) return;
    count.current += 1;
    setTurn({ id: count.current, clip });
  });

  const plays = enabled && clips.length > 0;
  useEffect(() => {
    if (!plays) return setTurn(null);
    const timer = setInterval(() => next(), intervalSec * 1000);
    return () => clearInterval(timer);
  }, [plays, intervalSec]);

  // Before the service has spoken, the count is that of an empty configuration.
  const press = useTopic('session', () => fire);
  const lastPress = useRef(press);
  useEffect(() => {
    const isPressed = lastPress.current !== undefined && press !== undefined && press !== lastPress.current;
    lastPress.current = press;
    if (isPressed) next();
  }, [press]);

  useEffect(() => {
    if (!turn?.clip.durationMs) return;
    const timer = setTimeout(() => setTurn(null), turn.clip.durationMs);
    return () => clearTimeout(timer);
  }, [turn]);
  useSessionReset(end);
  return { turn, end };
}
