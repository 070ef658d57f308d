// The race that all previews of the page show: the live one or an invented one, in the situation that the operator has
// chosen, with the tables as they are edited. Nothing of it reaches the broadcast.
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { useCustomData } from '../../data/customData.ts';
import { useLiveSnapshot } from '../../values/liveSnapshot.ts';
import { usePreviewSettings } from '../settings.ts';
import type { Race } from './field.ts';
import { withFinish } from './lastFinish.ts';
import { findSituation, type RaceSituation } from './situations.ts';
import { type OwnTables, type RacePurpose, type Staging, stageRace } from './stageRace.ts';

export interface PreviewRace {
  /** For `LiveDataOverrideContext`. */
  readonly race: Race;
  /** "league": an invented race with the drivers of the operator's tables. */
  readonly kind: 'live' | 'situation' | 'invented' | 'league';
}

/** What overlays and graphics read. */
export const raceTopics: readonly Topic[] = [
  'standings',
  'liveData',
  'director',
  'session',
  'championship',
  'results',
  'showcaller',
  'history',
  'leagueHistory',
  'positionHistory',
];
const nothing: readonly Topic[] = [];
const PERIOD_MS = 250;
/** The scripted race moves on in such steps. */
const CLOCK_STEP_MS = 250;

/**
 * `isSeen`: off while nobody looks, and the race stands still. `periodMs`: how often it moves on; many pictures at once
 * spare the machine that runs the show. `finish`: takes the place of the race until somebody chooses a situation.
 */
export function usePreviewRace(
  isSeen = true,
  periodMs = PERIOD_MS,
  purpose: RacePurpose = 'any',
  finish: FrozenReport | null = null,
): PreviewRace {
  const running = usePacedRace(isSeen, periodMs);
  const scenario = usePreviewSettings((settings) => settings.scenario);
  const clockMs = usePreviewSettings(({ raceClock }) =>
    raceClock ? Math.floor(raceClock.ms / CLOCK_STEP_MS) * CLOCK_STEP_MS : null,
  );
  const isStaged = clockMs !== null || scenario !== 'normal';
  const now = useMemo(() => withFinish(running, isStaged ? null : finish), [running, isStaged, finish]);
  const situation = findSituation(scenario);
  const step = useStep(situation, isSeen && clockMs === null);
  const own = useOwnTables();
  const isMadeUp = isDemoStandings(now.standings?.cars ?? []);
  const { race, drivers } = useMemo(
    () => stageRace(now, { scenario, step, clockMs, purpose }, own),
    [now, scenario, purpose, step, clockMs, own],
  );

  const madeUp = drivers > 0 ? 'league' : 'invented';
  return { race: useUnchanged(race), kind: isStaged ? 'situation' : isMadeUp ? madeUp : 'live' };
}

function useOwnTables(): OwnTables {
  const previewAs = usePreviewSettings((settings) => settings.previewAs);
  const { tables, revision } = useCustomData(({ working, stored }) => ({
    tables: working,
    revision: stored?.revision ?? 0,
  }));
  return useMemo(() => ({ tables, revision, previewAs }), [tables, revision, previewAs]);
}

/** What the canvas would show of the race that runs now, in another moment or situation of it. */
export function useStaging(): (staging: Pick<Staging, 'scenario' | 'clockMs'>) => Race {
  const now = useLiveSnapshot(raceTopics);
  const own = useOwnTables();
  const latest = useRef({ now, own });
  useEffect(() => {
    latest.current = { now, own };
  }, [now, own]);
  return useCallback(
    (staging) => stageRace(latest.current.now, { ...staging, purpose: null }, latest.current.own).race,
    [],
  );
}

/** The race as the page has it, or as it was when somebody looked last. What it lacks altogether is a sample. */
export function usePacedRace(isSeen: boolean, periodMs: number): Race {
  const live = useLiveSnapshot(isSeen ? raceTopics : nothing);
  const latest = useRef(live);
  const [shown, setShown] = useState(live);
  useEffect(() => {
    if (isSeen) latest.current = live;
  }, [isSeen, live]);
  useEffect(() => {
    if (!isSeen) return;
    const timer = setInterval(() => setShown(latest.current), periodMs);
    return () => clearInterval(timer);
  }, [isSeen, periodMs]);
  return shown;
}

/** Counts up while the situation moves, and begins at 0 with each new one. */
function useStep({ id, stepMs }: RaceSituation, runs: boolean): number {
  const [count, setCount] = useState({ id, step: 0 });
  useEffect(() => {
    if (!stepMs || !runs) return;
    const timer = setInterval(
      () => setCount((last) => ({ id, step: last.id === id ? last.step + 1 : 1 })),
      stepMs,
    );
    return () => clearInterval(timer);
  }, [id, stepMs, runs]);
  return count.id === id ? count.step : 0;
}

/** What is the same as before stays the same object, so that only those are drawn again who show what has changed. */
function useUnchanged(race: Race): Race {
  const last = useRef(race);
  const kept = useMemo(() => keepSame(last.current, race), [race]);
  useEffect(() => {
    last.current = kept;
  }, [kept]);
  return kept;
}
