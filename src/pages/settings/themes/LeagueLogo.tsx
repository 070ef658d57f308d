import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { LogoLine } from '../../forms/kit/LogoLine.tsx';
import { leagueLogoSize } from '../../forms/kit/leagueLogoSize.ts';
import './themeTexts.ts';

/** The logo on air, whatever the look: looks without one of their own leave it. */
export function LeagueLogo() {
  const t = useTranslate();
  const { theme, setBrand } = useTheme();
  return (
    <LogoLine
      label={t('control.themes.leagueLogo')}
      tip={t('control.themes.leagueLogo.tip')}
      url={theme.brand.leagueLogo}
      limits={leagueLogoSize}
      place="league logo"
      onChange={(leagueLogo) => setBrand({ leagueLogo: leagueLogo ?? undefined })}
    />
  );
}
