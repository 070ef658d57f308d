// Where one driver stands in the championship: the same on each card that tells it.
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import { missedPlayoff } from '#common/league/points/ranking.ts';
import { exactPoints } from '#common/league/points/roundScore.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { championshipBands } from '../../../logic/race/championshipBubble.ts';
import { pointsShown, shownStandings, titleTables } from './championshipTable.ts';

export interface DriverStanding {
  /** With the place among those who race for the same title; 0 before anybody has points. */
  row: DriverStandingsRow;
  /** Null for whoever didn't get into the playoff: its table has none of his season's. */
  points: number | null;
  /** Null when the driver leads or is out. */
  leader: { displayName: string; points: number } | null;
  /** Points ahead of the last one who goes through; null without a cut, and for whoever is out. */
  toCut: number | null;
  cutLine: number | null;
  /** The race being run counts. */
  projected: boolean;
  /** Of the championship, with the class where each has a title. */
  title: string;
}

/** Null for a driver who isn't in the championship. */
export function driverStanding(
  table: ChampionshipPayload['standings'] | undefined,
  custId: number,
  settings: Pick<ChampionshipOverlay, 'pointsMode'>,
): DriverStanding | null {
  const standings = table && custId > 0 ? shownStandings(table, settings) : null;
  if (!standings) return null;
  const { drivers, cutLine, projected, name } = standings;
  const title = titleTables(drivers).find(({ rows }) => rows.some((row) => row.custId === custId));
  const found = title?.rows.find((one) => one.custId === custId);
  if (!title || !found) return null;
  const pointsOf = (one: DriverStandingsRow) => pointsShown(one, settings, projected);
  const row = title.rows.some((one) => pointsOf(one) !== 0) ? found : { ...found, rank: 0 };
  const [first] = title.rows;
  const leader = title.rows.find(({ rank }) => rank === 1) ?? first;
  /** Whoever is out of a playoff is behind nobody. */
  const isBehind = leader && leader !== found && row.rank > 0 && !row.eliminated;
  const bands = championshipBands({ rows: drivers, cutLine, bubbleSize: 0, pointsOf });
  const toCut = bands?.rows.find((entry) => entry.row.custId === custId)?.toCut ?? null;
  return {
    row,
    points: missedPlayoff(row, pointsOf(row)) ? null : pointsOf(row),
    leader: isBehind ? { displayName: leader.displayName, points: pointsOf(leader) } : null,
    toCut: toCut === null || row.eliminated ? null : exactPoints(toCut),
    cutLine,
    projected,
    title: [name.trim(), title.carClass].filter(Boolean).join(' · '),
  };
}
