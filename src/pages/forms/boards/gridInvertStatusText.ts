/*
 * Words the state of an inverted grid as one translated sentence. The checks run from worst to
 * best and the first that fits wins: cars out of place, then a grid that doesn't match, then how
 * the inversion became known.
 */
import type { GridCheck } from '#common/domain/live/simState.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { invertText } from './gridSourceText.ts';

/** How the cars on the grid fit the inversion. */
export function gridInvertStatusText(t: Translate, check: GridCheck): string {
  const kind = t(`control.ovf.grid.invert.kind.${check.kind}`);
  const vars = { kind, invert: invertText(t, check.invert) };
  const { outOfPlace, matchesGrid, fromApi, detected, confirmed, onGrid } = check;
  // With outOfPlace at 3 the text gets count 3, whatever the other flags say.
  if (outOfPlace > 0) return t('control.ovf.grid.invert.status.outOfPlace', { ...vars, count: outOfPlace });
  if (!matchesGrid) return t('control.ovf.grid.invert.status.mismatch', vars);
  if (fromApi) return t('control.ovf.grid.invert.status.api', vars);
  if (!detected) return t('control.ovf.grid.invert.status.set', vars);
  return confirmed
    ? t('control.ovf.grid.invert.status.detected', { ...vars, count: onGrid })
    : t('control.ovf.grid.invert.status.pending', { ...vars, count: onGrid });
}
