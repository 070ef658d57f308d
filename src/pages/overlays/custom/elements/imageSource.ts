/*
 * Turns the name of a picture in a design into an address to load. `useImageSource` handles
 * uploaded assets and the series logo, which need the document's assets or live data, and leaves
 * the rest to `brandImage`, which works from the theme alone. An empty string stands for "no
 * picture" throughout.
 */
import { assetPrefix } from '#common/document/format/elements.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { teamLogoUrl } from '../../../core/logos/brandImages.ts';
import { hasLightPanels, leagueLogoSource } from '../../../core/logos/brandMark.ts';
import { useSeriesLogo } from '../../../core/logos/useSeriesLogo.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { assetUrl } from '../look/fillCss.ts';
import type { Assets } from './registry.ts';

/** The picture behind a name such as "asset:1" or "brand:leagueLogo"; empty when there is none now. */
export function useImageSource(source: string | undefined, assets: Assets): string {
  const needsSeries = source === 'series:logo';
  // Hooks can't be skipped, so for other sources it subscribes to no topic and gets 0 as the
  // series.
  const seriesId = useLiveValue(needsSeries ? ['session'] : [], ({ session }) => session?.seriesId ?? 0);
  const seriesLogo = useSeriesLogo(seriesId);
  const { theme } = useTheme();
  const onLight = hasLightPanels(useOverlayThemeId(), theme.colors);
  if (!source) return '';
  if (needsSeries) return seriesLogo ?? '';
  // The part after the prefix is the asset's key; one that isn't found gives no picture.
  if (source.startsWith(assetPrefix)) return assetUrl(source.slice(assetPrefix.length), assets) ?? '';
  return brandImage(source, theme.brand, onLight);
}

/** Of those that the theme names. */
export function brandImage(source: string, brand: ThemeState['brand'], onLight: boolean): string {
  // The league mark falls back to the logo when the brand has none, and an unknown name gives an
  // empty string.
  switch (source) {
    case 'brand:teamLogo':
      return teamLogoUrl(brand) ?? '';
    case 'brand:leagueLogo':
      return leagueLogoSource(brand, onLight).src;
    case 'brand:leagueLogoOnLight':
      return leagueLogoSource(brand, true).src;
    case 'brand:leagueMark':
      return brand.leagueMark ? resolveMediaPath(brand.leagueMark) : leagueLogoSource(brand, onLight).src;
    default:
      return '';
  }
}
