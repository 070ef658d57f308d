// What pages are told from the simulator's web data, which is read with the operator's account.
import type { LapChartFetch } from '../../race/store/lapChartResolver.ts';

export interface WebDataRefusal {
  ok: false;
  reason: 'rate-limited' | 'unauthorized' | 'no-access' | 'not-found' | 'network' | 'error';
  /** With "rate-limited". */
  retryAfterMs?: number;
}
export type WebDataAnswer<T> = ({ ok: true } & T) | WebDataRefusal;

export interface OfficialResults {
  strengthOfField: number;
  numCautions: number;
  numLeadChanges: number;
  rows: readonly { custId: number; champPoints: number }[];
}

/** By place; `season` is the one they belong to. */
export interface WebStandings<Row> {
  standings: readonly Row[];
  season: { seasonName: string };
}
export interface SeriesStanding {
  rank: number;
  custId: number;
  name: string;
  points: number;
  wins: number;
  starts: number;
  poles: number;
}
export interface LeagueStanding {
  position: number;
  driver: string;
  custId: number | null;
  carNumber: string | null;
  wins: number;
  points: number;
}

/** Nothing here rejects. */
export interface SimWebData {
  /** "not-found" until the results are official. */
  results(subSessionId: number): Promise<WebDataAnswer<{ results: OfficialResults }>>;
  lapChart(subSessionId: number): Promise<LapChartFetch>;
  seriesStandings(
    seriesId: number,
    carClassId: number,
    top: number,
  ): Promise<WebDataAnswer<WebStandings<SeriesStanding>>>;
  leagueStandings(leagueId: number, top: number): Promise<WebDataAnswer<WebStandings<LeagueStanding>>>;
  seriesLogo(seriesId: number): Promise<WebDataAnswer<{ logoUrl: string }>>;
  carLogo(carId: number): Promise<WebDataAnswer<{ logoUrl: string }>>;
}
