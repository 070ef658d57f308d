/*
 * Builds a small results file in memory, with two stages and three entrants in two classes. On ss1
 * the penalty of 1000 ms lifts demo-a from 100000 to 101000, level with demo-b, and on ss2 demo-c
 * retires. Each call makes new objects, so changing one file leaves the next untouched.
 */
import type { RallyResult, RallyResultsFile } from '../../domain/bridge/rally.ts';
import { RESULTS_VERSION } from './results.ts';

/** A small made-up event. */
export function rallyDemoResults(): RallyResultsFile {
  return {
    schemaVersion: RESULTS_VERSION,
    eventId: 'qor-rally-demo',
    runId: 'synthetic-session-1',
    source: { id: 'qor-synthetic', gameVersion: 'not-a-game-capture' },
    generatedAt: '2026-10-30T00:00:00.000Z',
    stages: [
      { stageId: 'ss1', routeId: 'demo-route-a', order: 1 },
      { stageId: 'ss2', routeId: 'demo-route-a', order: 2 },
    ],
    entrants: [
      { entrantId: 'demo-a', displayName: 'Demo Driver A', classId: 'rally2' },
      { entrantId: 'demo-b', displayName: 'Demo Driver B', classId: 'rally2' },
      { entrantId: 'demo-c', displayName: 'Demo Driver C', classId: 'historic' },
    ],
    results: [
      result('demo-a', 'ss1', 'a-1', 100_000, 1000),
      result('demo-b', 'ss1', 'b-1', 101_000),
      result('demo-c', 'ss1', 'c-1', 110_000),
      result('demo-a', 'ss2', 'a-2', 90_000),
      result('demo-b', 'ss2', 'b-2', 92_000),
      result('demo-c', 'ss2', 'c-2', null),
    ],
  };
}

/**
 * The status follows from the time: null becomes 'dnf' and a number 'finished', so no finished
 * result can lack its time.
 */
function result(
  entrantId: string,
  stageId: string,
  attemptId: string,
  rawDrivingTimeMs: number | null,
  gamePenaltyMs = 0,
): RallyResult {
  const status = rawDrivingTimeMs === null ? 'dnf' : 'finished';
  return { entrantId, stageId, attemptId, status, rawDrivingTimeMs, gamePenaltyMs, stewardPenaltyMs: 0 };
}
