// One made-up car and a small event, to see the page without a simulator.
import type { RallyBlock } from '#common/domain/bridge/rally.ts';
import { blockBytes } from './blocks.ts';
import { type RallyResult, type RallyResultsFile, RESULTS_VERSION } from './results.ts';

export function rallyDemoFrame(): Record<RallyBlock, Buffer> {
  const physics = Buffer.alloc(blockBytes.physics);
  physics.writeInt32LE(42, 0);
  physics.writeFloatLE(0.6, 4);
  physics.writeFloatLE(0.2, 8);
  physics.writeInt32LE(3, 16);
  physics.writeInt32LE(6500, 20);
  physics.writeFloatLE(-0.3, 24);
  physics.writeFloatLE(127.5, 28);
  physics.writeFloatLE(293.15, 288);
  physics.writeFloatLE(298.15, 292);

  const graphics = Buffer.alloc(blockBytes.graphics);
  graphics.writeInt32LE(42, 0);
  graphics.write('02:34.567', 12, 'utf16le');
  graphics.writeFloatLE(125, 256);
  graphics.writeFloatLE(30, 260);
  graphics.writeFloatLE(-800, 264);

  const fixedData = Buffer.alloc(blockBytes.static);
  fixedData.write('Synthetic Rally Car', 68, 'utf16le');
  fixedData.write('Synthetic Stage', 134, 'utf16le');
  return { physics, graphics, static: fixedData };
}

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
