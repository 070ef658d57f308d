/*
 * Warns when the chosen theme id can't be found, and names both that id and the recommended theme.
 * The operator can go to the theme settings or close the warning, which holds for this one id.
 */
import { useState } from 'react';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { openControlPage } from '../../../core/windows/controlNavigation.ts';
import './bannerTexts.ts';

/** After going back from a newer version: its theme is kept for later, but another stands in on air. */
export function ThemeMissingBanner() {
  const t = useTranslate();
  const { themeId } = useTheme().theme;
  const [closed, setClosed] = useState<string | null>(null);
  // The id is looked up again on each render, so choosing a theme that exists removes the warning
  // without any click here. An older name that findTheme still resolves doesn't count as missing.
  if (!themeId || findTheme(themeId) || themeId === closed) return null;
  return (
    <Banner
      lane
      alert
      level="warn"
      fact={t('control.cp.themeMissing', { theme: themeId, shown: findTheme(recommendedTheme)?.name ?? '' })}
      actions={
        <>
          <Button size="s" onClick={() => openControlPage('settings', 'themes')}>
            {t('control.cp.themeMissing.choose')}
          </Button>
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.cp.staleBanner.close')}
            onClick={() => setClosed(themeId)}
          />
        </>
      }
    />
  );
}
