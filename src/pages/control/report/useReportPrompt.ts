// Offers the report of a race: when it is over, and before the program ends while nobody has saved or dropped it.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { FrozenReport, ReportKey } from '#common/domain/bridge/reports.ts';
import { withoutExcludedCars } from '#common/domain/scene/excludedEntities.ts';
import { isRaceFinished } from '#common/race/raceStates.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { generateRaceReport, type WrittenReport } from './generateRaceReport.ts';
import { useReportOptions } from './useReportOptions.ts';

export interface ReportPrompt {
  readonly mode: 'race-end' | 'before-quit';
  /** The first one is shown. */
  readonly queue: readonly ReportKey[];
}

export interface PromptReport extends WrittenReport {
  readonly frozen: FrozenReport;
}

export type PromptState = 'loading' | 'ready' | 'saving' | 'loadFailed' | 'missing' | 'saveFailed';

/** Official results take some minutes. */
const POLL_MS = 20_000;
const MAX_POLLS = 45;

export function useReportPrompt() {
  const [prompt, setPrompt] = useState<ReportPrompt | null>(null);
  const [report, setReport] = useState<PromptReport | null>(null);
  const [state, setState] = useState<PromptState>('loading');
  /** The race whose report was offered last. Its league may still wait for a yes. */
  const [past, setPast] = useState<ReportKey | null>(null);
  const optionsFor = useReportOptions();
  const excluded = useSceneValue((config) => config.excludedEntities);
  /** An answer that belongs to an earlier load is void. */
  const loads = useRef(0);
  const current = prompt?.queue[0];

  const write = async (key: ReportKey, retries?: number): Promise<PromptReport | null> => {
    const frozen = await getBridge().getFrozenReport?.(key.subSessionId, key.sessionNum);
    if (!frozen) return null;
    const cars = withoutExcludedCars(frozen.cars, excluded);
    const written = await generateRaceReport(
      { ...frozen, cars },
      {
        ...optionsFor(key),
        ...(retries !== undefined && { retries }),
      },
    );
    return { ...written, frozen };
  };

  const load = async (key: ReportKey) => {
    const turn = ++loads.current;
    setReport(null);
    setState('loading');
    try {
      // What is known is shown at once; official results come into it.
      const first = await write(key, 0);
      if (turn !== loads.current) return;
      setReport(first);
      setState(first ? 'ready' : 'missing');
    } catch (error) {
      console.error('[report] the finish could not be read:', error);
      if (turn === loads.current) setState('loadFailed');
    }
  };

  const open = (next: ReportPrompt) => {
    setPrompt(next);
    if (next.queue[0]) void load(next.queue[0]);
  };
  const close = () => {
    if (prompt?.mode === 'race-end') setPast(current ?? null);
    loads.current++;
    setPrompt(null);
    setReport(null);
  };
  const answerQuit = (proceed: boolean) => void getBridge().resolveQuitAfterReport?.(proceed);
  const moveOn = () => {
    if (!prompt) return;
    const queue = prompt.queue.slice(1);
    if (queue.length > 0) return open({ ...prompt, queue });
    if (prompt.mode === 'before-quit') answerQuit(true);
    close();
  };

  const onQuit = useEffectEvent((pending: readonly ReportKey[]) => {
    if (pending.length === 0) answerQuit(true);
    else open({ mode: 'before-quit', queue: pending });
  });
  useEffect(() => getBridge().onPromptSaveReport?.((pending) => onQuit(pending)), []);

  const { live, isOver } = useLiveSession();
  const offered = useRef(new Set<string>());
  const followRace = useEffectEvent((live: string, isOver: boolean) => {
    const [subSessionId = 0, sessionNum = 0] = live.split(':').map(Number);
    if (prompt?.mode === 'race-end' && live !== `${current?.subSessionId}:${current?.sessionNum}`) close();
    if (prompt || !isOver || !(subSessionId > 0) || offered.current.has(live)) return;
    if (!getBridge().getFrozenReport) return;
    offered.current.add(live);
    open({ mode: 'race-end', queue: [{ subSessionId, sessionNum }] });
  });
  useEffect(() => followRace(live, isOver), [live, isOver]);

  const isWaiting = state === 'ready' && report?.enrichment === 'pending';
  const polls = useRef(0);
  const askAgain = useEffectEvent(async () => {
    if (!current || polls.current++ >= MAX_POLLS) return;
    const turn = loads.current;
    const next = await write(current, 0).catch(() => null);
    if (turn === loads.current && next?.enrichment === 'confirmed') setReport(next);
  });
  useEffect(() => {
    if (!isWaiting) return;
    polls.current = 0;
    const timer = setInterval(() => void askAgain(), POLL_MS);
    return () => clearInterval(timer);
  }, [isWaiting]);

  /** Since it was written, cars may have come home, and race control may have disqualified some. */
  const rewrite = async (key: ReportKey, known: PromptReport): Promise<PromptReport> => {
    const turn = loads.current;
    const next = await write(key, 0).catch(() => null);
    if (!next || (known.enrichment === 'confirmed' && next.enrichment !== 'confirmed')) return known;
    // One question without an answer doesn't end the wait for official results.
    const enrichment = next.enrichment === 'unavailable' ? known.enrichment : next.enrichment;
    if (turn === loads.current) setReport({ ...next, enrichment });
    return next;
  };

  const save = async () => {
    if (!current || !report) return;
    setState('saving');
    try {
      const latest = await rewrite(current, report);
      const { trackName, subSessionId } = latest.frozen;
      const name = `race-report-${trackName || 'race'}-${subSessionId}`;
      const answer = await getBridge().saveRaceReport?.(latest.report.markdown, name);
      if (!answer?.saved) return setState('ready');
      await getBridge().markReportSaved?.(current.subSessionId, current.sessionNum);
      moveOn();
    } catch (error) {
      console.error('[report] not saved:', error);
      setState('saveFailed');
    }
  };

  return {
    prompt,
    report,
    state,
    save,
    refresh: () => void (current && report && rewrite(current, report)),
    past,
    dropPast: () => setPast(null),
    retry: () => current && void load(current),
    /** Before the end of the program the report is dropped; after a race it can still be saved later. */
    skip() {
      if (prompt?.mode !== 'before-quit' || !current) return close();
      void getBridge()
        .discardReport?.(current.subSessionId, current.sessionNum)
        .catch(() => {});
      moveOn();
    },
    cancelQuit() {
      answerQuit(false);
      close();
    },
  };
}

function useLiveSession() {
  const live = useTopic('session', ({ subSessionId, sessionNum }) => `${subSessionId}:${sessionNum}`) ?? '';
  const isOver =
    useTopic('session', ({ sessionKind, racePhase }) => isRaceFinished(sessionKind, racePhase)) ?? false;
  return { live, isOver };
}
