/*
 * Writes a report on demand, either of the running session or of the race before it, and shows it
 * in a dialog above the results. For the running one, `liveReport` puts the latest payloads into
 * the shape of a frozen report, so both take the same way through `write` and
 * `generateRaceReport`. Topics read by hooks decide what the buttons say and whether they can be
 * pressed; the payloads for the report are read only at the click.
 */
import { useEffect, useState } from 'react';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { ResultsPayload, SessionPayload } from '#common/domain/live/payloads.ts';
import { withoutExcludedCars } from '#common/domain/scene/excludedEntities.ts';
import { leaderLap } from '#common/race/laps.ts';
import {
  finishSeen,
  isCautionTallyPartial,
  isClassified,
  isCooldown,
  raceIsOver,
} from '#common/race/raceStates.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic, useTopicKnown } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { ResultsPanel } from '../events/ResultsPanel.tsx';
import { generateRaceReport, type WrittenReport } from './generateRaceReport.ts';
import { RaceReportDialog } from './RaceReportDialog.tsx';
import { placeOfRace } from './reportText.ts';
import { useHubExport } from './useHubExport.ts';
import { useReportOptions } from './useReportOptions.ts';
import './reportTexts.ts';
import './report.css';

/** Writes the report of the session that runs, at any time, above the results of all sessions. */
export function RaceReportSection() {
  const t = useTranslate();
  const hasSession = useTopicKnown('session');
  const hasPlaces = useTopic('standings', ({ cars }) => cars.some(isClassified)) ?? false;
  const counted = useTopic('liveData', ({ cautionCount }) => cautionCount) ?? 0;
  // A count that misses part of the race is passed on as null, not as a number that would be too
  // low.
  const cautions = useTopic('session', isCautionTallyPartial) ? null : counted;
  const hasOfficial = useTopic('session', comesWithResults) ?? false;
  // The table below may show another session.
  const live = useTopic('results', liveAmongOthers);
  const optionsFor = useReportOptions();
  const excluded = useSceneValue((config) => config.excludedEntities);
  const { exportFrozen } = useHubExport();
  const [report, setReport] = useState<WrittenReport['report'] | null>(null);
  const [isWriting, setWriting] = useState(false);
  const isReady = hasSession && hasPlaces;
  // The session is named first as the missing thing, because places are of no use without it.
  const missing = t(hasSession ? 'control.report.noPlaces' : 'control.report.noSession');
  const title = isReady ? undefined : missing;

  const last = useLastRace();

  // Does nothing without a frozen report, which is what `liveReport` gives before both payloads
  // are in.
  const write = async (frozen: FrozenReport | null, lap: number | null = null) => {
    if (!frozen) return;
    setWriting(true);
    // `retries: 0` comes after the options and so wins over theirs: somebody waits at the button,
    // so official results are asked for once, without a pause. `lap` is set the same way, and is
    // null for the last race.
    const written = await generateRaceReport(frozen, { ...optionsFor(frozen), retries: 0, lap });
    setWriting(false);
    setReport(written.report);
  };
  // A lap goes into the report only while the race is being run; after the finish, and for
  // practice or qualifying, it is null.
  const writeLive = () => {
    const frozen = liveReport(cautions);
    return write(frozen, isRaceRunning() ? lapNow() : null);
  };
  const exportLive = () => {
    // Only the two numbers that name the session are handed over. The zeros merely satisfy the
    // types: the button is locked until a session is known.
    const { subSessionId = 0, sessionNum = 0 } = getOverlayHubClient().lastPayload('session') ?? {};
    void exportFrozen(subSessionId, sessionNum);
  };
  return (
    <Panel
      id="race-report"
      head={
        <div className="rep-head">
          <p>{t('control.report.about')}</p>
          <div>
            <Button
              icon="file-text"
              busy={isWriting}
              disabled={!isReady}
              title={title}
              onClick={() => void writeLive()}
            >
              {live ? t('control.report.generateOf', { session: live }) : t('control.report.generate')}
            </Button>
            {last && (
              <Button
                icon="file-text"
                disabled={isWriting}
                onClick={() => void write({ ...last, cars: withoutExcludedCars(last.cars, excluded) })}
              >
                {t('control.report.last', { track: placeOfRace(last) })}
              </Button>
            )}
            <Button icon="table-export" disabled={!isReady} title={title} onClick={exportLive}>
              {t('control.hubExport.button')}
            </Button>
          </div>
          {hasOfficial && (
            <small>
              <Icon name="stopwatch" size={12} /> {t('control.report.officialNote')}
            </small>
          )}
        </div>
      }
      bodyClass="rep-results"
    >
      <ResultsPanel />
      {report && <RaceReportDialog report={report} onClose={() => setReport(null)} />}
    </Panel>
  );
}

/** The race before the session that runs: whoever was busy with its podium writes about it later. */
function useLastRace(): FrozenReport | null {
  // Asks the bridge again whenever another session runs, since the report it keeps may have
  // changed by then. A bridge without `getLastReport` leaves this at null, and a failed call sets
  // it to null.
  const [last, setLast] = useState<FrozenReport | null>(null);
  const live = useTopic('session', ({ subSessionId, sessionNum }) => `${subSessionId}:${sessionNum}`);
  useEffect(() => {
    // An answer that arrives after the session has changed, or after the panel has gone, is
    // dropped; otherwise a slow one could replace a newer one.
    let isCurrent = true;
    const show = (report: FrozenReport | null = null) => isCurrent && setLast(report);
    getBridge()
      .getLastReport?.()
      .then(show, () => show());
    return () => {
      isCurrent = false;
    };
  }, [live]);
  // Hidden while its own session still runs: with `51:2` live, a report of `51:2` is already
  // covered by the first button, and it turns up once `51:3` or another event begins.
  return last && `${last.subSessionId}:${last.sessionNum}` !== live ? last : null;
}

/** Other simulators number their events here, too, but nobody publishes results of them. */
function comesWithResults({ subSessionId, capabilities }: SessionPayload): boolean {
  // Capabilities that aren't known count as a yes; only an explicit false rules the results out.
  return subSessionId > 0 && capabilities?.iracingData !== false;
}

/**
 * A label is needed just where the table has more than one session to choose from. With a single
 * one this is undefined and the button keeps its plain words.
 */
function liveAmongOthers({ sessionResults }: ResultsPayload): string | undefined {
  return sessionResults.length > 1 ? sessionResults.find(({ current }) => current)?.label : undefined;
}

/** Until the winner is home. */
function isRaceRunning(): boolean {
  const client = getOverlayHubClient();
  const session = client.lastPayload('session');
  if (session?.sessionKind !== 'race') return false;
  const { flag = 'none' } = client.lastPayload('liveData') ?? {};
  const cars = client.lastPayload('standings')?.cars ?? [];
  // The flag and the cars are looked at as well as the phase, so the race can count as over before
  // the phase says so.
  return !raceIsOver('race', session.racePhase, flag, finishSeen(cars));
}

function lapNow(): number {
  const client = getOverlayHubClient();
  const laps = client.lastPayload('standings')?.cars.map(({ lap }) => lap) ?? [];
  // Falls back to lap 1 when `leaderLap` can't tell.
  return leaderLap(client.lastPayload('session'), Math.max(...laps)) ?? 1;
}

/** The session as it stands now. */
function liveReport(cautionCount: number | null): FrozenReport | null {
  const client = getOverlayHubClient();
  const session = client.lastPayload('session');
  const standings = client.lastPayload('standings');
  // Half a snapshot is refused: the session gives the race and its conditions, the standings give
  // the cars.
  if (!session || !standings) return null;
  const { subSessionId, sessionNum, racePhase, trackName, seriesName, sessionKind, isTimedSession } = session;
  const { sessionLapsTotal, airTempC, trackTempC, trackWetness, roundLabel } = session;
  // A new object from the latest payloads, final only in the cooldown and provisional before it.
  // It has no `rulings`, so `generateRaceReport` calls `raceControlLog` with undefined and leaves
  // it to that function to find the lines.
  return {
    subSessionId,
    sessionNum,
    trackName,
    seriesName,
    sessionKind,
    isTimedSession,
    cautionCount,
    sessionLapsTotal,
    airTempC,
    trackTempC,
    trackWetness,
    status: isCooldown(racePhase) ? 'final' : 'provisional',
    cars: standings.cars,
    driverBests: session.driverBests,
    roundLabel,
  };
}
