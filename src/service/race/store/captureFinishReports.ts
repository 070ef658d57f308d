// Freezes the finish of each race: while the chequered flag is out, in the cool-down lap, and when it becomes official.
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { identifiedAs } from '#common/race/identifiedAs.ts';
import { raceControlRows } from '#common/race/incidents/raceControlRows.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { REPORT_INTERVAL_MS } from './constants.ts';
import type { FinishReportStore } from './finishReportStore.ts';

export interface FinishCaptureOptions {
  store: Pick<FinishReportStore, 'capture'>;
  seriesName(seriesId: number): string | null;
  /** Of the league on air. */
  dataScope(): string;
  /** Wall clock, milliseconds. */
  now?: () => number;
  /** As shown on air, null where some may be missing; the simulator's own without it. */
  cautionCount?: () => number | null;
  /** All of the event, the newest first. */
  incidents?: () => readonly IncidentRow[];
}

interface SessionCapture {
  /** From here on the report is final. */
  cooledDown: boolean;
  capturedAt: number;
  /** Of the official result that was captured last. */
  officialSignature: string | null;
  /** At the flag: the next league may be up before the last car is in. */
  dataScope: string;
  cars: SimState['cars'];
}

export interface FinishCapture {
  /** `simCars`: before any league named them. */
  onTick(state: SimState, simCars?: readonly SimCar[]): void;
}

export function captureFinishReports(options: FinishCaptureOptions): FinishCapture {
  const { store, seriesName, dataScope, now = Date.now, cautionCount, incidents = () => [] } = options;
  const sessions = new Map<string, SessionCapture>();

  function capture(
    state: SimState,
    status: FrozenReport['status'],
    flagged: SessionCapture,
    simCars?: readonly SimCar[],
  ): void {
    const { subSessionId, sessionNum, trackName, seriesId, sessionKind, isTimedSession } = state;
    const { sessionLapsTotal, airTempC, trackTempC, trackWetness, driverBests, roundLabel } = state;
    const isSameLeague = flagged.dataScope === dataScope();
    const report = {
      subSessionId,
      sessionNum,
      status,
      trackName,
      seriesName: seriesName(seriesId),
      sessionKind,
      isTimedSession,
      sessionLapsTotal,
      cautionCount: cautionCount ? cautionCount() : state.cautionCount,
      airTempC,
      trackTempC,
      trackWetness,
      cars: isSameLeague ? state.cars : [...identifiedAs(state.cars, flagged.cars)],
      driverBests,
      rulings: raceControlRows(incidents(), sessionKey(state)),
      roundLabel,
      dataScope: flagged.dataScope,
    };
    store.capture(report, simCars);
  }

  return {
    onTick(state, simCars) {
      const { sessionKind, subSessionId, racePhase, resultsOfficial, cars } = state;
      const isOver = isFlagOut(racePhase);
      if (sessionKind !== 'race' || !(subSessionId > 0) || !isOver) return;

      const key = historySessionKey(state);
      const session = sessions.get(key) ?? {
        cooledDown: false,
        capturedAt: Number.NEGATIVE_INFINITY,
        officialSignature: null,
        dataScope: dataScope(),
        cars,
      };
      sessions.set(key, session);
      if (racePhase === 'checkered' && session.cooledDown) return;
      const isFirst = racePhase === 'cooldown' && !session.cooledDown;
      session.cooledDown ||= isFirst;

      if (racePhase === 'cooldown' && resultsOfficial) {
        const ruled = raceControlRows(incidents(), sessionKey(state)).map(
          ({ id, penalty }) => `${id}:${penalty}`,
        );
        const signature = [...cars.map(signFinish), ...ruled].join('|');
        if (signature === session.officialSignature) return;
        session.officialSignature = signature;
      } else if (!isFirst && now() - session.capturedAt < REPORT_INTERVAL_MS) return;
      session.capturedAt = now();
      capture(state, racePhase === 'cooldown' ? 'final' : 'provisional', session, simCars);
    },
  };
}

function signFinish({ carIdx, position, finish }: SimCar): string {
  return [carIdx, position, finish?.gapToWinnerSec, finish?.lapsDown].join(':');
}
