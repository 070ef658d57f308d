/*
 * Puts the origin of the starting grid and the size of its inversion into translated words.
 * gridSourceText settles the session first and then the inversion, and leaves the wording of the
 * places to invertText.
 */
import type { GridInvert } from '#common/domain/scene/grid.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { GridSourceResult } from '../../logic/grid/useGridSource.ts';
import './boardFormTexts.ts';

/** Where the starting grid comes from, as part of a sentence. */
export function gridSourceText(
  t: Translate,
  { picked: session, auto, pickInvert }: Omit<GridSourceResult, 'cars'>,
): string {
  if (session === null) return t(`control.ovf.grid.source.auto.${auto}`);
  // Null means an inversion of unknown size. Without pickInvert the value is undefined, which
  // passes on to the next step.
  if (pickInvert?.places === null) {
    return t(`control.ovf.grid.source.pickedInvertUnknown.${pickInvert.kind}`, { session });
  }
  // No inversion counts as 0 places. Since turning round a single place changes nothing, 0 and 1
  // both read as plain "picked", while 2 or 'all' read as inverted.
  const places = pickInvert?.places ?? 0;
  return places === 'all' || places >= 2
    ? t('control.ovf.grid.source.pickedInverted', { session, invert: invertText(t, places) })
    : t('control.ovf.grid.source.picked', { session });
}

/** "the first 8 places". */
export function invertText(t: Translate, places: Exclude<GridInvert, 'auto'>): string {
  // 'all' has to go first, as what follows compares numbers: 8 gives the text with n 8, and 1
  // gives "none".
  if (places === 'all') return t('control.ovf.grid.invert.text.all');
  return places >= 2
    ? t('control.ovf.grid.invert.text.top', { n: places })
    : t('control.ovf.grid.invert.text.none');
}
