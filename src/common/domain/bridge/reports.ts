// Race reports, race-control messages and the stewards' desk.

import type { IncidentRow } from '../../race/incidents/raceLists.ts';
import type { SessionKind } from '../enums.ts';
import type { DriverBest, SimCar } from '../live/simState.ts';
import type { Subscribe } from './bridgeTypes.ts';

export interface ReportBridge {
  getFrozenReport(subSessionId: number, sessionNum: number): Promise<FrozenReport | null>;
  /** Of the league's last race that is over; null before there was one. */
  getLastReport(): Promise<FrozenReport | null>;
  /** Without `saved` the operator cancelled. */
  saveRaceReport(markdown: string, baseName: string): Promise<{ saved?: string }>;
  markReportSaved(subSessionId: number, sessionNum: number): Promise<void>;
  discardReport(subSessionId: number, sessionNum: number): Promise<void>;
  /** The application is about to quit while these reports are neither saved nor discarded. */
  onPromptSaveReport: Subscribe<ReportKey[]>;
  /** False cancels the quit. */
  resolveQuitAfterReport(proceed: boolean): Promise<void>;
  rcTemplatesGet(): Promise<{
    templates: { id: string; label: string; text: string }[];
    source: 'league' | 'builtin';
  }>;
  stewardDecisions(): Promise<{ ok: true; decisions: StewardDecision[] } | { ok: false; reason: string }>;
  stewardReportSend(report: {
    /** Of the row in the list of incidents. */
    incidentId?: number;
    carIdxs: number[];
    /** Who drove them then, in the same order; 0 or absent: who does now. */
    custIds?: number[];
    sessionKind?: SessionKind;
    lap?: number;
    sessionTime: number;
    note?: string;
  }): Promise<{ ok: true } | { ok: false; reason: string; message?: string }>;
}

export interface ReportKey {
  subSessionId: number;
  sessionNum: number;
}

/** A session as it stood at the finish. */
export interface FrozenReport extends ReportKey {
  status: 'provisional' | 'final';
  trackName: string;
  seriesName: string | null;
  sessionKind: string;
  isTimedSession: boolean;
  sessionLapsTotal: number | null;
  /** Null where counting began during the race: there may have been more. */
  cautionCount: number | null;
  airTempC: number | null;
  trackTempC: number | null;
  trackWetness: number;
  cars: SimCar[];
  // These are absent in reports of earlier versions.
  /** Which of the event's races it is, where the simulator names it. */
  roundLabel?: string | null;
  driverBests?: readonly DriverBest[];
  /** See `raceControlRows`: the list of incidents forgets them with the next event. */
  rulings?: readonly IncidentRow[];
  /** The last round in the championship's table, where that isn't this race any more. */
  tableRound?: string;
  /** The league that the race was run for, by the scope of its data. */
  dataScope?: string;
}

export interface StewardDecision {
  reportId: string;
  custId: number;
  driverName: string;
  carNumber: string | null;
  /** "penalty", "warning", "disqualification", "suspension" or another word. */
  kind: string;
  penaltyPoints: number;
  summary: string | null;
  publicSummary: string | null;
  /** The decision adjusts the results after the race. */
  postRace: boolean;
  /** The report was sent from this application. */
  fromApp: boolean;
}
