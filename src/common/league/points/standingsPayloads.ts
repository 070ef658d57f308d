// The standings as they leave this machine: for the board of a relay room and for the pages of a league.
import { parseCountryCode } from '../../domain/countries.ts';
import { clampCount, clampPoints, cleanLeagueText, leagueTextLimits } from '../../domain/league/text.ts';
import type { ScheduleRound } from '../../domain/scene/leagueSchedule.ts';
import { clamp } from '../../lib/clamp.ts';
import { moverShown } from './ranking.ts';
import { standingsOnAir } from './standingsOnAir.ts';
import type { StandingsTable } from './types.ts';

interface Schedule {
  rounds: readonly Pick<ScheduleRound, 'round' | 'name' | 'date' | 'completed'>[];
}

/**
 * What is unknown or says nothing is left out instead of sent as null or zero: a delta only for a
 * driver who moved, projected points only where they differ from the confirmed ones.
 */
export interface StandingsCard {
  standings: {
    rank: number;
    driverName: string;
    points: number;
    team?: string;
    carNumber?: string;
    projectedPoints?: number;
    delta?: number;
    aboveCutLine?: boolean;
  }[];
  title?: string;
  phase?: StandingsTable['phase'];
  projected?: true;
  cutLineRank?: number;
  schedule?: { round: number; label: string; status: 'done' | 'upcoming'; date?: string }[];
}

/**
 * Holds confirmed values only, with no projection. Text is cleaned and numbers are kept in range
 * before they get here, and optional fields are absent when empty.
 */
export interface StandingsBlock {
  rows: {
    rank: number;
    custId: number;
    name: string;
    points: number;
    wins: number;
    carNumber?: string;
    team?: string;
    carClass?: string;
    country?: string;
    bestFinish?: number;
    rounds?: number;
    dropped?: number;
    aboveCut?: boolean;
    eliminated?: true;
  }[];
  title?: string;
  phase?: StandingsTable['phase'];
  stageLabel?: string;
  cutLineRank?: number;
  roundsScored?: number;
  teams: { rank: number; name: string; points: number }[];
  schedule: { round: number; label: string; done: boolean; date?: string }[];
}

/**
 * Gives null when there is no driver to show. The rank is that of the table and so follows the
 * projection, while `points` stays at the confirmed total and the projected one goes beside it.
 */
export function standingsCardPayload(
  standings: StandingsTable | null,
  schedule: Schedule | null,
): StandingsCard | null {
  if (!standings || standings.drivers.length === 0) return null;
  // Has to run before the cut is read: once the title is decided it sets `cutLine` to null, and
  // both `cutLineRank` and `aboveCutLine` then drop out of the payload.
  const table = standingsOnAir(standings);
  const { cutLine } = table;
  return {
    standings: table.drivers.map((driver) => ({
      rank: driver.rank,
      driverName: driver.displayName,
      points: driver.confirmedPoints,
      ...(driver.team && { team: driver.team }),
      ...(driver.carNumber && { carNumber: driver.carNumber }),
      ...(driver.projectedPoints !== driver.confirmedPoints && { projectedPoints: driver.projectedPoints }),
      ...(moverShown(driver) !== 0 && { delta: moverShown(driver) }),
      ...(cutLine !== null && { aboveCutLine: driver.aboveCut }),
    })),
    ...(table.name && { title: table.name }),
    ...(table.phase && { phase: table.phase }),
    ...(table.projected && { projected: true }),
    ...(cutLine !== null && { cutLineRank: cutLine }),
    ...(schedule?.rounds.length && {
      schedule: schedule.rounds.map(({ round, name, date, completed }) => ({
        round,
        label: name ?? '',
        status: completed ? 'done' : 'upcoming',
        ...(date && { date }),
      })),
    }),
  };
}

/** What a league's pages may show; null for a table that came from elsewhere or has no driver they could know. */
export function standingsBlock(
  table: (StandingsTable & { external?: true }) | null,
  schedule: Schedule | null,
  roundsScored: number,
): StandingsBlock | null {
  // The array check covers tables whose content doesn't match the declared type.
  if (!table || table.external || !Array.isArray(table.drivers)) return null;
  const rows = driverRows(table);
  if (rows.length === 0) return null;
  const title = cleanLeagueText(table.name, leagueTextLimits.title);
  const stageLabel = cleanLeagueText(table.currentStageLabel, leagueTextLimits.stageLabel);
  // A missing cut becomes 0, which the test for at least 1 below leaves out, so the block never
  // carries a `cutLineRank` of 0. A fraction such as 8.6 becomes 8.
  const cutLine = Math.trunc(table.cutLine ?? 0);
  return {
    rows,
    ...(title && { title }),
    ...(['regular', 'playoff', 'complete'].includes(table.phase) && { phase: table.phase }),
    ...(stageLabel && { stageLabel }),
    ...(cutLine >= 1 && cutLine <= leagueTextLimits.rows && { cutLineRank: cutLine }),
    ...(Number.isFinite(roundsScored) &&
      roundsScored >= 0 && { roundsScored: Math.min(roundsScored, leagueTextLimits.rows) }),
    teams: table.teams
      .flatMap((team, index) => {
        const name = cleanLeagueText(team.displayName, leagueTextLimits.team);
        // `index` counts the teams before the nameless ones are removed, so a rank that falls back
        // on it leaves a gap instead of moving up.
        return name ? [{ rank: rankOf(team, index), name, points: clampPoints(team.confirmedPoints) }] : [];
      })
      .slice(0, leagueTextLimits.teams),
    schedule: (schedule?.rounds ?? [])
      .filter(({ round }) => round >= 0 && round <= 1000)
      .slice(0, leagueTextLimits.schedule)
      .map(({ round, name, date, completed }) => {
        const day = cleanLeagueText(date, leagueTextLimits.roundDate);
        const label = cleanLeagueText(name, leagueTextLimits.roundLabel);
        // The comparison with `true` turns a missing `completed` into false, so `done` is always
        // present.
        return { round, label, done: completed === true, ...(day && { date: day }) };
      }),
  };
}

/**
 * The limit is applied in the order of the table and the sort comes after it. The table may stand
 * in projected order while the ranks here are confirmed ones: rows with confirmed ranks 2 and 1
 * trade places. Equal ranks keep the order they had.
 */
function driverRows({ drivers, cutLine }: StandingsTable): StandingsBlock['rows'] {
  return drivers
    .flatMap((driver, index): StandingsBlock['rows'] => {
      const custId = Math.trunc(driver.custId);
      // Drops 0 and the negative ids of drivers who have no number at the simulator. The condition
      // is written as a negation so that NaN fails it too; `custId < 1` would let NaN through.
      if (!(custId >= 1 && custId <= 99_999_999)) return [];
      const carNumber = cleanLeagueText(driver.carNumber, leagueTextLimits.carNumber);
      const team = cleanLeagueText(driver.team, leagueTextLimits.team);
      const carClass = cleanLeagueText(driver.carClass, leagueTextLimits.carClass);
      const country = parseCountryCode(driver.country);
      // For this and the next two values, 0 means that there is nothing to tell, and the field is
      // left out below. Wins and points are sent even when they are 0.
      const bestFinish = clampCount(driver.bestFinish);
      const rounds = clampCount(driver.roundsCounted);
      const dropped = clampPoints(driver.droppedPoints);
      return [
        {
          rank: rankOf(driver, index),
          custId,
          name: cleanLeagueText(driver.displayName, leagueTextLimits.name) || `#${custId}`,
          points: clampPoints(driver.confirmedPoints),
          wins: clampCount(driver.wins),
          ...(carNumber && { carNumber }),
          ...(team && { team }),
          ...(carClass && { carClass }),
          ...(country && { country }),
          ...(bestFinish > 0 && { bestFinish }),
          ...(rounds > 0 && { rounds }),
          ...(dropped > 0 && { dropped }),
          ...(cutLine !== null && { aboveCut: driver.aboveCut }),
          ...(driver.eliminated && { eliminated: true }),
        },
      ];
    })
    .slice(0, leagueTextLimits.rows)
    .sort((a, b) => a.rank - b.rank);
}

function rankOf({ confirmedRank, rank }: { confirmedRank: number; rank: number }, index: number): number {
  // A confirmed rank of 0 means none yet, so the current rank stands in, and after that the
  // position in the list. A newcomer with confirmed rank 0 and rank 3 is sent as 3.
  return clamp(Math.trunc(confirmedRank || rank || index + 1), 1, 1000);
}
