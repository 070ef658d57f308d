// Tries a series before it goes on air: does the service answer, and do its points agree with what stands on the boards?
import type { DiagnoseReport, Probe } from '#common/domain/bridge/scoring.ts';
import { defaultPointsRules, emptyChampionshipStore } from '#common/domain/league/points.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { recordOf } from '../hosted/fields.ts';
import { describeError } from './discoverSeries.ts';
import { mapYazrekRoster } from './mapRoster.ts';
import { mapYazrekClassTable, pointsFromYazrekSeason } from './mapSeason.ts';
import { createDriverIds, filled, finite, present } from './replyFields.ts';
import { driverResults, standingsToChampionship } from './standingsToChampionship.ts';
import type { YazrekClient } from './yazrekClient.ts';

/**
 * Caps the duplicate names and the mismatches in the report. The counts are taken from the uncut
 * lists.
 */
const LISTED = 5;
/** Points have two decimals at most. */
const TOLERANCE = 0.005;

/**
 * Gathers three replies, turns the standings into a championship by the usual mapping, and
 * compares the points the boards would show with the totals in the reply. Only the standings are
 * essential: without the roster or the season the comparison still runs, on default points rules.
 */
export async function diagnoseSeries(
  client: Pick<YazrekClient, 'getStandings' | 'getRosters' | 'getSeason'>,
  seriesId: string,
  seasonId = 'current',
): Promise<DiagnoseReport> {
  // A failing request ends up inside its probe and doesn't throw, so the later questions are still
  // asked.
  const standings = await probe(() => client.getStandings(seriesId, seasonId, ['Driver'], ['Overall']));
  const rosters = await probe(() => client.getRosters(seriesId, seasonId));
  const season = await probe(() => client.getSeason(seriesId, seasonId));
  const roster = rosters.reply && mapYazrekRoster(rosters.reply);
  const table = season.reply && mapYazrekClassTable(season.reply);
  const about = recordOf(season.reply?.season);
  // Starts as the report for the worst case. The later returns spread it and overwrite the verdict
  // and the counts.
  const report: DiagnoseReport = {
    verdict: 'unreachable',
    standings: standings.probe,
    rosters: rosters.probe,
    season: season.probe,
    ...present({
      seriesName: filled(rosters.reply?.seriesName) ?? filled(recordOf(rosters.reply?.series).name),
      seasonName: table?.seasonName,
    }),
    scoredRaces: finite(about.completedRaces) ?? null,
    scheduledRaces: finite(about.scheduledRaces) ?? null,
    seasonHasStandings: flag(about.hasStandings),
    isMultiClass: flag(about.isMultiClass),
    isTeam: flag(about.isTeam),
    hasDivisions: flag(about.hasDivisions),
    rosterCount: roster?.rows.size ?? 0,
    classCount: table?.classes.length ?? 0,
    driverCount: 0,
    unmatchedCount: 0,
    duplicateCount: 0,
    duplicateNames: [],
    matched: 0,
    uncheckedCount: 0,
    mismatches: [],
  };
  // Leaves after all three probes, so the report still tells whether rosters and season did
  // answer.
  if (!standings.reply) return report;

  const { store, skipped } = standingsToChampionship(
    {
      standings: standings.reply,
      points: season.reply ? pointsFromYazrekSeason(season.reply) : { ...defaultPointsRules(), dropWorst: 0 },
      ...(roster && { roster: roster.rows }),
    },
    emptyChampionshipStore(),
  );
  // Whatever was skipped for another reason than a duplicate had no usable id. Skips of badId,
  // noId and duplicate give duplicateCount 1 and unmatchedCount 2.
  const duplicates = skipped.filter(({ reason }) => reason === 'duplicate');
  const counted = {
    ...report,
    driverCount: store.config.entries.length,
    duplicateCount: duplicates.length,
    duplicateNames: duplicates.flatMap(({ name }) => name ?? []).slice(0, LISTED),
    unmatchedCount: skipped.length - duplicates.length,
  };
  // The service answered, but no driver could be taken from it. Without this step the empty
  // comparison would end as a pass.
  if (counted.driverCount === 0) return { ...counted, verdict: 'empty' };

  const totals = serviceTotals(standings.reply);
  const { drivers } = championshipStandings(store.config, store.rounds, null, new Map());
  const compared = drivers.map(({ custId, displayName, confirmedPoints }) => ({
    name: displayName || String(custId),
    custId,
    yazrek: totals.get(custId),
    qor: confirmedPoints,
  }));
  // A driver without a total in the reply can't be compared. He leaves here and is counted in
  // uncheckedCount, which doesn't change the verdict.
  const checked = compared.flatMap(({ yazrek, ...row }) =>
    yazrek === undefined ? [] : [{ ...row, yazrek }],
  );
  // Sums of decimals are inexact: 0.1 + 2.7 against 2.8 differs by far less than 0.005 and agrees,
  // while a difference of 0.01 is a mismatch.
  const mismatches = checked.filter(({ yazrek, qor }) => Math.abs(yazrek - qor) >= TOLERANCE);
  return {
    ...counted,
    verdict: mismatches.length > 0 ? 'mismatch' : 'pass',
    matched: checked.length - mismatches.length,
    uncheckedCount: compared.length - checked.length,
    mismatches: mismatches.slice(0, LISTED),
  };
}

/**
 * Turns a rejected request into a value. The reply is there only when the probe is ok.
 */
async function probe(ask: () => Promise<Fields>): Promise<{ probe: Probe; reply?: Fields }> {
  try {
    return { reply: await ask(), probe: { ok: true, error: null, errorCode: null } };
  } catch (error) {
    return { probe: { ok: false, ...describeError(error) } };
  }
}

/** The first result of a driver counts, as in the championship. */
function serviceTotals(reply: Fields): Map<number, number> {
  const ids = createDriverIds();
  return new Map(
    driverResults(reply).flatMap(({ driver, totalPoints }): [number, number][] => {
      // Takes the id before looking at the total, so a first row without points still uses up its
      // driver and a later row can't stand in for it.
      const custId = ids.take(driver);
      const total = finite(totalPoints);
      return custId === null || total === undefined ? [] : [[custId, total]];
    }),
  );
}

/**
 * Null means that the service didn't say, which is not the same as false.
 */
const flag = (value: unknown) => (typeof value === 'boolean' ? value : null);
