/*
 * Turns a stream of inputs into what the tower shows of flags and news. Each render compares the
 * new input with the stored one; a resulting event is kept in state until its time is up or
 * another takes its place. Band, takeover, row flash and line are then derived from the input and
 * that event, so a flag that stays out needs no timer. A new session drops everything.
 */
import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { ferroFlagTone } from '../../kit/ferro/ferroFlags.ts';
import {
  type FerroBand,
  type FerroFlagEvent,
  type FerroFlagInput,
  type FerroTakeover,
  ferroBandState,
  ferroFlagEvent,
} from './ferroBands.ts';

export type FerroLine = 'green' | 'yellow' | 'sc' | 'white' | 'chq' | 'red' | 'penalty' | 'purple';

export interface FerroFlags {
  readonly band: FerroBand | null;
  readonly takeover: FerroTakeover | null;
  /** The car that the news is about. */
  readonly rowFlash: { readonly carIdx: number; readonly kind: 'fl' | 'pen' } | null;
  readonly line: FerroLine | null;
  /** Counts restarts. */
  readonly sweep: number;
}

/** How long each piece of news stands. */
const holdMs: Readonly<Record<FerroFlagEvent['kind'], number>> = {
  red: 6000,
  restart: 6000,
  white: 6000,
  clear: 5000,
  pen: 8000,
  fl: 7000,
};

interface State {
  readonly input: FerroFlagInput | null;
  readonly event: FerroFlagEvent | null;
  readonly sweep: number;
}

const nothing: State = { input: null, event: null, sweep: 0 };

export function useFerroFlagBands(input: FerroFlagInput | null): FerroFlags | null {
  const timers = usePausableTimers();
  const [state, setState] = useState(nothing);
  const next = stepFerroFlags(state, input);
  // Sets state while rendering, which ends only because stepFerroFlags returns the same object for
  // an equal input. A fresh object each time would loop.
  if (next !== state) setState(next);
  useSessionReset(() => setState(nothing));

  const { event } = next;
  useEffect(() => {
    if (!event) return;
    const timer = timers.setTimeout(
      () => setState((now) => (now.event === event ? { ...now, event: null } : now)),
      holdMs[event.kind],
    );
    // A new event cancels the timer of the one before and starts its own.
    return () => timers.clearTimeout(timer);
  }, [event, timers]);

  if (!input) return null;
  const shown = ferroBandState(input, event);
  return {
    ...shown,
    sweep: next.sweep,
    rowFlash:
      event?.kind === 'fl' || event?.kind === 'pen' ? { carIdx: event.carIdx, kind: event.kind } : null,
    line: lineOf(input, shown.band, shown.takeover),
  };
}

/** The same state when nothing has changed. */
export function stepFerroFlags(state: State, input: FerroFlagInput | null): State {
  if (equal(state.input, input)) return state;
  // With nothing to compare, the input just becomes the starting point: a flag that is already out
  // raises no event.
  if (!input || !state.input) return { ...state, input };
  const event = ferroFlagEvent(state.input, input);
  // A clear of the whole track that follows another clear keeps the older event object, so its
  // timer isn't started again.
  const isRepeated = event?.kind === 'clear' && event.sector === null && state.event?.kind === 'clear';
  return {
    input,
    event: event && !isRepeated ? event : state.event,
    sweep: state.sweep + Number(event?.kind === 'restart'),
  };
}

const bandLines: Readonly<Record<FerroBand['kind'], FerroLine>> = {
  red: 'red',
  chq: 'chq',
  sc: 'sc',
  white: 'white',
  yellow: 'yellow',
  clear: 'green',
  pen: 'penalty',
  fl: 'purple',
};

function lineOf(
  { flag }: FerroFlagInput,
  band: FerroBand | null,
  takeover: FerroTakeover | null,
): FerroLine | null {
  // The head wins over the band, and a restart is a takeover of kind 'green'.
  if (takeover) return takeover.kind;
  if (band) return bandLines[band.kind];
  // Bands are for races: in other sessions the flag itself is all that tells.
  return ferroFlagTone(flag, false);
}
