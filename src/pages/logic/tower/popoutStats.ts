// The statistics that can pop out beside the tower: their names, and the one that each look shows by itself.
import { type PopoutStat, popoutKeys } from '#common/domain/columns/surfaces.ts';
import type { Popout, PopoutLook } from '#common/domain/scene/popout.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

export const popoutLabelKeys: Readonly<Record<PopoutStat, string>> = {
  gained: 'overlay.pylonPopout.gained',
  last: 'overlay.pylonPopout.last',
  best: 'overlay.pylonPopout.best',
  avg: 'overlay.popout.avg',
  gap: 'overlay.pylonPopout.gap',
  int: 'overlay.pylonPopout.int',
  stops: 'overlay.pylonPopout.stops',
  stintLaps: 'overlay.pylonPopout.stint',
  compound: 'overlay.pylonPopout.tyre',
  fuel: 'overlay.pylonPopout.fuel',
  pitRoad: 'overlay.pylonPopout.pitRoad',
};

/** A new fastest lap makes viewers ask for everybody's best. */
const DEFAULT_AUTO_STAT: PopoutStat = 'best';

/** These have no room to spare: nothing pops out by itself until the operator picks a statistic. */
const quietLooks: readonly PopoutLook[] = ['pylon', 'openWheel'];

function isPopoutStat(id: string): id is PopoutStat {
  return popoutKeys.some((stat) => stat === id);
}

/** Null for an unknown statistic. */
export function popoutStatLabel(stat: string, t: Translate): string | null {
  return isPopoutStat(stat) ? t(popoutLabelKeys[stat]) : null;
}

export function popoutStatHeading(stat: string, t: Translate): string {
  return popoutStatLabel(stat, t) ?? stat.toUpperCase();
}

/** What pops out at a new fastest lap; null for nothing. */
export function lookAutoStat(
  { auto, autoStat }: Partial<Pick<Popout, 'auto' | 'autoStat'>>,
  look: PopoutLook,
): PopoutStat | null {
  if (!auto) return null;
  return autoStat?.[look] ?? (quietLooks.includes(look) ? null : DEFAULT_AUTO_STAT);
}

/** For graphics that show fewer statistics than the tower: the first of theirs takes the place of one they lack. */
export function withLookAutoStat<P extends Pick<Popout, 'auto' | 'autoStat'>>(
  popout: P,
  look: PopoutLook,
  allowed: readonly string[],
): P {
  const current = lookAutoStat(popout, look);
  const first = allowed.find(isPopoutStat);
  if (!first || (current && allowed.includes(current))) return popout;
  return { ...popout, autoStat: { ...popout.autoStat, [look]: first } };
}
