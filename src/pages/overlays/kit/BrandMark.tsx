/*
 * Picks what stands for the broadcaster: the league's logo, the mark of the look, or written text.
 * The theme, or a context that overrides it, supplies the brand, and the ground behind the mark
 * decides which variant of a logo is asked for. Those choices end in a list of picture sources for
 * `Picture`, with the series or the league's name as its children.
 */
import './kit.css';
import { use } from 'react';
import { OverlayKeyContext } from '../../core/frame/OverlayKeyContext.ts';
import { BrandMarkContext } from '../../core/logos/BrandMarkContext.ts';
import {
  brandMarkSource,
  hasLightPanels,
  hasLogoPlates,
  leagueLogoSource,
} from '../../core/logos/brandMark.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { nvLogoUrl } from './norvane/nvPictures.ts';
import { SeriesMark } from './norvane/SeriesMark.tsx';
import { norvaneSeriesText } from './norvane/seriesText.ts';
import { Picture } from './Picture.tsx';

interface Props {
  className?: string;
  alt?: string;
  slot?: string;
  /** With it, a league without a logo is written out; else the mark of the look stands for it: mostly the product's. */
  nameClassName?: string;
  /** It stands on a ground that is dark in every theme. */
  onDark?: boolean;
}

/** Whose broadcast it is. */
export function BrandMark({ className, alt, slot, nameClassName, onDark = false }: Props) {
  const overlayKey = use(OverlayKeyContext);
  const override = use(BrandMarkContext);
  const overlayThemeId = useOverlayThemeId();
  const { theme } = useTheme();
  // An override with an empty theme id still falls back to the overlay's theme, whereas its brand
  // replaces the theme's as a whole.
  const themeId = override?.themeId || overlayThemeId;
  const brand = override ? override.brand : theme.brand;

  const isPlated = hasLogoPlates(themeId) && !(overlayKey === 'leaderboard' && slot === 'logo');
  // A plate counts as light even with `onDark`, since the logo then stands on the plate. Under an
  // override the theme's own colours are left out, as they belong to another look.
  const onLight = isPlated || (!onDark && hasLightPanels(themeId, override ? {} : theme.colors));
  const logo = leagueLogoSource(brand, onLight);
  const isNorvane = themeId === 'norvane';
  const ownMark = isNorvane ? nvLogoUrl() : brandMarkSource(null, onLight).src;
  const named = useSceneValue((config) => config.norvaneSeries);
  // Which the look's own cards carry as well.
  const series = isNorvane && nameClassName && norvaneSeriesText(named) ? named : null;
  // Without `nameClassName` both the name and the series stay empty, which keeps the look's own
  // mark among the sources below. With either of them, that mark is dropped, or it would take the
  // place of the text.
  const name = nameClassName ? brand.leagueName?.trim() : '';
  return (
    <Picture
      sources={[logo.isQorMark ? null : logo.src, series || name ? null : ownMark]}
      className={['brand-mark', isPlated && 'is-plated', className].filter(Boolean).join(' ')}
      alt={alt ?? (isNorvane ? 'Norvane' : 'QOR')}
      data-slot={slot}
    >
      <span className={nameClassName} data-slot={slot}>
        {series ? <SeriesMark series={series} className="brand-series" /> : name}
      </span>
    </Picture>
  );
}
