// Keeps championships in line with the spreadsheets of their leagues.
import isEqual from 'fast-deep-equal';
import { roundsBesideSheet } from '#common/league/points/sheetRounds.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { championshipFromSheet } from '../../document/sheets/championshipFromSheet.ts';
import type { SheetClient } from '../../document/sheets/sheetClient.ts';
import type { SettingsStore } from '../../settings/store.ts';
import { classifyErrorMessage } from '../../shell/account/cloudErrors.ts';
import type { ShowUsage } from '../../shell/usage/showUsage.ts';
import { createRetryCadence } from '../season/retryCadence.ts';
import { ownSheetOf, type SheetBinding, sheetBindingKey, sheetLinkOf } from './sheetBinding.ts';

export interface SheetSyncOptions {
  client: Pick<SheetClient, 'fetchSheetSnapshot'>;
  settings: Pick<SettingsStore, 'getAllChampionships' | 'saveChampionshipById'>;
  tokenOf(championshipId: string): string;
  usage: Pick<ShowUsage, 'trackEvent' | 'noteOutcome'>;
  /** Hands the championships to the race. */
  changed(): void;
  /**
   * The clock is handed in, so that due times can be set without waiting.
   */
  now?: () => number;
}

export type SheetSyncAnswer =
  { ok: true; changed: boolean; drivers: number; rounds: number } | { ok: false; error: string };

export function createSheetSync(options: SheetSyncOptions) {
  const { client, settings, tokenOf, usage, changed, now = Date.now } = options;
  const cadence = createRetryCadence();

  // Fetches one snapshot and saves it only if it passes the checks and differs from what is
  // stored.
  async function read(id: string, link: SheetBinding, store: ChampionshipStore): Promise<SheetSyncAnswer> {
    const answer = await client.fetchSheetSnapshot(link, tokenOf(id));
    // Noted before the checks below, so a sheet that is refused as empty still counts as 'ok'
    // here.
    usage.noteOutcome('sheets', answer.ok ? 'ok' : classifyErrorMessage(answer.error));
    if (!answer.ok) return answer;
    // The fetch took time, and `next` is built from the store as it was before. Saving it over a
    // store that was replaced meanwhile would undo that change.
    if (settings.getAllChampionships()[id] !== store)
      return { ok: false, error: 'championship changed during sync; retry' };
    const { roster, results } = answer.snapshot;
    // A renamed tab reads like this; an ended season keeps its drivers.
    if (roster.length + results.length === 0 && store.config.entries.length > 0)
      return { ok: false, error: 'the sheet is empty; last saved standings retained' };
    const next = championshipFromSheet(answer.snapshot, store);
    // Compared by value: a sheet that says the same neither saves nor calls `changed`, and the
    // stored object stays the same one.
    const isNew = !isEqual([next.config, next.rounds], [store.config, store.rounds]);
    if (isNew) {
      settings.saveChampionshipById(id, next);
      changed();
    }
    return { ok: true, changed: isNew, drivers: next.config.entries.length, rounds: next.rounds.length };
  }

  async function sync(id: string): Promise<SheetSyncAnswer> {
    const store = settings.getAllChampionships()[id];
    if (!store || !sheetLinkOf(store.config)) return { ok: false, error: 'not sheet-backed' };
    // A link that `sheetLinkOf` finds and `ownSheetOf` doesn't is in official mode, hence the two
    // different refusals.
    const link = ownSheetOf(store.config);
    if (!link) return { ok: false, error: 'official mode: standings come from the cloud season' };
    const key = sheetBindingKey(id, link);
    // Returns before the `try`, so a refused second call doesn't finish the run that is still
    // going on.
    if (!cadence.begin(key, now())) return { ok: false, error: 'sync already running' };
    let isDone = false;
    try {
      const answer = await read(id, link, store);
      isDone = answer.ok;
      return answer;
    } catch {
      usage.noteOutcome('sheets', 'other');
      return { ok: false, error: 'sheet sync failed; last saved standings retained' };
    } finally {
      // Reached after each run that began, also after a throw. `isDone` is still false then, which
      // the cadence takes as a failure.
      cadence.finish(key, isDone, now());
    }
  }

  return {
    async sync(id: string): Promise<SheetSyncAnswer> {
      // This is the outer function, not this method. `poll` calls that one directly, so only syncs
      // that were asked for are tracked as events.
      const answer = await sync(id);
      if (answer.ok) usage.trackEvent('sheets_sync', {});
      return answer;
    },
    /** Reads the sheet again when it is due. Rounds that the operator made himself are replaced only when he asks. */
    poll(id: string) {
      const store = settings.getAllChampionships()[id];
      const link = ownSheetOf(store?.config);
      if (!link || !store || roundsBesideSheet(store).length > 0) return;
      // The link counts in seconds, the cadence in milliseconds: a `pollSec` of 30 gives 30000.
      if (cadence.due(sheetBindingKey(id, link), link.pollSec * 1000, now())) void sync(id);
    },
    status: (id: string, link: SheetBinding) => cadence.status(sheetBindingKey(id, link)),
  };
}
