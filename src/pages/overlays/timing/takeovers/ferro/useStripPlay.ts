import { useEffect, useRef, useState } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import { stateWipeOn } from '#common/domain/scene/ovalPylon/stateWipes.ts';
import { useIsNonRace } from '../../../../core/live/sessionHooks.ts';
import { motionReduced } from '../../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { usePylonFlagSequence } from '../../pylon/wipes/usePylonFlagSequence.ts';

export interface StripPlay {
  readonly kind: 'sc' | 'chq';
  /** Counts the plays. */
  readonly id: number;
  readonly phase: 'pre' | 'in' | 'leave' | 'out';
}

/** Ms from the start, for coming in, leaving, going out and the end. */
const times = { sc: [50, 5200, 5320, 5900], chq: [50, 7200, 7320, 7900] } as const;
const phases = ['in', 'leave', 'out'] as const;

/** Plays when a safety car comes out and at the end of the race, where the operator wants it. */
export function useStripPlay(flag: SimFlag): StripPlay | null {
  const yellow = useSceneValue(({ ovalPylon }) => stateWipeOn(ovalPylon, 'caution'));
  const checkered = useSceneValue(({ ovalPylon }) => stateWipeOn(ovalPylon, 'checkered'));
  const holdSec = useSceneValue(({ ovalPylon }) => ovalPylon.flagHoldSec);
  const nonRace = useIsNonRace();
  const reduced = motionReduced();
  const wipe = usePylonFlagSequence({
    flag,
    enabled: yellow || checkered,
    reduced,
    speed: 1,
    holdSec,
    variant: 'redWipe',
    kinds: { yellow, checkered, green: false },
    nonRace,
  });

  const [play, setPlay] = useState<StripPlay | null>(null);
  const count = useRef(0);
  // A red flag stops the race, and the head of the tower says so itself.
  const isStopped = flag === 'red';
  const started = wipe?.phase === 'enter' && !(isStopped && wipe.kind === 'yellow') ? wipe.kind : null;
  useEffect(() => {
    if (started !== 'yellow' && started !== 'checkered') return;
    count.current += 1;
    setPlay({ kind: started === 'yellow' ? 'sc' : 'chq', id: count.current, phase: 'pre' });
  }, [started]);

  const id = play?.id;
  const kind = play?.kind;
  useEffect(() => {
    if (id === undefined || !kind) return;
    const timers = times[kind].map((ms, index) => {
      const phase = phases[index];
      return setTimeout(() => setPlay((now) => (now && phase ? { ...now, phase } : null)), ms);
    });
    return () => timers.forEach(clearTimeout);
  }, [id, kind]);

  const isOn = play && !reduced && (play.kind === 'sc' ? yellow && !isStopped : checkered);
  return isOn ? play : null;
}
