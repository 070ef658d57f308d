// The official lap chart comes from the simulator's web data, some time after the race: how long to ask for it.
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import { isRecord } from '#common/lib/isRecord.ts';

export type LapChartStep =
  { do: 'show'; drivers: readonly LapChartDriver[] } | { do: 'stop' } | { do: 'retry'; hintMs?: number };

const FIRST_RETRY_MS = 30_000;
const LONGEST_RETRY_MS = 300_000;

/** `answer`: what the service has said, undefined when it couldn't be read. */
export function lapChartStep(status: number, answer: unknown): LapChartStep {
  if (!isRecord(answer)) return { do: status === 501 || status === 400 ? 'stop' : 'retry' };
  const { ok, complete, drivers, pending, reason, retryAfterMs } = answer;
  if (ok === true) {
    const isWhole = complete === true && Array.isArray(drivers) && drivers.length > 0;
    return isWhole ? { do: 'show', drivers: drivers as LapChartDriver[] } : { do: 'retry' };
  }
  if (pending === true) return { do: 'retry' };
  if (reason === 'unauthorized' || reason === 'no-access') return { do: 'stop' };
  if (typeof reason === 'string' && reason) {
    return { do: 'retry', ...(typeof retryAfterMs === 'number' && { hintMs: retryAfterMs }) };
  }
  return { do: status === 501 || status === 400 ? 'stop' : 'retry' };
}

/** `attempt` counts from 0. The service's hint counts only when it asks for more patience. */
export function lapChartRetryMs(attempt: number, hintMs = 0): number {
  const usual = Math.min(LONGEST_RETRY_MS, FIRST_RETRY_MS * 2 ** attempt);
  return Number.isFinite(hintMs) ? Math.max(usual, hintMs) : usual;
}
