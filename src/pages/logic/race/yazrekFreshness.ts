// How far the scoring service is behind the season, and the lines in capitals that say so.

export interface YazrekProvenance {
  /** Rounds whose date has passed. */
  roundsRun: number;
  roundsScored: number;
  /** Run, but not scored yet. */
  roundsBehind: number;
  lastScoredRound: number | null;
  lastScoredLabel: string | null;
  /** Date of that round, wall clock. */
  lastScoredAtMs: number | null;
}

export type YazrekStaleness = 'unscored' | 'behind' | 'fresh';

type Provenance = Pick<YazrekProvenance, 'roundsRun' | 'roundsScored' | 'roundsBehind'> | null | undefined;

const DAY_MS = 86_400_000;
/** Older scores say how many days ago they were made. */
const FRESH_DAYS = 21;
const months = 'JAN FEB MAR APR MAY JUN JUL AUG SEP OCT NOV DEC'.split(' ');

export function yazrekStaleness(provenance: Provenance): YazrekStaleness {
  if (!provenance || (provenance.roundsScored === 0 && provenance.roundsRun > 0)) return 'unscored';
  return provenance.roundsBehind >= 1 ? 'behind' : 'fresh';
}

/** `hideWhenBehind`: so many missing rounds make the standings too old to show; 0 = none do. */
export function yazrekShouldShow(provenance: Provenance, hideWhenBehind: number): boolean {
  if (!provenance || yazrekStaleness(provenance) === 'unscored') return false;
  return hideWhenBehind <= 0 || provenance.roundsBehind < hideWhenBehind;
}

/** "AFTER ROUND 4 - 12 MAR (25 DAYS AGO)". */
export function yazrekAsOfText(provenance: YazrekProvenance, nowMs: number): string {
  const { lastScoredRound, lastScoredLabel, lastScoredAtMs } = provenance;
  const round = lastScoredRound === null ? lastScoredLabel?.toUpperCase() : `ROUND ${lastScoredRound}`;
  const head = round ? `AFTER ${round}` : 'NOT YET SCORED';
  if (lastScoredAtMs === null) return head;
  const date = new Date(lastScoredAtMs);
  const days = Math.floor((nowMs - lastScoredAtMs) / DAY_MS);
  const ago = days > FRESH_DAYS ? ` (${days} DAYS AGO)` : '';
  return `${head} - ${date.getUTCDate()} ${months[date.getUTCMonth()]}${ago}`;
}

/** "ROUND 5 NOT YET SCORED"; empty when all are. */
export function yazrekBehindText({ roundsBehind, lastScoredRound }: YazrekProvenance): string {
  if (roundsBehind <= 0) return '';
  if (roundsBehind > 1) return `${roundsBehind} ROUNDS NOT YET SCORED`;
  return lastScoredRound === null ? '1 ROUND NOT YET SCORED' : `ROUND ${lastScoredRound + 1} NOT YET SCORED`;
}
