import { useRef, useState } from 'react';
import { isCautionFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../core/live/sessionHooks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { clearGapHistory, createGapHistory, feedGapHistory, type GapHistory } from './gapHistory.ts';

/**
 * The gaps since the component came up, also of the lap that ends with these cars. They begin anew with each restart:
 * behind the pace car nobody catches up with anybody.
 */
export function useGapHistory(cars: readonly StandingsCar[], enabled = true): GapHistory {
  const [history] = useState(createGapHistory);
  useSessionReset(() => clearGapHistory(history));
  const isSlow = useTopic('liveData', ({ flag }) => isCautionFlag(flag), Object.is, enabled);
  const isLive = useTopic('director', ({ replay }) => replay.state === 'live', Object.is, enabled) ?? false;
  // A replay shows the laps of its moment, also in the last cars before it ends.
  const replayed = useRef<readonly StandingsCar[] | null>(null);
  if (!isLive) replayed.current = cars;
  if (isSlow) clearGapHistory(history);
  else if (enabled && cars !== replayed.current) feedGapHistory(history, cars);
  return history;
}
