// What is known from the simulator's web data, which is read with the operator's account.
import type { CareerEntry } from '#common/domain/live/payloads.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { LapChartFetch } from '../../race/store/lapChartResolver.ts';

export interface WebDataRefusal {
  ok: false;
  reason: 'rate-limited' | 'unauthorized' | 'no-access' | 'not-found' | 'network' | 'error';
  /** With "rate-limited". */
  retryAfterMs?: number;
}
/** As pages get it. */
export type WebDataAnswer<T> = ({ ok: true } & T) | WebDataRefusal;
/** As the service reads it. */
export type SimDataResult<T = unknown> = { ok: true; data: T } | WebDataRefusal;

export interface OfficialResults {
  subsessionId: number;
  eventType: string;
  track: string;
  laps: number;
  strengthOfField: number;
  numCautions: number;
  numLeadChanges: number;
  numDrivers: number;
  rows: readonly OfficialResultRow[];
}
export interface OfficialResultRow {
  custId: number;
  name: string;
  finishPos: number;
  finishPosInClass: number;
  startPos: number;
  incidents: number;
  champPoints: number;
  lapsComplete: number;
  lapsLed: number;
  bestLapSec: number | null;
  carClass: string;
  /** Why the car stopped; "Running" for one that didn't. */
  status: string;
}

export interface EventLogEntry {
  lap: number;
  sessionTimeSec: number;
  code: number;
  description: string;
  message: string;
  driver: string;
}

/** By place; `season` is the one they belong to. */
export interface WebStandings<Row> {
  standings: readonly Row[];
  season: { seasonName: string };
}
export interface SeasonStandingsRow {
  rank: number;
  custId: number;
  name: string;
  points: number;
  wins: number;
  starts: number;
  poles: number;
}
export interface LeagueStandingsRow {
  position: number;
  driver: string;
  custId: number | null;
  carNumber: string | null;
  wins: number;
  points: number;
}

export interface SeriesSeason {
  seasonId: number;
  seasonName: string;
  carClassIds: readonly number[];
}
export interface LeagueSeason {
  seasonId: number;
  seasonName: string;
}
export interface LeagueSessionRow {
  sessionId: number;
  subsessionId: number | null;
  launchAt: string | null;
  name: string;
  track: string;
  heat: Fields | null;
}
export interface SimLeagueMember {
  custId: number;
  displayName: string;
  carNumber: string | null;
  nickName: string | null;
}
export interface GridInversion {
  heat: number;
  feature: number;
}

export interface CallOptions {
  /** Nobody waits for it: it leaves room for what somebody waits for. */
  background?: boolean;
}

/** Nothing here rejects. Only one question of a kind is on its way at a time where all ask for the same. */
export interface SimDataClient {
  /** 0 when work in the background may ask. */
  backgroundRetryAfterMs(): number;
  getHeatInvert(subSessionId: number): Promise<SimDataResult<GridInversion>>;
  /** "not-found" until they are official. */
  getResults(subSessionId: number): Promise<SimDataResult<OfficialResults>>;
  getEventLog(subSessionId: number, sessionNum?: number): Promise<SimDataResult<EventLogEntry[]>>;
  getLapChart(subSessionId: number, sessionNum?: number): Promise<LapChartFetch>;
  /** Null when the event wasn't split. */
  getSplitInfo(subSessionId: number): Promise<SimDataResult<{ split: number; total: number } | null>>;
  getCurrentSeason(seriesId: number): Promise<SimDataResult<SeriesSeason>>;
  getSeasonStandings(
    seasonId: number,
    carClassId: number,
    top: number,
  ): Promise<SimDataResult<SeasonStandingsRow[]>>;
  getSeriesLogoUrl(seriesId: number): Promise<SimDataResult<string>>;
  getCarLogoUrl(carId: number): Promise<SimDataResult<string>>;
  /** The active one, else the last. */
  getLeagueSeason(leagueId: number): Promise<SimDataResult<LeagueSeason>>;
  getLeagueStandings(
    leagueId: number,
    seasonId: number,
    top: number,
  ): Promise<SimDataResult<LeagueStandingsRow[]>>;
  getLeagueSessions(leagueId: number, seasonId: number): Promise<SimDataResult<LeagueSessionRow[]>>;
  getLeagueRoster(leagueId: number): Promise<SimDataResult<SimLeagueMember[]>>;
  getMembers(custIds: readonly number[]): Promise<SimDataResult<Fields[]>>;
  /** The newest first. */
  getRecentRaces(custId: number, options?: CallOptions): Promise<SimDataResult<Fields[]>>;
  getCareer(custId: number, options?: CallOptions): Promise<SimDataResult<CareerEntry[]>>;
  /** The operator wants everything anew. */
  reset(): void;
}

/** What the pages' routes ask. Nothing here rejects. */
export interface SimWebData {
  /** "not-found" until the results are official. */
  results(subSessionId: number): Promise<WebDataAnswer<{ results: OfficialResults }>>;
  lapChart(subSessionId: number): Promise<LapChartFetch>;
  seriesStandings(
    seriesId: number,
    carClassId: number,
    top: number,
  ): Promise<WebDataAnswer<WebStandings<SeasonStandingsRow>>>;
  leagueStandings(leagueId: number, top: number): Promise<WebDataAnswer<WebStandings<LeagueStandingsRow>>>;
  seriesLogo(seriesId: number): Promise<WebDataAnswer<{ logoUrl: string }>>;
  carLogo(carId: number): Promise<WebDataAnswer<{ logoUrl: string }>>;
}
