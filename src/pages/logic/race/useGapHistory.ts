import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../core/live/sessionHooks.ts';
import { clearGapHistory, createGapHistory, feedGapHistory, type GapHistory } from './gapHistory.ts';

/** The gaps of this session since the component came up, also of the lap that ends with these cars. */
export function useGapHistory(cars: readonly StandingsCar[], enabled = true): GapHistory {
  const [history] = useState(createGapHistory);
  useSessionReset(() => clearGapHistory(history));
  if (enabled) feedGapHistory(history, cars);
  return history;
}
