// Writes the drivers of a league's season into the roster tab of its spreadsheet, once the operator has seen the plan.
import type { RosterExportOutcome, RosterExportPreview } from '#common/domain/bridge/championships.ts';
import {
  planRosterSheetWrite,
  type RosterSheetPlan,
  type SeasonEntry,
} from '#common/league/points/rosterSheetPlan.ts';
import type { ChampionshipConfig, CloudSeasonLink } from '#common/league/points/types.ts';
import { SCRIPT_OUTDATED, type SheetClient } from '../../document/sheets/sheetClient.ts';
import type { Log } from '../../lib/log.ts';
import { sheetBindingKey, sheetLinkOf } from './sheetBinding.ts';

/**
 * configOf and tokenOf are asked on each call, so a new link or password counts from the next call
 * on.
 */
export interface RosterExportOptions {
  client: Pick<SheetClient, 'fetchSheetRoster' | 'postSheetRosterUpsert'>;
  configOf(championshipId: string): ChampionshipConfig | undefined;
  tokenOf(championshipId: string): string;
  readSeason(
    link: CloudSeasonLink,
  ): Promise<{ ok: true; name: string; entries: SeasonEntry[] } | { ok: false; error: string }>;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
}

/**
 * preview reads season and sheet and keeps the plan it returns; write sends that kept plan, never
 * a newly made one; lastOutcome tells how the last write to a sheet ended. Both maps live in
 * memory, so after a restart a write needs a new preview.
 */
export function createRosterExport(options: RosterExportOptions) {
  const { client, configOf, tokenOf, readSeason, log, now = Date.now } = options;
  /** By championship: what the operator has seen, and for which sheet and season. */
  const shown = new Map<string, { plan: RosterSheetPlan; key: string; seasonId: string }>();
  // By sheetBindingKey, so a championship that is tied to another sheet doesn't show the outcome
  // of the former one.
  const outcomes = new Map<string, RosterExportOutcome>();

  // Sends the kept plan if the fingerprint names it and neither sheet nor season has changed since
  // the preview; otherwise the answer is stale and the plan stays.
  async function write(
    id: string,
    fingerprint: string,
  ): Promise<Omit<RosterExportOutcome, 'at' | 'seasonId'>> {
    const config = configOf(id);
    const link = sheetLinkOf(config);
    const none = { added: 0, changed: 0 };
    if (!link) return { result: 'failed', ...none, reason: 'no-sheet' };
    // Without a preview all three are undefined, which ends as stale below.
    const { plan, key, seasonId } = shown.get(id) ?? {};
    const isCurrent = key === sheetBindingKey(id, link) && seasonId === config?.cloudSeason?.seasonId;
    if (!plan || !isCurrent || plan.fingerprint !== fingerprint) return { result: 'stale', ...none };
    // Taken out before the request: a second call during the await finds no plan and can't write
    // the same rows again. After a failure, too, the operator has to look at a new preview.
    shown.delete(id);
    if (!plan.hasWrites) return { result: 'nothing', ...none };
    const answer = await client.postSheetRosterUpsert(link, tokenOf(id), plan);
    if (answer.ok) {
      const { added, updated } = answer;
      // A driver with several changed cells is logged once.
      const drivers = new Set([...plan.adds, ...plan.updates].map(({ custId }) => custId));
      log.info(
        `roster export: wrote ${added} row(s), ${updated} cell(s) for championship ${id}, season ${seasonId}; custIds ${[...drivers].join(',')}`,
      );
      return { result: 'written', added, changed: updated };
    }
    log.warn(`roster export: write refused (${answer.error})`);
    // Here the sheet itself has changed since the preview, which the checks above can't see.
    if (answer.error === 'stale') return { result: 'stale', ...none };
    if (answer.error === SCRIPT_OUTDATED) return { result: 'script-outdated', ...none };
    return { result: 'failed', ...none, reason: reasonOf(answer.error) };
  }

  return {
    async preview(id: string): Promise<RosterExportPreview> {
      const config = configOf(id);
      const link = sheetLinkOf(config);
      const season = config?.cloudSeason;
      if (!link) return { ok: false, reason: 'no-sheet' };
      if (!season) return { ok: false, reason: 'not-linked' };
      // Read side by side to save time. When both fail, the season's error is the one reported.
      const [pulled, sheet] = await Promise.all([
        readSeason(season),
        client.fetchSheetRoster(link, tokenOf(id)),
      ]);
      if (!pulled.ok) {
        log.warn(`roster export: season read failed (${pulled.error})`);
        return { ok: false, reason: 'season-unavailable', detail: pulled.error };
      }
      if (!sheet.ok) {
        log.warn(`roster export: sheet read failed (${sheet.error})`);
        return { ok: false, reason: reasonOf(sheet.error) };
      }
      const plan = planRosterSheetWrite(pulled.entries, sheet.read);
      // Replaces the plan of an earlier preview, whose fingerprint then no longer counts unless it
      // is the same. A preview that fails before this line leaves the earlier plan in place. The
      // key comes from the link that was read, even if the championship was tied to another sheet
      // meanwhile.
      shown.set(id, { plan, key: sheetBindingKey(id, link), seasonId: season.seasonId });
      return { ok: true, seasonName: pulled.name || season.seasonName || '', plan };
    },

    async write(id: string, fingerprint: string): Promise<RosterExportOutcome> {
      const config = configOf(id);
      const link = sheetLinkOf(config);
      const seasonId = config?.cloudSeason?.seasonId ?? '';
      // Link and season are taken before the await, so the outcome is filed under the sheet it
      // belongs to. Stale and failed writes are kept as well; without a link there is no key to
      // keep them under.
      const outcome = { ...(await write(id, fingerprint)), at: now(), seasonId };
      if (link) outcomes.set(sheetBindingKey(id, link), outcome);
      return outcome;
    },

    lastOutcome: (id: string, link: { url: string; sheet: string }) =>
      outcomes.get(sheetBindingKey(id, link)),
  };
}

/** As the pages have words for it. */
function reasonOf(error: string): string {
  if (error === SCRIPT_OUTDATED) return 'script-outdated';
  if (error === 'timeout') return error;
  // Looks for a part of the word in any letter case, so "Unauthorized" matches too. Other errors
  // become sheet-unavailable.
  return /unauthor/i.test(error) ? 'unauthorized' : 'sheet-unavailable';
}
