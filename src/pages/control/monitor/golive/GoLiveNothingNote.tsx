/*
 * Puts a warning with reason and fix over the picture while the picked board is in preview and has
 * nothing to show; in other states it draws nothing.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { type GoLiveKey, type GoLiveStatus, goLiveName } from './goLiveStatus.ts';

/** Lies over the picture when the picked board would show nothing. */
export function GoLiveNothingNote({
  picked,
  status,
}: {
  picked: GoLiveKey | null;
  status: GoLiveStatus | null;
}) {
  const t = useTranslate();
  if (picked === null || status?.state !== 'preview' || !status.nothing) return null;
  // `fix` may be undefined, which React renders as nothing.
  const { reason, fix } = status.nothing;
  return (
    <div className="pgl-nothing" role="status">
      <Banner level="warn" fact={t('control.pgm.golive.nothing', { name: goLiveName(picked, t) })}>
        {reason} {fix}
      </Banner>
    </div>
  );
}
