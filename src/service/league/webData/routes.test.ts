/*
 * Mounts `webDataRoutes` in a test runtime with stubs for the web data and asks it by path, as a
 * page would. It checks that answers and refusals arrive unchanged, and how query parameters reach
 * the stubs.
 */
import { expect, test } from 'vitest';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { webDataRoutes } from './routes.ts';

test('pages get what the simulator knows, and why it gives nothing', async () => {
  // Serves as stub and as expected value, so the wait in `retryAfterMs` is compared too.
  const refuse = async () => ({ ok: false, reason: 'rate-limited', retryAfterMs: 5000 }) as const;
  const asked: unknown[] = [];
  const routes = webDataRoutes({
    webData: {
      results: refuse,
      leagueStandings: refuse,
      carLogo: refuse,
      seriesLogo: async (id) => ({ ok: true, logoUrl: `https://logos.test/${id}.png` }),
      // Keeps the arguments as they came, so the check below fails if the route passes text
      // instead of numbers.
      async seriesStandings(...about) {
        asked.push(about);
        return { ok: true, standings: [], season: { seasonName: 'Winter' } };
      },
    },
    lapChart: async () => ({ ok: false, pending: true }),
  });
  const { runtime } = await openRuntime({ routes: () => [routes] });
  const ask = askServer(runtime.server);
  const get = async (path: string) => (await ask(`/api/iracing/${path}`)).json;

  expect(await get('series-logo?series_id=12')).toEqual({ ok: true, logoUrl: 'https://logos.test/12.png' });
  expect(await get('results?subsession_id=9')).toEqual(await refuse());
  expect(await get('lap-chart?subsession_id=9')).toEqual({ ok: false, pending: true });
  await get('standings?series_id=12&car_class_id=3&top=15');
  // Without `top` the route is expected to ask for 20.
  await get('standings?series_id=12&car_class_id=3');
  expect(asked).toEqual([
    [12, 3, 15],
    [12, 3, 20],
  ]);
  // `car_class_id` has no default: without it the request is refused.
  expect(await ask('/api/iracing/standings?series_id=12')).toMatchObject({ status: 400 });
});
