/*
 * Asks the server for a finished race's lap chart and keeps asking until it is whole or the answer
 * says to stop. The session topic gives the race a key, the effect runs one chain of requests for
 * that key, and lapChartStep decides after each answer whether to show, stop or wait. The chart is
 * stored with its key, so one race's chart isn't shown for another.
 */
import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import { isRaceFinished } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { overlayBaseUrl } from '../../../core/server/serverAddress.ts';
import { lapChartRetryMs, lapChartStep } from './officialLapChart.ts';

const none: readonly LapChartDriver[] = [];

/** The chart of the race that has just ended, fetched once; empty until it is there. */
export function useOfficialLapChart(): readonly LapChartDriver[] {
  const race = useTopic(
    'session',
    ({ subSessionId, eventEpoch = 0, sessionNum, sessionKind, racePhase, resultsOfficial }) => ({
      subSessionId,
      key: subSessionId > 0 ? [subSessionId, eventEpoch, sessionNum].join(':') : '',
      isReady: isRaceFinished(sessionKind, racePhase) || (sessionKind === 'race' && resultsOfficial),
    }),
    equal,
  );
  const { subSessionId = 0, key = '', isReady = false } = race ?? {};
  const [chart, setChart] = useState({ key: '', drivers: none });
  // Storing the chart under the current key makes this false, which ends the asking.
  const isWanted = key !== '' && isReady && chart.key !== key;
  useEffect(() => {
    if (!isWanted) return;
    const stop = new AbortController();
    let retry: ReturnType<typeof setTimeout> | undefined;
    async function ask(attempt: number): Promise<void> {
      const step = await fetchLapChart(subSessionId, stop.signal);
      // An answer that arrives after the cleanup must not store a chart or start a new timer.
      if (stop.signal.aborted || step.do === 'stop') return;
      // Without a longer hint the waits are 30, 60, 120 and 240 s, then 300 s each time.
      if (step.do === 'show') setChart({ key, drivers: step.drivers });
      else retry = setTimeout(() => void ask(attempt + 1), lapChartRetryMs(attempt, step.hintMs));
    }
    void ask(0);
    // Both are needed: the abort ends a request under way, the clear ends a wait between two
    // requests.
    return () => {
      stop.abort();
      clearTimeout(retry);
    };
  }, [isWanted, key, subSessionId]);
  return chart.key === key ? chart.drivers : none;
}

async function fetchLapChart(subSessionId: number, signal: AbortSignal) {
  try {
    const path = `/api/iracing/lap-chart?subsession_id=${subSessionId}`;
    const response = await fetch(overlayBaseUrl() + path, { signal });
    return lapChartStep(response.status, await response.json().catch(() => undefined));
  } catch {
    // Status 0 with no answer comes out as a retry, so a lost connection doesn't end the chain.
    return lapChartStep(0, undefined);
  }
}
