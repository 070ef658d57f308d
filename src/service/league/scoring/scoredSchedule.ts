/*
 * Switches the schedule graphic between the service's rounds and the operator's own. The scene
 * config holds all the state: flags tell where the shown rounds come from, and manualRounds keeps
 * the operator's while the service's are on show. Calling it again with the same schedule changes
 * nothing.
 */
import isEqual from 'fast-deep-equal';
import { leagueSchedule } from '#common/domain/scene/leagueSchedule.ts';
import { read } from '#common/domain/scene/section.ts';
import type { Log } from '../../lib/log.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { YazrekLayer } from './standingsPoller.ts';

/** Puts the service's calendar on the graphic; null gives the operator's own rounds back. */
export function showScoredSchedule(
  { hub }: Pick<AppRuntime, 'hub'>,
  schedule: YazrekLayer['schedule'],
  log: Pick<Log, 'info'>,
): void {
  const before = hub.meta.sceneConfig.leagueSchedule;
  if (!schedule) {
    // Rounds from another source aren't ours to take away.
    if (!before.fromYazrek) return;
    const rounds = before.manualRounds;
    hub.setSceneConfig({ leagueSchedule: { rounds, manualRounds: [], fromYazrek: false } });
    log.info(`[runtime] yazrek: schedule → operator's own (${rounds.length} rounds)`);
    return;
  }
  // Read through the field first, so that the comparison below sees rounds in the form in which
  // they are stored.
  const rounds = read(leagueSchedule.fields.rounds, schedule.rounds);
  if (before.fromYazrek && !before.fromLeague && isEqual(rounds, before.rounds)) return;
  // Only rounds of the operator's own are put aside. On a second call the shown ones are the
  // service's, and saving them would lose the operator's for good.
  const isOwn = !before.fromYazrek && !before.fromLeague && !before.fromSheet;
  hub.setSceneConfig({
    leagueSchedule: {
      rounds,
      fromYazrek: true,
      fromSheet: false,
      fromLeague: null,
      ...(isOwn && { manualRounds: before.rounds }),
      ...(schedule.hasClasses && !before.extraLabel && { extraLabel: 'Classes' }),
    },
  });
  log.info(`[runtime] yazrek: schedule ← Yazrek (${rounds.length} rounds)`);
}
