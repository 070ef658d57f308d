// When results take the place of the tower's rows: those of a stage for a while, those of the race for good.
import { useEffect, useState } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { StageResult } from '#common/domain/live/raceRecords.ts';
import type { ResultsPane } from '#common/domain/scene/ovalPylon/resultsPane.ts';
import { isBeforeStart, isNonRace } from '#common/race/raceStates.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';

/** Stage results that wait for the end of a caution stay so long when there was none, seconds. */
const HOLD_WITHOUT_CAUTION_SEC = 20;

export type ResultsShow = { readonly kind: 'race' } | { readonly kind: 'stage'; readonly entry: StageResult };

export interface ResultsPaneInputs {
  readonly settings: ResultsPane;
  readonly session: Pick<SessionPayload, 'sessionKind' | 'racePhase' | 'stageResults'>;
  readonly flag: SimFlag;
  /** False until the race is known, so that results from before don't show again. */
  readonly ready: boolean;
  /** The order at the finish stands. */
  readonly raceLatched: boolean;
}

interface Shown {
  readonly entry: StageResult;
  readonly since: number;
  readonly sawCaution: boolean;
}

export interface ResultsPaneState {
  /** The last stage that was seen, and the last fire; null before the first step. */
  readonly seen: { readonly key: string; readonly fire: number } | null;
  readonly shown: Shown | null;
}

export const noResultsPane: ResultsPaneState = { seen: null, shown: null };

export function usePylonResultsPane(inputs: ResultsPaneInputs): ResultsShow | null {
  const [state, setState] = useState(noResultsPane);
  const [, setChecked] = useState(0);
  const next = stepResultsPane(state, inputs, Date.now());
  if (next !== state) setState(next);
  useSessionReset(() => setState(noResultsPane));

  const endsAt = endOf(next.shown, inputs.settings);
  useEffect(() => {
    if (endsAt === null) return;
    const timer = setTimeout(() => setChecked(endsAt), endsAt - Date.now() + 1);
    return () => clearTimeout(timer);
  }, [endsAt]);

  if (inputs.settings.race && inputs.raceLatched) return { kind: 'race' };
  return next.shown && { kind: 'stage', entry: next.shown.entry };
}

/** The same state when nothing has changed. */
export function stepResultsPane(
  state: ResultsPaneState,
  { settings, session, flag, ready }: ResultsPaneInputs,
  now: number,
): ResultsPaneState {
  if (!ready) return state;
  const last = session.stageResults?.at(-1);
  const key = last ? `${last.stage}:${last.endLap}` : '';
  const { fire } = settings;
  if (!state.seen) return { seen: { key, fire }, shown: null };

  const isNews = key !== state.seen.key || fire !== state.seen.fire;
  const seen = isNews ? { key, fire } : state.seen;
  const shown = stepShown();
  return isNews || shown !== state.shown ? { seen, shown } : state;

  function stepShown(): Shown | null {
    const { sessionKind: kind, racePhase: phase } = session;
    if (isNonRace(kind) || isBeforeStart(kind, phase)) return null;
    const underCaution = isCautionFlag(flag);
    const isNewStage = key !== state.seen?.key && settings.stage;
    if (last && (isNewStage || fire !== state.seen?.fire)) {
      return { entry: last, since: now, sawCaution: underCaution };
    }
    const before = state.shown;
    if (!before) return null;
    if (underCaution && !before.sawCaution) return { ...before, sawCaution: true };
    const endsAt = endOf(before, settings);
    const isOver = endsAt === null ? flag !== 'none' && !underCaution : now >= endsAt;
    return isOver ? null : before;
  }
}

/** Wall clock, ms; null when the end of the caution takes them off. */
function endOf(shown: Shown | null, { holdSec }: ResultsPane): number | null {
  if (!shown) return null;
  if (holdSec > 0) return shown.since + holdSec * 1000;
  return shown.sawCaution ? null : shown.since + HOLD_WITHOUT_CAUTION_SEC * 1000;
}
