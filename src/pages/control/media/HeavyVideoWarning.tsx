/*
 * Turns the warnings of an upload into up to two banners, which are decided independently, and
 * shows nothing while there are none.
 */
import '../../core/texts/uploads/uploadTexts.ts';
import type { UploadWarnings } from '../../core/server/classifyUploadVideo.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';

interface Props {
  warnings: UploadWarnings | null;
  /**
   * Null while the free space isn't known: the low disk banner is then left out, since its text
   * needs the number.
   */
  freeBytes: number | null;
}

/** After an upload: what may go wrong with the video, or with the next one. */
export function HeavyVideoWarning({ warnings, freeBytes }: Props) {
  const t = useTranslate();
  // Without a help page this is false, and the banner appears without a button.
  const help = hasControlPage('help') && (
    <Button onClick={() => openControlPage('help', 'heavy-videos')}>{t('control.upload.heavyHelp')}</Button>
  );
  return (
    <>
      {warnings?.heavy && <Banner level="warn" fact={t('control.upload.heavy')} actions={help} />}
      {warnings?.lowDisk && freeBytes !== null && (
        <Banner level="warn" fact={t('control.upload.lowDisk', { free: { bytes: freeBytes } })} />
      )}
    </>
  );
}
