import { isPacingMode } from '#common/domain/enums.ts';

/** How the field lines up behind the pace car; null while it doesn't. */
export function restartLabelKey(paceMode: number | null | undefined): string | null {
  if (!isPacingMode(paceMode)) return null;
  return paceMode === 0 || paceMode === 2 ? 'overlay.restart.singleFile' : 'overlay.restart.doubleFile';
}
