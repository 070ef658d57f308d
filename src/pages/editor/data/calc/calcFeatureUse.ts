import { calcLimits } from '#common/domain/calcLimits.ts';

/** Kinds of steps that came after the first version of calculated fields. */
const newerKinds: ReadonlySet<unknown> = new Set([
  'minmax',
  'abs',
  'aggregate',
  'rank',
  'tableRank',
  'previousLap',
  'lapAverage',
  'gap',
  'format',
  'color',
  'image',
]);
const memoryKinds: ReadonlySet<unknown> = new Set(['previousLap', 'lapAverage']);

/** The values of the race that the first version knew. */
const firstSources: ReadonlySet<unknown> = new Set([
  ...['confirmedPointsGap', 'confirmedPoints', 'projectedPoints', 'confirmedRank', 'projectedRank'].map(
    (key) => `championship.${key}`,
  ),
  ...['moverDelta', 'wins', 'aboveCut'].map((key) => `championship.${key}`),
  ...['custId', 'position', 'startPosition', 'classPosition', 'lastLapTimeSec', 'bestLapTimeSec'].map(
    (key) => `driver.${key}`,
  ),
  ...['classIntervalSec', 'speedKph', 'lapsCompleted', 'onPitRoad'].map((key) => `driver.${key}`),
  ...['elapsed', 'remaining', 'lapsTotal', 'lapsRemaining'].map((key) => `session.${key}`),
]);

const MAX_VALUES = 4 * calcLimits.nodes;
const MAX_DEPTH = calcLimits.depth + 2;

/** What of the expression an older version of the program wouldn't understand, and whether it looks back at laps. */
export function calcFeatureUse(expression: unknown): {
  readonly kinds: boolean;
  readonly inputs: boolean;
  readonly memory: boolean;
} {
  const use = { kinds: false, inputs: false, memory: false };
  let left = MAX_VALUES;
  const visit = (value: unknown, depth: number) => {
    if (left <= 0 || depth > MAX_DEPTH) return;
    left -= 1;
    if (typeof value !== 'object' || value === null) return;
    const { kind, key } = value as { readonly kind?: unknown; readonly key?: unknown };
    use.kinds ||= newerKinds.has(kind);
    use.memory ||= memoryKinds.has(kind);
    use.inputs ||= kind === 'source' && !firstSources.has(key);
    for (const member of Object.values(value)) visit(member, depth + 1);
  };
  visit(expression, 0);
  return use;
}
