import { uploadLimits } from '#common/domain/uploadLimits.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { ArtCheck } from './artImport.ts';
import '../towerFormTexts.ts';

/** What is wrong with a picture, before it is sent. */
export function artFaultText(t: Translate, check: ArtCheck): string {
  const { minSide: min, maxSide: max } = uploadLimits.numberArt;
  const { w, h } = check.state === 'dims' ? check : { w: 0, h: 0 };
  return t(`control.pylonArt.err.${check.state}`, { w, h, min, max });
}

export const STORAGE_FULL = 507;

/** Why the service hasn't stored it. */
export function artRefusalText(
  t: Translate,
  { status, error }: { readonly status: number | null; readonly error: string },
): string {
  if (status === STORAGE_FULL) return t('control.pylonArt.full');
  return t('control.pylonArt.failed', { error });
}
