/*
 * Picks the part of the config that belongs to the block's id and puts its most telling values
 * into one translated phrase. Blocks that are switched off, or on without any effect to name,
 * share one word. The restart and the steward messages have no switch for the whole block, so
 * their number is always shown.
 */
import type { AutoRaceControlConfig } from '#common/domain/scene/autoRaceControl.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { ConfigBlockDef } from './configRows.ts';

/** What a closed block holds, in a few words. */
export function configSummary(id: ConfigBlockDef['id'], config: AutoRaceControlConfig, t: Translate): string {
  const off = t('control.arc.sum.off');
  switch (id) {
    case 'caution': {
      const { enabled, minCarsInvolved: cars, clusterWindowSec: sec } = config.caution;
      return enabled ? t('control.arc.sum.caution', { cars, sec }) : off;
    }
    case 'pits': {
      const { enabled, closeOnCaution, openAfterSec: sec } = config.pits;
      // Without the closing there is nothing to sum up: `pitOpening` only opens after a `pitclose`
      // of the same caution is done.
      return enabled && closeOnCaution ? t('control.arc.sum.pits', { sec }) : off;
    }
    case 'waveby':
      return config.waveby.enabled ? t('control.arc.sum.waveby', { n: config.waveby.maxPerCaution }) : off;
    case 'penalties': {
      const { enabled, warnPoints, driveThroughPoints, dqPoints } = config.penalties;
      const tiers = { warn: warnPoints, driveThrough: driveThroughPoints, dq: dqPoints };
      // A tier at 0 is left out: 4, 0 and 12 name only the warning with 4 and the disqualification
      // with 12. With all at 0 the block reads as off even when enabled.
      const words = Object.entries(tiers).filter(([, points]) => points > 0);
      if (!enabled || words.length === 0) return off;
      return words.map(([kind, points]) => `${t(`control.arc.kind.${kind}`)} ${points}`).join(', ');
    }
    case 'jumpStart': {
      const { enabled, positionsGained: n } = config.jumpStart;
      return enabled ? t('control.arc.sum.jumpStart', { n }) : off;
    }
    case 'scheduler': {
      const kinds = Object.entries(config.scheduler).filter(([, { enabled }]) => enabled);
      // No active kind joins to an empty string, which falls through to the word for off.
      return kinds.map(([kind]) => t(`control.arc.cfg.scheduler.${kind}`)).join(', ') || off;
    }
    case 'restart':
      return t('control.arc.sum.restart', { n: config.restart.lineupAfterPaceLaps });
    case 'stewardMessages':
      return t('control.arc.sum.stewardMessages', { sec: config.stewardMessages.dwellSec });
  }
}
