// Makes what a league needs to take over a championship that was kept here, and the standings it should come to.
import { leagueTextLimits } from '#common/domain/league/text.ts';
import { teamFinder } from '#common/league/points/entrants.ts';
import { liveCarsById, standingsWithQualifiers } from '#common/league/points/standings.ts';
import type {
  ChampionshipConfig,
  ChampionshipRound,
  ChampionshipStore,
  RoundRow,
} from '#common/league/points/types.ts';
import { clamp } from '#common/lib/clamp.ts';
import { carNumberOf } from '../profiles/readProfiles.ts';

/**
 * One driver of the season, at most once per `custId`. An excluded driver is kept as 'guest', not
 * dropped.
 */
export interface ImportEntry {
  custId: number;
  name: string;
  carNumber: string;
  team: string;
  className: string | null;
  status: 'active' | 'guest';
}

/**
 * `value` is null only for 'exclude'; the other two kinds carry points.
 */
export interface ImportAdjustment {
  custId: number;
  kind: 'points_override' | 'points_delta' | 'exclude';
  value: number | null;
}

/**
 * A finisher whose values are already made fit: positions from 1, and start, laps and laps led not
 * below 0.
 */
export interface ImportRow {
  custId: number;
  finishPos: number;
  classPos: number;
  startPos: number;
  laps: number;
  lapsLed: number;
  fastestLap: boolean;
  status: 'dsq' | 'dnf' | 'running';
  team: string;
  carClass?: string;
}

/**
 * Either `round` or `playoffStage` is null, never both.
 */
export interface ImportRound {
  key: string;
  label: string;
  /** Null for a round of the playoffs. */
  round: number | null;
  playoffStage: number | null;
  multiplier: number;
  bonusesApply: boolean;
  recordedAt: string | null;
  rows: ImportRow[];
  adjustments: ImportAdjustment[];
}

/**
 * `payload` is what the league calculates from, and `expected` with `expectedTeams` is what it
 * should arrive at.
 */
export interface ImportPlan {
  ok: true;
  source: 'sheet' | 'local';
  championshipName: string;
  payload: {
    rules: object;
    classes: string[];
    entries: ImportEntry[];
    rounds: ImportRound[];
  };
  expected: { custId: number; name: string; points: number; rank: number; classRank?: number }[];
  expectedTeams: { teamKey: string; name: string; points: number; rank: number }[];
  summary: { rounds: number; entries: number; rows: number };
}

const MOST_ROUNDS = 60;
/**
 * Higher multipliers are lowered to this by `conditionsOf`, whereas too many rounds refuse the
 * plan.
 */
const MOST_MULTIPLIER = 5;
const MOST_TEXT = { championship: 120, key: 60, name: 80, className: 40 } as const;

/**
 * Gathers all the problems before it gives up, so that the operator can mend them in one go. A
 * plan comes back only when there are none.
 */
export function planChampionshipImport(
  store: ChampionshipStore,
  all: Readonly<Record<string, ChampionshipStore>>,
): ImportPlan | { ok: false; problems: string[] } {
  const { config } = store;
  // A set, because several rows of a round can have the same problem and it should be told once.
  const problems = new Set<string>();
  if (config.qualifiesFrom?.length) {
    problems.add(
      'This championship qualifies its field from other championships; import those as their own seasons first.',
    );
  }
  if (store.rounds.length > MOST_ROUNDS) {
    problems.add(`At most ${MOST_ROUNDS} rounds can be imported.`);
  }
  const entries = entriesOf(store, problems);
  // Has to follow `entriesOf` and come before `listed`, since it adds drivers to the same map.
  const rounds = roundsOf(store, entries, problems);
  if (problems.size > 0) return { ok: false, problems: [...problems] };

  // Calculated from the store itself, not from the shortened payload. The list of live cars is
  // empty and only confirmed points are read below, so a race under way doesn't count.
  const table = standingsWithQualifiers(store, all, null, liveCarsById([]));
  const listed = [...entries.values()];
  return {
    ok: true,
    source: config.sheet?.url ? 'sheet' : 'local',
    championshipName: cut(config.name, MOST_TEXT.championship) || 'Championship',
    payload: {
      rules: rulesOf(config),
      classes: [...new Set(listed.flatMap(({ className }) => className ?? []))],
      entries: listed,
      rounds,
    },
    expected: table.drivers
      .filter(({ custId }) => custId > 0)
      .map(({ custId, displayName, confirmedPoints, rank, classRank }) => ({
        custId,
        name: cut(displayName, MOST_TEXT.name),
        points: confirmedPoints,
        rank,
        ...(config.points.scoreByClass && classRank !== undefined && { classRank }),
      })),
    expectedTeams: (config.teams.length > 0 ? table.teams : []).map((team) => ({
      teamKey: cut(team.teamKey, MOST_TEXT.name),
      name: cut(team.displayName, MOST_TEXT.name),
      points: team.confirmedPoints,
      rank: team.rank,
    })),
    summary: {
      rounds: rounds.length,
      entries: listed.length,
      rows: rounds.reduce((sum, { rows }) => sum + rows.length, 0),
    },
  };
}

/**
 * Empty aliases and a `qualifyTop` of 0 are left out rather than sent as empty rules.
 */
function rulesOf({ points, playoff, teams, teamAliases, qualifyTop }: ChampionshipConfig): object {
  return {
    schema: 'qor-points-v1',
    points,
    playoff,
    teams,
    ...(Object.keys(teamAliases).length > 0 && { teamAliases }),
    ...(qualifyTop && { qualifyTop }),
  };
}

/** By customer id; the first of several counts. */
function entriesOf({ config, rounds }: ChampionshipStore, problems: Set<string>): Map<number, ImportEntry> {
  const entries = new Map<number, ImportEntry>();
  const teamOf = teamFinder(config, rounds);
  for (const { custId, displayName, carNumber, carClass, excluded } of config.entries) {
    // Written as a negation so that NaN is caught along with 0 and negative ids.
    if (!(custId > 0)) {
      const name = displayName || `Car #${carNumber}`;
      problems.add(`${name} has no iRacing customer ID: add it to the sheet's Roster first.`);
    } else if (!entries.has(custId)) {
      entries.set(custId, {
        custId,
        name: cut(displayName, MOST_TEXT.name) || 'Driver',
        carNumber: carNumberOf(carNumber) ?? '',
        team: cut(teamOf(custId), leagueTextLimits.team),
        className: cut(carClass, MOST_TEXT.className) || null,
        status: excluded ? 'guest' : 'active',
      });
    }
  }
  return entries;
}

/** Adds to the entries who raced without one. */
function roundsOf(
  { config, rounds }: ChampionshipStore,
  entries: Map<number, ImportEntry>,
  problems: Set<string>,
): ImportRound[] {
  // Missing laps matter only under a minimum-laps rule; otherwise `rowOf` simply writes 0.
  const needsLaps = (config.points.minLapsPct ?? 0) > 0;
  let regular = 0;
  const made = rounds.map((round, index) => {
    const label = cut(round.label, MOST_TEXT.name) || `Round ${index + 1}`;
    const isPlayoff = round.playoffStage !== null;
    // Counts on for rounds that are dropped at the end, so the others keep their numbers: of three
    // regular rounds with an empty second one, 1 and 3 remain. Playoff rounds don't move it.
    if (!isPlayoff) regular += 1;
    // A bad row is left out only so that the steps below can go on; its problem already makes the
    // whole plan fail.
    const rows = round.rows.filter((row) => {
      const problem = problemOf(row, needsLaps);
      if (problem) problems.add(`${label}: ${problem}`);
      return !problem;
    });
    // The first row that a driver appears in decides his team and class. Rows hold no name, so he
    // is called 'Driver'.
    for (const { custId, team, carClass } of rows) {
      if (entries.has(custId)) continue;
      entries.set(custId, {
        custId,
        name: 'Driver',
        carNumber: '',
        team: cut(team, leagueTextLimits.team),
        className: cut(carClass, MOST_TEXT.className) || null,
        status: 'active',
      });
    }
    return {
      key: cut(round.roundId, MOST_TEXT.key) || `round-${index + 1}`,
      label,
      round: isPlayoff ? null : regular,
      playoffStage: round.playoffStage,
      ...conditionsOf(round),
      rows: rows.map(rowOf),
      adjustments: rows.flatMap(adjustmentsOf),
    };
  });
  // Filtered last, because the fallback names and keys rest on the place in the full list: a third
  // round without a label stays "Round 3" even if the second one goes.
  return made.filter(({ rows }) => rows.length > 0);
}

function conditionsOf({ multiplier, bonusesApply, recordedAt }: ChampionshipRound) {
  const time = new Date(recordedAt);
  // A missing, zero or negative multiplier becomes 1, 0.5 stays and 8 becomes 5. An unreadable
  // time has to be caught first, as `toISOString` throws on it.
  return {
    multiplier: multiplier && multiplier > 0 ? clamp(multiplier, 0, MOST_MULTIPLIER) : 1,
    bonusesApply: bonusesApply !== false,
    recordedAt: Number.isNaN(time.getTime()) ? null : time.toISOString(),
  };
}

/**
 * Tells the first problem only, so a row that lacks both its id and its position shows the second
 * one after the first is mended.
 */
function problemOf({ custId, finishPos, laps }: RoundRow, needsLaps: boolean): string | null {
  if (!(custId > 0)) return "a finisher has no iRacing customer ID (add them to the sheet's Roster).";
  if (!(finishPos >= 1)) {
    return 'a row has no finishing position (a non-starter); remove it or give it a place.';
  }
  return needsLaps && laps === undefined ? "the minimum-laps rule needs every row's laps." : null;
}

/**
 * A row without a class position takes its overall one. Disqualification wins over retirement when
 * both are set.
 */
function rowOf(row: RoundRow): ImportRow {
  return {
    custId: row.custId,
    finishPos: row.finishPos,
    classPos: row.classPos >= 1 ? row.classPos : row.finishPos,
    startPos: Math.max(0, row.startPos),
    laps: Math.max(0, row.laps ?? 0),
    lapsLed: Math.max(0, row.lapsLed),
    fastestLap: row.fastestLap,
    status: row.dsq ? 'dsq' : row.dnf ? 'dnf' : 'running',
    team: cut(row.team, leagueTextLimits.team),
    ...(row.carClass && { carClass: cut(row.carClass, MOST_TEXT.className) }),
  };
}

/**
 * An override of 0 points is a real decision and is kept, while a delta of 0 changes nothing and
 * is dropped. One row can give several: an override of 0 with a delta of -5 makes two.
 */
function adjustmentsOf({ custId, pointsOverride, pointsDelta, excluded }: RoundRow): ImportAdjustment[] {
  return [
    ...(pointsOverride === null ? [] : [{ custId, kind: 'points_override' as const, value: pointsOverride }]),
    ...(pointsDelta ? [{ custId, kind: 'points_delta' as const, value: pointsDelta }] : []),
    ...(excluded ? [{ custId, kind: 'exclude' as const, value: null }] : []),
  ];
}

function cut(text: string | undefined, most: number): string {
  // Trimmed again after the cut, which may fall right behind a word: " Blue Car " cut to 5 is
  // "Blue " and becomes "Blue". Missing text gives an empty one, which the callers replace with
  // `||`.
  return (text ?? '').trim().slice(0, most).trim();
}
