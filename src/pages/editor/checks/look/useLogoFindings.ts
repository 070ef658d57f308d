import { useMemo } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { hasLightPanels, hasLogoPlates, leagueLogoSource } from '../../../core/logos/brandMark.ts';
import type { PreflightFinding } from '../findings.ts';
import { useAnalyses } from '../images/useImageContrast.ts';

/** Of the logo's width or height: a smaller part is an ornament. */
const LOST = 0.2;

/** The league's logo on the plates of the look: a dark word is lost on dark ones. */
export function useLogoFindings({ brand, colors, themeId }: ThemeState): readonly PreflightFinding[] {
  const isLight = hasLightPanels(themeId, colors);
  const logos = [isLight, isLight || hasLogoPlates(themeId)].flatMap((onLight) => {
    const { src, isQorMark } = leagueLogoSource(brand, onLight);
    return isQorMark ? [] : [{ src, ground: onLight ? 'light' : 'dark' } as const];
  });
  const analyses = useAnalyses(logos.map(({ src }) => src));
  const isLost = logos.some(({ src, ground }) => {
    const logo = analyses?.get(src);
    return logo?.isCutOut === true && logo.lostOn[ground] >= LOST;
  });
  return useMemo(
    () =>
      isLost
        ? [
            {
              id: 'logo-lost',
              check: 'contrast',
              category: 'layout',
              severity: 'advisory',
              text: { key: 'control.te.preflight.logoLost' },
              onAir: { key: 'control.te.check.air.logoLost' },
              place: { kind: 'theme' },
            },
          ]
        : [],
    [isLost],
  );
}
