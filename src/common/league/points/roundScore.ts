// What each driver earns in one round.
import type { BonusKind, ChampionshipRound, PointsRules, RoundRow } from './types.ts';

/** A score in its two parts: `keep` holds the bonuses, which some championships never drop. */
export type DropKeepSplit = Map<number, { drop: number; keep: number }>;

interface Scoring {
  rules: PointsRules;
  pointsOff: boolean;
  bonusesApply: boolean;
  /** Bonuses that don't count here. */
  skips: ReadonlySet<BonusKind> | null;
  minLaps: number;
  mostLapsLed: number;
  holdsPole: (row: RoundRow) => boolean;
  qualifyingPos: (row: RoundRow) => number;
}

/** Points by driver. `forTeams` leaves out the bonuses that teams don't get; `split` is filled when given. */
export function scoreRound(
  round: ChampionshipRound,
  rules: PointsRules,
  forTeams = false,
  split?: DropKeepSplit,
): Map<number, number> {
  const points = new Map<number, number>();
  const multiplier = round.multiplier ?? 1;
  const races = rules.scoreByClass
    ? Map.groupBy(round.rows, (row) => row.carClass ?? '').values()
    : [round.rows];
  for (const rows of races) {
    const scoring = scoringOf(round, rows, rules, forTeams);
    for (const row of rows) {
      const { drop, keep } = rowScore(row, scoring, multiplier);
      points.set(row.custId, exactPoints((points.get(row.custId) ?? 0) + drop + keep));
      if (!split) continue;
      const parts = split.get(row.custId);
      split.set(row.custId, { drop: (parts?.drop ?? 0) + drop, keep: (parts?.keep ?? 0) + keep });
    }
  }
  return points;
}

function rowScore(row: RoundRow, scoring: Scoring, multiplier: number): { drop: number; keep: number } {
  const delta = row.pointsDelta ?? 0;
  if (typeof row.pointsOverride === 'number') return { drop: row.pointsOverride + delta, keep: 0 };
  const { base, bonus } = roundRowPoints(row, scoring);
  return { drop: base * multiplier + delta, keep: bonus * multiplier };
}

function scoringOf(
  round: ChampionshipRound,
  rows: readonly RoundRow[],
  rules: PointsRules,
  forTeams: boolean,
): Scoring {
  const bonusesApply = round.bonusesApply !== false;
  return {
    rules,
    pointsOff: round.pointsOff === true,
    bonusesApply,
    skips: teamBonusSkipSet(rules, forTeams),
    minLaps: minLapsThreshold(rows, rules),
    // As the fastest lap, it passes from a disqualified car to the next one.
    mostLapsLed: bonusesApply ? Math.max(0, ...rows.map((row) => (row.dsq ? 0 : row.lapsLed))) : 0,
    holdsPole: poleTest(round, rows, rules.scoreByClass === true),
    qualifyingPos: qualifyingPositionOf(round, rows, rules.scoreByClass === true),
  };
}

/** Before multiplier and penalties. */
export function roundRowPoints(row: RoundRow, scoring: Scoring): { base: number; bonus: number } {
  if (row.dsq) return { base: 0, bonus: 0 };
  const { rules, minLaps } = scoring;
  const tooFewLaps = minLaps > 0 && row.laps !== undefined && row.laps < minLaps;
  return {
    base: scoring.pointsOff ? 0 : basePoints(row, rules, tooFewLaps),
    bonus: scoring.bonusesApply ? bonusPoints(row, scoring, tooFewLaps) : 0,
  };
}

function basePoints(row: RoundRow, rules: PointsRules, tooFewLaps: boolean): number {
  if (row.basePoints !== undefined) return row.basePoints;
  if (row.dns || tooFewLaps) return 0;
  if (row.dnf && typeof rules.dnfPoints === 'number') return rules.dnfPoints;
  return positionPoints(scoringPosition(row, rules), rules);
}

function bonusPoints(row: RoundRow, scoring: Scoring, tooFewLaps: boolean): number {
  const { rules, skips, mostLapsLed } = scoring;
  const allows = (kind: BonusKind) => !skips?.has(kind);
  const pole = allows('pole') && scoring.holdsPole(row) ? rules.polePoints : 0;
  const qualifying =
    rules.qualifyingPoints?.length && allows('qualifying')
      ? qualifyingPointsFor(scoring.qualifyingPos(row), rules)
      : 0;
  if (row.dns) return pole + qualifying;
  // Whoever qualified well keeps that, however short the race was.
  if (tooFewLaps && rules.minLapsNoBonuses) return qualifying;

  let points = pole + qualifying;
  if (row.fastestLap && allows('fastestLap') && fastestLapEligible(row, rules))
    points += rules.fastestLapPoints;
  if (mostLapsLed > 0 && row.lapsLed === mostLapsLed && allows('mostLapsLed'))
    points += rules.mostLapsLedPoints;
  if (row.lapsLed > 0 && allows('leadALap')) points += rules.leadALapPoints;
  return points;
}

/** The place that earns points: in class, where each class is a race of its own. */
export function scoringPosition(
  row: Pick<RoundRow, 'finishPos' | 'classPos'>,
  rules: Pick<PointsRules, 'scoreByClass'>,
): number {
  return rules.scoreByClass && row.finishPos > 0 && row.classPos > 0 ? row.classPos : row.finishPos;
}

export function positionPoints(
  position: number,
  rules: Pick<PointsRules, 'positionPoints' | 'tailPoints'>,
): number {
  return rules.positionPoints[position - 1] ?? rules.tailPoints;
}

/** The laps that a car needs for its place to count; 0 when there is no such rule. */
export function minLapsThreshold(rows: readonly RoundRow[], rules: PointsRules): number {
  const share = rules.minLapsPct ?? 0;
  if (!(share > 0)) return 0;
  const winners = rows.filter((row) => row.laps !== undefined && scoringPosition(row, rules) === 1);
  const winner = (rules.dsqMovesUp && winners.find((row) => !row.dsq)) || winners[0];
  const laps = winner?.laps ?? Math.max(0, ...rows.map((row) => row.laps ?? 0));
  return (laps * share) / 100;
}

function poleTest(
  round: ChampionshipRound,
  rows: readonly RoundRow[],
  byClass: boolean,
): (row: RoundRow) => boolean {
  const { poleCustIds } = round;
  if (poleCustIds) return (row) => poleCustIds.includes(row.custId);
  const grid = byClass ? rows.map((row) => row.startPos).filter((pos) => pos > 0) : [1];
  const pole = Math.min(...grid);
  return (row) => row.startPos === pole;
}

/** 0: did not qualify. `rows` are those of one class when each class is scored by itself. */
export function qualifyingPositionOf(
  round: ChampionshipRound,
  rows: readonly RoundRow[],
  byClass: boolean,
): (row: RoundRow) => number {
  if (round.qualifyingPos) {
    const listed = new Map(round.qualifyingPos.map(({ custId, pos }) => [custId, pos]));
    return (row) => listed.get(row.custId) ?? 0;
  }
  if (!byClass) return (row) => Math.max(0, row.startPos);
  // Drivers who share a car share its place.
  const grid = [...new Set(rows.map((row) => row.startPos))].filter((pos) => pos > 0).sort((a, b) => a - b);
  return (row) => 1 + grid.indexOf(row.startPos);
}

export function qualifyingPointsFor(position: number, rules: Pick<PointsRules, 'qualifyingPoints'>): number {
  return rules.qualifyingPoints?.[position - 1] ?? 0;
}

/** Some championships give the fastest lap only to the first finishers. */
export function fastestLapEligible(
  row: Pick<RoundRow, 'finishPos' | 'classPos'>,
  rules: Pick<PointsRules, 'fastestLapTopN' | 'scoreByClass'>,
): boolean {
  const topN = rules.fastestLapTopN ?? 0;
  if (!(topN > 0)) return true;
  const position = scoringPosition(row, rules);
  return position >= 1 && position <= topN;
}

export function teamBonusSkipSet(rules: PointsRules, forTeams: boolean): ReadonlySet<BonusKind> | null {
  return forTeams && rules.bonusesNotForTeams?.length ? new Set(rules.bonusesNotForTeams) : null;
}

/** Penalty points and the like: they count in full, whatever is multiplied or dropped. */
export function licencePointsOf(round: ChampionshipRound): Map<number, number> {
  const points = new Map<number, number>();
  for (const { custId, licencePoints } of round.rows)
    if (licencePoints) points.set(custId, (points.get(custId) ?? 0) + licencePoints);
  return points;
}

export function withoutExcludedRows(round: ChampionshipRound): ChampionshipRound {
  return round.rows.some((row) => row.excluded)
    ? { ...round, rows: round.rows.filter((row) => !row.excluded) }
    : round;
}

/** Removes the noise of binary fractions, which would break ties and show on air: 25 × 1.1 is 27.5. */
export function exactPoints(points: number): number {
  return Math.round(points * 1e6) / 1e6;
}
