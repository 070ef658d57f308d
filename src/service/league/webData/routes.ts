/*
 * Builds the GET routes under /api/iracing from a table of names, id fields and answer functions.
 * A request first has its ids checked, then its row count brought into range, and only then
 * reaches the answer function. Whatever that function resolves to, refusals included, goes out
 * with status 200; a bad id gets a 400.
 */
import { clamp } from '#common/lib/clamp.ts';
import type { Route } from '../../hub/contracts.ts';
import { getJson, type Reply, refuse } from '../../hub/server/replies.ts';
import type { LapChartAnswer } from '../../race/store/lapChartResolver.ts';
import type { SimWebData } from './contracts.ts';

export interface WebDataRouteOptions {
  webData: Omit<SimWebData, 'lapChart'>;
  lapChart(subSessionId: number): Promise<LapChartAnswer>;
}

const DEFAULT_ROWS = 20;
const MOST_ROWS = 200;

/** A refusal is an answer, too: the page reads from its reason whether to ask again. */
export function webDataRoutes({ webData, lapChart }: WebDataRouteOptions): Route[] {
  return [
    about('results', ['subsession_id'], ([id]) => webData.results(id)),
    about('lap-chart', ['subsession_id'], ([id]) => lapChart(id)),
    about('standings', ['series_id', 'car_class_id'], ([series, carClass = 0], top) =>
      webData.seriesStandings(series, carClass, top),
    ),
    about('league-standings', ['league_id'], ([league], top) => webData.leagueStandings(league, top)),
    about('series-logo', ['series_id'], ([series]) => webData.seriesLogo(series)),
    about('car-logo', ['car_id'], ([car]) => webData.carLogo(car)),
  ];
}

/**
 * Promises just the first id, so a handler that reads a second one needs a default, even though a
 * request without it was refused before.
 */
type Ids = [number, ...number[]];

function about(name: string, fields: readonly string[], answer: (ids: Ids, top: number) => Promise<object>) {
  return getJson(`/api/iracing/${name}`, async (query): Promise<Reply> => {
    const ids = fields.map((field) => Number(query.get(field)));
    // A missing field turns into 0 or NaN and fails here, as do text, fractions and negative
    // numbers.
    if (!ids.every((id) => Number.isSafeInteger(id) && id > 0)) return refuse(400, 'invalid_id');
    // No number, 0 and 0.5 all end as 20 rows; -5 is kept and then raised to 1, and 900 is lowered
    // to 200.
    const top = Math.trunc(Number(query.get('top'))) || DEFAULT_ROWS;
    return { status: 200, body: await answer(ids as Ids, clamp(top, 1, MOST_ROWS)) };
  });
}
