import { createLapChartResolver } from '../../race/store/lapChartResolver.ts';
import type { LeaguePart } from '../createLeagueServices.ts';
import type { SimWebData, WebDataRefusal } from './contracts.ts';
import { webDataRoutes } from './routes.ts';

/** Nobody can sign in yet, and without an account there is no web data. */
const refuse = async (): Promise<WebDataRefusal> => ({ ok: false, reason: 'unauthorized' });
const webData: SimWebData = {
  results: refuse,
  lapChart: refuse,
  seriesStandings: refuse,
  leagueStandings: refuse,
  seriesLogo: refuse,
  carLogo: refuse,
};

export function webDataPart(): LeaguePart {
  const lapChart = createLapChartResolver({ fetchLapChart: webData.lapChart, cache: new Map() });
  return { routes: () => webDataRoutes({ webData, lapChart }) };
}
