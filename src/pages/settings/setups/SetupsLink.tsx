import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import '../settingsTexts.ts';
import './setupTexts.ts';

/** Who runs several leagues looks for their set-ups here; they stand under "Appearance", for they change the look too. */
export function SetupsLink() {
  const t = useTranslate();
  const title = t('control.settings.nav.broadcastProfiles');
  return (
    <Line size="l" label={title} hint={t('control.settings.seriesProfiles.intro')}>
      <Button onClick={() => openControlPage('settings', 'appearance', title)}>
        {t('control.settings.seriesProfiles.list.label')}
      </Button>
    </Line>
  );
}
