/*
 * Turns a frozen race into a report, both as data and as Markdown. It first tries to get the
 * official results, then builds the data with or without them, and last writes the Markdown from
 * that same data, so that the two agree. Missing results never stop the report: `enrichment` tells
 * the caller how the attempt ended.
 */
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';
import { fetchOfficialResults } from './officialResults.ts';
import { buildRaceReport, type OfficialResults, type RaceReport, type ReportExtras } from './raceReport.ts';
import { raceReportMarkdown } from './reportMarkdown.ts';

export interface WrittenReport {
  readonly report: { readonly data: RaceReport; readonly markdown: string };
  /** Of the official results: they are in it, they aren't out yet, or they can't be had. */
  readonly enrichment: 'confirmed' | 'pending' | 'unavailable';
}

export interface ReportOptions
  extends Pick<ReportExtras, 'lap' | 'language' | 'gapDecimals' | 'towToDnfSec' | 'imperial' | 'nameOf'> {
  readonly t: Translate;
  /** How often it asks again for official results. */
  readonly retries?: number;
  readonly retryDelayMs?: number;
  /** Cars carry the numbers that viewers know. */
  readonly withAirNumbers?: <T>(told: T) => T;
  /** What race control did in that session; `kept`: with the finish. */
  readonly raceControlLog: (kept: FrozenReport['rulings']) => readonly string[];
  readonly fetchResults?: (subSessionId: number) => Promise<OfficialResults | null>;
}

export async function generateRaceReport(
  frozen: FrozenReport,
  options: ReportOptions,
): Promise<WrittenReport> {
  const { t, retries = 2, retryDelayMs = 4000, raceControlLog, withAirNumbers, ...extras } = options;
  const { fetchResults = (id) => fetchOfficialResults(overlayBaseUrl(), id) } = options;
  let official: OfficialResults | null = null;
  let enrichment: WrittenReport['enrichment'] = 'unavailable';
  // With the default of 2 there are up to three requests and two pauses of 4 s; with 0 there is
  // one request and no pause. An event without a positive number starts at -1, so nothing is asked
  // and it stays `unavailable`.
  for (let left = frozen.subSessionId > 0 ? retries : -1; left >= 0; left--) {
    try {
      official = await fetchResults(frozen.subSessionId);
    } catch {
      // A failure means that asking again won't help, unlike null, which means not yet. It also
      // replaces a `pending` from an earlier round.
      enrichment = 'unavailable';
      break;
    }
    enrichment = official ? 'confirmed' : 'pending';
    if (official) break;
    if (left > 0) await new Promise((resolve) => setTimeout(resolve, retryDelayMs));
  }
  // The numbers are changed before the report is built, so its data and its Markdown both carry
  // them. `frozen` itself is left as it is.
  const cars = withAirNumbers?.(frozen.cars) ?? frozen.cars;
  const data = buildRaceReport(
    { ...frozen, cars },
    { ...extras, official, raceControlLog: raceControlLog(frozen.rulings) },
  );
  return { report: { data, markdown: raceReportMarkdown(data, t) }, enrichment };
}
