// The league's calendar on air, as its spreadsheet has it.
import isEqual from 'fast-deep-equal';
import { leagueSchedule } from '#common/domain/scene/leagueSchedule.ts';
import { read } from '#common/domain/scene/section.ts';
import type { SheetClient } from '../../document/sheets/sheetClient.ts';
import type { Log } from '../../lib/log.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { createRetryCadence } from '../season/retryCadence.ts';
import type { SheetBinding } from './sheetBinding.ts';

export interface SheetScheduleOptions {
  /**
   * Asked before and after the fetch; the key shows whether it is still the same sheet.
   */
  client: Pick<SheetClient, 'fetchSheetSchedule'>;
  /** The sheet that has the say; null without one, or while a scoring service gives the calendar. */
  source(): { link: SheetBinding; key: string; token: string } | null;
  log: Pick<Log, 'info'>;
  now?: () => number;
}

/**
 * Each poll may ask the sheet, if the cadence finds it due, and puts a changed calendar on air.
 */
export function createSheetSchedule({ client, source, log, now = Date.now }: SheetScheduleOptions) {
  const cadence = createRetryCadence();

  /** The operator's own rounds come back. */
  function giveBack({ hub }: Pick<AppRuntime, 'hub'>) {
    // Does nothing unless the rounds on air came from the sheet, so it may be called on each poll.
    const { fromSheet, manualRounds } = hub.meta.sceneConfig.leagueSchedule;
    if (!fromSheet) return;
    // With no rounds put aside this is false, which spreads to nothing: only the flag changes.
    const own = manualRounds.length > 0 && { rounds: manualRounds, manualRounds: [] };
    hub.setSceneConfig({ leagueSchedule: { fromSheet: false, ...own } });
  }

  return {
    async poll(runtime: Pick<AppRuntime, 'hub'>): Promise<void> {
      const { hub } = runtime;
      const before = hub.meta.sceneConfig.leagueSchedule;
      const asked = source();
      // A calendar from either of these goes first and is left alone, even when no sheet is set.
      if (before.fromLeague || before.fromYazrek) return;
      if (!asked) return giveBack(runtime);
      const { link, key, token } = asked;
      // The cadence counts in milliseconds, so a pollSec of 15 becomes 15000. begin runs only when
      // due has agreed.
      if (!cadence.due(key, link.pollSec * 1000, now()) || !cadence.begin(key, now())) return;
      const answer = await client.fetchSheetSchedule(link.url, token);
      cadence.finish(key, answer.ok, now());
      // Schedule or sheet may have changed during the fetch, and then the answer is dropped. The
      // schedule is compared by identity, which needs the hub to replace the object on a change.
      const isCurrent = hub.meta.sceneConfig.leagueSchedule === before && source()?.key === key;
      if (!answer.ok || !isCurrent) return;
      if (!answer.present) return giveBack(runtime);
      const rounds = read(leagueSchedule.fields.rounds, answer.rounds);
      // An unchanged calendar is neither set nor logged again. Equal rounds of the operator's own
      // still go on, so that the flag gets set.
      if (before.fromSheet && isEqual(rounds, before.rounds)) return;
      // The operator's rounds are put aside only on the switch to the sheet. On later polls
      // before.rounds holds the sheet's rounds, which would overwrite them.
      hub.setSceneConfig({
        leagueSchedule: {
          rounds,
          fromSheet: true,
          ...(!before.fromSheet && { manualRounds: before.rounds }),
        },
      });
      log.info(`[runtime] gsheet: schedule ← sheet (${rounds.length} rounds)`);
    },
  };
}
