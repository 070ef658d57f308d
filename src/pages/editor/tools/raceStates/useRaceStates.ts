import { useCallback, useEffect, useState } from 'react';
import { type Answer, getJson, postJson } from '../../api/requests.ts';

/** What the sample race is told to show; a key without a value shows what the race does by itself. */
export interface RaceOverrides {
  readonly demo?: true | null;
  readonly flag?: string | null;
  readonly startLight?: string | null;
  readonly fastestCarIdx?: number | null;
  readonly pitCarIdx?: number | null;
  readonly penalty?: { readonly carIdx: number; readonly flag: string } | null;
  readonly pacing?: true | null;
  readonly cautionCausedByIdx?: number | null;
  readonly paceCarIdx?: number | null;
  readonly racePhase?: string | null;
  readonly countdown?: { readonly mode: 'laps' | 'time'; readonly remaining: number } | null;
  readonly overtime?: 'racing' | 'finished' | null;
  readonly focusedCarIdx?: number | null;
  readonly singleClass?: true | null;
  readonly stress?: Readonly<Record<string, true>> | null;
}

export interface RaceStates {
  /** Only the sample race takes them. */
  readonly available: boolean;
  readonly overrides: RaceOverrides;
  /** 0 while it isn't known. */
  readonly fieldSize: number;
}

/** The service holds them, until they are cleared: what it answers is what is shown. */
export function useRaceStates() {
  const [states, setStates] = useState<RaceStates | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const take = useCallback(async (answer: Promise<Answer<RaceStates>>) => {
    const now = await answer;
    setFailed(!now.ok);
    if (now.ok) setStates(now);
  }, []);
  useEffect(() => void take(getJson('/mock-state')), [take]);
  return {
    /** Null until they were there for the first time. */
    states,
    hasFailed,
    set: (patch: RaceOverrides) => void take(postJson('/mock-state/set', patch)),
    clear: () => void take(postJson('/mock-state/clear', {})),
    setField: (fieldSize: number) => void take(postJson('/mock-state/field', { fieldSize })),
    retry: () => void take(getJson('/mock-state')),
  };
}
