// What graphics read of a championship: one driver's row, the table as a whole, and the order of its drivers.
import type { BoundValue } from '../../domain/data/binding.ts';
import type { ChampionshipListSource } from '../../domain/data/listSource.ts';
import type { ChampionshipPayload } from '../../domain/live/payloads.ts';
import { withClassRanks } from '../../league/points/classRanks.ts';
import { byPlaceBeforeRace, missedPlayoff, moverShown } from '../../league/points/ranking.ts';
import { exactPoints } from '../../league/points/roundScore.ts';
import { rowAtCut } from '../../league/points/rowAtCut.ts';
import { standingsOnAir } from '../../league/points/standingsOnAir.ts';
import type { DriverStandingsRow } from '../../league/points/types.ts';
import { finiteOrNull } from '../../lib/finiteOrNull.ts';
import { oncePer } from '../../lib/oncePer.ts';
import { positiveOrNull, textOrNull } from './context.ts';

type Standings = NonNullable<ChampionshipPayload['standings']>;
type Values = Readonly<Record<string, BoundValue>>;

/** By field name; null for a driver without a row. */
export function championshipDriverValues(
  standings: Standings | null | undefined,
  custId: number | null | undefined,
): Values | null {
  // An id of 0 or null means no driver, while negative ids pass. The final `|| null` also turns
  // the undefined of a failed lookup into null.
  return (standings && custId && driverTable(standingsOnAir(standings)).get(custId)) || null;
}

export function championshipSessionValues(championship: ChampionshipPayload | null | undefined): Values {
  // Without a championship or a table the members below fall back one by one: texts and numbers to
  // null, the two flags to null instead of false, and the source status to 'none'.
  const standings = championship?.standings && standingsOnAir(championship.standings);
  const sheetState = textOrNull(championship?.sheetSource?.state) ?? 'none';
  return {
    championshipName: textOrNull(standings?.name),
    championshipPhase: standings?.phase ?? null,
    championshipStageLabel: textOrNull(standings?.currentStageLabel),
    championshipCutLine: finiteOrNull(standings?.cutLine),
    championshipProjected: standings ? standings.projected === true : null,
    championshipExternal: standings ? standings.external === true : null,
    championshipSourceStatus: sheetState,
    championshipSourceStale: sheetState === 'stale',
  };
}

/** From `fromRank` on, counted over the rows that the class leaves. */
export function championshipOrderCustIds(
  standings: Standings | null | undefined,
  { order, carClass, fromRank }: Omit<ChampionshipListSource, 'type'>,
): number[] {
  // A rank of 0 means not ranked yet; it becomes null here, and the driver is then left out of the
  // list.
  const rankOf = (row: DriverStandingsRow) =>
    positiveOrNull(order === 'projected' ? row.projectedRank : row.confirmedRank);
  // Those who share a rank stand as in the table.
  const drivers = standings?.drivers ?? [];
  // `toSorted` copies, so the payload keeps its own order. The order chosen here decides between
  // equal ranks, because the later sort by rank is stable.
  const known = order === 'projected' ? drivers : drivers.toSorted(byPlaceBeforeRace);
  const ranked = known.flatMap((row) => {
    const rank = rankOf(row);
    return rank !== null && (!carClass || classOf(row) === carClass) ? [{ rank, custId: row.custId }] : [];
  });
  // Rows to skip, counted from 1: 2.7 gives 1, while 0, a negative number or no value gives 0. It
  // must be applied after the class filter and the sort, since it counts places in the finished
  // list.
  const skipped = Math.max(0, Math.floor(finiteOrNull(fromRank) ?? 1) - 1);
  return ranked
    .sort((a, b) => a.rank - b.rank)
    .slice(skipped)
    .map(({ custId }) => custId);
}

/**
 * Builds the values of all drivers in one go, because the cut, the class ranks and the best points
 * are shared between rows. championshipDriverValues then only looks up one id.
 */
const driverTable = oncePer((standings: Standings): ReadonlyMap<number, Values> => {
  // While every projected total is 0, the line is taken away in a copy. All that depends on the
  // cut must read `cut` and not `standings`, or drivers would be in or out by entry order alone.
  const cut = { ...standings, cutLine: hasPoints(standings, 'projectedPoints') ? standings.cutLine : null };
  const cutPoints = pointsAtCut(cut);
  const classRanks = confirmedClassRanks(standings);
  return new Map(
    [...Map.groupBy(standings.drivers, classOf)].flatMap(([carClass, drivers]) => {
      // Results may come without classes, while the race that runs has some: who isn't in it is compared with all.
      const peers = carClass === '' ? standings.drivers : drivers;
      // Drivers who are out of the playoff are no reference, as their points belong to another
      // stage. For the same reason their own gaps are null further down.
      const confirmedTop = most(peers.filter(isIn), 'confirmedPoints');
      const projectedTop = most(peers.filter(isIn), 'projectedPoints');
      return drivers.map((row): [number, Values] => {
        // They stand beside confirmed points.
        const season = row.beforeRace ?? row;
        const values = {
          rank: positiveOrNull(row.confirmedRank),
          points: pointsTold(row, row.confirmedPoints),
          projectedRank: positiveOrNull(row.projectedRank),
          projectedPoints: pointsTold(row, row.projectedPoints),
          moverDelta: finiteOrNull(moverShown(row)),
          wins: finiteOrNull(season.wins),
          bestFinish: positiveOrNull(season.bestFinish),
          roundsCounted: finiteOrNull(season.roundsCounted),
          droppedPoints: finiteOrNull(season.droppedPoints),
          classRank: finiteOrNull(classRanks.get(row.custId)),
          pointsGapToLeader: isIn(row) ? gap(confirmedTop, row.confirmedPoints) : null,
          pointsGapToNext: isIn(row)
            ? gap(driverAhead(peers, row)?.confirmedPoints, row.confirmedPoints)
            : null,
          projectedGapToLeader: isIn(row) ? gap(projectedTop, row.projectedPoints) : null,
          // Without a line nobody is below it.
          aboveCut: cut.cutLine ? flagOrNull(row.aboveCut) : null,
          advancing: flagOrNull(row.advancing),
          eliminated: flagOrNull(row.eliminated),
          ...cutValues(cut, row, cutPoints),
          displayName: textOrNull(row.displayName),
          carNumber: textOrNull(row.carNumber),
          team: textOrNull(row.team),
          carClass: textOrNull(row.carClass),
          cup: textOrNull(row.cup),
          country: textOrNull(row.country)?.toUpperCase() ?? null,
        };
        // The id is the key, so a second row with the same id would replace the first.
        return [row.custId, values];
      });
    }),
  );
});

/** Before the first race the order is that of the entry list. */
export function hasPoints(
  { drivers }: Pick<Standings, 'drivers'>,
  key: 'confirmedPoints' | 'projectedPoints',
): boolean {
  // Any total other than 0 counts, even a negative one after penalties. An empty table has no
  // points.
  return drivers.some((row) => row[key] !== 0);
}

/** They stand beside confirmed points, too. */
function confirmedClassRanks({ projected, drivers }: Standings): ReadonlyMap<number, number | undefined> {
  // Only drivers with both a class rank and a confirmed place are ranked anew. The others get no
  // entry in a projected table, and their class rank reads as null.
  const known = drivers.filter(({ confirmedRank, classRank }) => classRank && confirmedRank > 0);
  // In a projected table the rows' own class ranks don't go with the confirmed points shown next
  // to them, so they are worked out again from the confirmed places. Otherwise they are taken as
  // they are.
  const ranked = projected ? withClassRanks(known, ({ confirmedRank }) => confirmedRank) : drivers;
  return new Map(ranked.map(({ custId, classRank }) => [custId, classRank]));
}

/**
 * The order of the checks matters: the place is compared with the line before `eliminated` is
 * looked at. With a line of 10, place 9 is 'in', place 10 is 'onCut' and place 12 is 'out'; only
 * the last one lacks points.
 */
function cutValues({ cutLine, projected }: Standings, row: DriverStandingsRow, pointsThere: number | null) {
  if (!cutLine || cutLine <= 0) return { cutStatus: 'none', pointsToCut: null };
  if (row.rank <= cutLine) return { cutStatus: row.rank === cutLine ? 'onCut' : 'in', pointsToCut: 0 };
  if (!isIn(row)) return { cutStatus: 'out', pointsToCut: null };
  // Has to be the same kind of points as in pointsAtCut, or the difference would mix projected and
  // confirmed totals.
  const points = projected ? row.projectedPoints : row.confirmedPoints;
  return { cutStatus: 'out', pointsToCut: pointsThere === null ? 0 : gap(pointsThere, points) };
}

function pointsAtCut({ cutLine, projected, drivers }: Standings): number | null {
  const row = cutLine ? rowAtCut(drivers, cutLine) : null;
  return finiteOrNull(projected ? row?.projectedPoints : row?.confirmedPoints);
}

/**
 * Finds the nearest better confirmed place, whatever the order of the peers. With places 1, 2, 2
 * and 4, the driver in 4 gets the first listed of the two in 2, and those two both get the one in
 * 1, since sharing a place puts nobody ahead. The leader and drivers without a place get null.
 */
function driverAhead(
  peers: readonly DriverStandingsRow[],
  { confirmedRank }: DriverStandingsRow,
): DriverStandingsRow | null {
  let ahead: DriverStandingsRow | null = null;
  for (const peer of peers) {
    if (!(peer.confirmedRank > 0 && peer.confirmedRank < confirmedRank)) continue;
    if (!ahead || peer.confirmedRank > ahead.confirmedRank) ahead = peer;
  }
  return ahead;
}

function most(peers: readonly DriverStandingsRow[], key: 'confirmedPoints' | 'projectedPoints') {
  const points = peers.flatMap((peer) => finiteOrNull(peer[key]) ?? []);
  // `Math.max` of nothing is -Infinity, which must not reach a graphic.
  return points.length > 0 ? Math.max(...points) : null;
}

/** Points that the driver lacks, never below 0. */
function gap(reference: unknown, own: unknown): number | null {
  const points = finiteOrNull(reference);
  const ownPoints = finiteOrNull(own);
  // A missing number on either side gives null, not 0, which would read as level on points. If the
  // one ahead has fewer points, say 30 against 35, the result is 0 and not -5.
  return points === null || ownPoints === null ? null : Math.max(0, exactPoints(points - ownPoints));
}

function pointsTold(row: DriverStandingsRow, points: number): number | null {
  return missedPlayoff(row, points) ? null : finiteOrNull(points);
}

/** Whoever is out of a playoff has the points of an earlier stage. */
const isIn = ({ eliminated }: DriverStandingsRow) => !eliminated;

/**
 * Keeps "not known" (null) apart from a real false.
 */
function flagOrNull(value: unknown): boolean | null {
  return typeof value === 'boolean' ? value : null;
}

/**
 * Drivers without a class share the group '', which driverTable compares with the whole table.
 */
function classOf({ carClass }: DriverStandingsRow): string {
  return carClass ?? '';
}
