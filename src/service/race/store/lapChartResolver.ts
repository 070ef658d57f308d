// Answers requests for the official lap chart of a race, which the simulator's web data has some time after its end.
import type { LapChartDriver } from '#common/domain/lapChart.ts';
export interface LapChartFailure {
  ok: false;
  /** "not-found": there is no chart yet. */
  reason: string;
  retryAfterMs?: number;
}

export type LapChartFetch =
  { ok: true; data: { drivers: LapChartDriver[]; complete: boolean } } | LapChartFailure;

export type LapChartAnswer =
  { ok: true; drivers: LapChartDriver[]; complete: boolean } | { ok: false; pending: true } | LapChartFailure;

export interface LapChartOptions {
  fetchLapChart(subSessionId: number): Promise<LapChartFetch>;
  /** Complete charts by subsession. */
  cache: Map<number, LapChartDriver[]>;
  /** Cleans the drivers' names. */
  clean?: (drivers: LapChartDriver[]) => LapChartDriver[];
  /** For diagnostics: told of each new outcome once. */
  log?: (message: string, fields: { subSessionId: number; outcome: string; drivers?: number }) => void;
}

export function createLapChartResolver(options: LapChartOptions) {
  const { fetchLapChart, cache, clean = (drivers) => drivers, log } = options;
  const logged = new Map<number, string>();

  function note(subSessionId: number, outcome: string, drivers?: number): void {
    if (logged.get(subSessionId) === outcome) return;
    logged.set(subSessionId, outcome);
    log?.('[lap-chart] fetch', { subSessionId, outcome, ...(drivers !== undefined && { drivers }) });
  }

  return async function resolve(subSessionId: number): Promise<LapChartAnswer> {
    const cached = cache.get(subSessionId);
    if (cached) return { ok: true, drivers: clean(cached), complete: true };

    const fetched = await fetchLapChart(subSessionId);
    if (!fetched.ok && fetched.reason !== 'not-found') {
      note(subSessionId, fetched.reason);
      return fetched;
    }
    if (!fetched.ok || fetched.data.drivers.length === 0) {
      note(subSessionId, 'pending');
      return { ok: false, pending: true };
    }
    const { drivers, complete } = fetched.data;
    note(subSessionId, complete ? 'complete' : 'partial', drivers.length);
    if (complete) cache.set(subSessionId, drivers);
    return { ok: true, drivers: clean(drivers), complete };
  };
}
