/*
 * Turns a file of rally results into ranked tables: one for each stage alone, one for the rally up
 * to each stage, and one for the whole. The file is validated first, because the later steps rely
 * on sorted stages, known entrants and at most one result for an entrant on a stage. The results
 * then go into a map for each entrant. Each table is made by the same steps over its own scope of
 * stages: a row for each entrant, then ranks over all rows and again within each class.
 */
import type {
  RallyClassification,
  RallyClassificationRow,
  RallyEntrant,
  RallyResult,
  RallyStage,
  RallyTable,
} from '../../domain/bridge/rally.ts';
import { validateRallyResults } from './results.ts';

type Status = RallyClassificationRow['status'];
type ByStage = ReadonlyMap<string, RallyResult>;

/** The first that one of an entrant's results has is his. */
const gravest = ['dsq', 'dnf', 'dns', 'provisional'] as const;
/** From the top of the table. */
const statusOrder: readonly Status[] = ['finished', 'provisional', 'unresolved', 'dnf', 'dns', 'dsq'];

/** Each stage alone, the rally after each stage, and the whole. Throws for a file that doesn't validate. */
export function classifyRallyResults(value: unknown): RallyClassification {
  const checked = validateRallyResults(value);
  if (!checked.ok) {
    throw new Error(`Invalid QOR rally results at ${checked.error.path}: ${checked.error.message}`);
  }
  const { eventId, runId, generatedAt, stages, entrants, results } = checked.value;
  // An entrant without any result gets an empty map, so he still has a row in each table, as
  // 'unresolved'.
  const byEntrant = new Map(entrants.map(({ entrantId }) => [entrantId, new Map<string, RallyResult>()]));
  for (const result of results) byEntrant.get(result.entrantId)?.set(result.stageId, result);

  const classify = (scope: readonly RallyStage[]): RallyTable => {
    const rows = entrants.map((entrant) =>
      rallyEntrantRow(entrant, byEntrant.get(entrant.entrantId) ?? new Map(), scope),
    );
    // Grouped before ranking, so that each class counts its own places from 1. Entrants without a
    // class fall under null: they stay in the table of all, but get no class table.
    const classes = Map.groupBy(rows, ({ classId }) => classId);
    return {
      rows: rankRallyRows(rows),
      classes: [...classes].flatMap(([classId, own]) =>
        classId === null ? [] : [{ classId, rows: rankRallyRows(own) }],
      ),
    };
  };
  // Relies on the stages being sorted by their order. With ss1 and ss2 the scopes are [ss1] and
  // [ss1, ss2], so the last entry ranks the same stages as the overall table.
  const cumulative = stages.map(({ stageId, order }, index) => ({
    throughStageId: stageId,
    throughOrder: order,
    ...classify(stages.slice(0, index + 1)),
  }));
  return {
    eventId,
    runId,
    generatedAt,
    stages: stages.map((stage) => ({
      stageId: stage.stageId,
      routeId: stage.routeId,
      order: stage.order,
      ...classify([stage]),
    })),
    cumulative,
    overall: classify(stages),
  };
}

/** Only who has finished every stage of the scope has times. */
function rallyEntrantRow(
  entrant: RallyEntrant,
  byStage: ByStage,
  scope: readonly RallyStage[],
): RallyClassificationRow {
  const ids = scope.map(({ stageId }) => stageId);
  const results = ids.flatMap((id) => byStage.get(id) ?? []);
  const missingStageIds = ids.filter((id) => !byStage.has(id));
  // A missing stage counts only when no grave result is found: who has a 'dnf' and lacks a later
  // stage is 'dnf', not 'unresolved'.
  const status =
    gravest.find((grave) => results.some((result) => result.status === grave)) ??
    (missingStageIds.length > 0 ? 'unresolved' : 'finished');
  // Null instead of a partial sum, which would make someone with fewer stages look faster.
  const sum = (time: (result: RallyResult) => number) =>
    status === 'finished' ? results.reduce((total, result) => total + time(result), 0) : null;
  const driving = (result: RallyResult) => result.rawDrivingTimeMs ?? 0;
  const { entrantId, displayName, classId } = entrant;
  return {
    entrantId,
    displayName,
    classId,
    status,
    rank: null,
    gapToLeaderMs: null,
    completedStages: results.filter((result) => result.status === 'finished').length,
    missingStageIds,
    rawDrivingTimeMs: sum(driving),
    gamePenaltyMs: sum((result) => result.gamePenaltyMs),
    stewardPenaltyMs: sum((result) => result.stewardPenaltyMs),
    totalTimeMs: sum((result) => driving(result) + result.gamePenaltyMs + result.stewardPenaltyMs),
  };
}

/** Equal times share a place, and the next one is left out. */
function rankRallyRows(rows: readonly RallyClassificationRow[]): RallyClassificationRow[] {
  // Rows without a total count as 0 and so tie on time; among them more completed stages come
  // first. The id only gives ties a fixed order, whatever the order in the file.
  const sorted = rows.toSorted(
    (a, b) =>
      statusOrder.indexOf(a.status) - statusOrder.indexOf(b.status) ||
      (a.totalTimeMs ?? 0) - (b.totalTimeMs ?? 0) ||
      (a.status === 'finished' ? 0 : b.completedStages - a.completedStages) ||
      (a.entrantId < b.entrantId ? -1 : 1),
  );
  // Finished rows are sorted to the top and only they have a total, so if the first has none,
  // nobody gets a place.
  const leaderMs = sorted[0]?.totalTimeMs ?? null;
  if (leaderMs === null) return sorted;
  let rank = 0;
  let lastMs: number | null = null;
  return sorted.map((row, index) => {
    if (row.totalTimeMs === null) return row;
    // Totals of 101000, 101000 and 110000 get places 1, 1 and 3.
    if (row.totalTimeMs !== lastMs) rank = index + 1;
    lastMs = row.totalTimeMs;
    return { ...row, rank, gapToLeaderMs: row.totalTimeMs - leaderMs };
  });
}
