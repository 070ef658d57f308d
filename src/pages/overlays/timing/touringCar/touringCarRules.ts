import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { clamp } from '#common/lib/clamp.ts';

const USUAL_ROWS = 24;
const MOST_ROWS = 40;

/** The operator's rules for the rows as this tower takes them: one list without headings, whole when it turns pages. */
export function touringCarRules(tower: Leaderboard): Leaderboard {
  const maxRows = clamp(tower.maxRows || USUAL_ROWS, 1, MOST_ROWS);
  const wholeField = { classOnly: null, top3PerClass: false, focusedClassOnly: false };
  return { ...tower, ...(tower.cycleBottom && wholeField), groupByClass: false, maxRows };
}
