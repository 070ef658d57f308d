/*
 * Draws the league's mark through Picture, which gets the sources in order of preference and a
 * text for when none can be shown. Brand and theme come from BrandMarkContext where it is given,
 * else from the current theme.
 */
import './kit.css';
import { use } from 'react';
import { brandMarkSource } from '../../../core/lib/brandMark.ts';
import { BrandMarkContext } from '../../../core/lib/contexts/BrandMarkContext.ts';
import { useOverlayThemeId } from '../../../core/lib/useOverlayThemeId.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Picture } from './Picture.tsx';

interface Props {
  className?: string;
  alt?: string;
  slot?: string;
  /** With it, a league without a logo is written out; else the product's own mark stands for it. */
  nameClassName?: string;
}

/** Whose broadcast it is. */
export function BrandMark({ className, alt = 'QOR', slot, nameClassName }: Props) {
  const override = use(BrandMarkContext);
  const overlayThemeId = useOverlayThemeId();
  const { theme } = useTheme();
  // An override with an empty themeId still supplies the brand; only the theme id is then taken
  // from the overlay.
  const themeId = override?.themeId || overlayThemeId;
  const brand = override ? override.brand : theme.brand;

  const logo = brandMarkSource(themeId, brand.leagueLogo);
  const ownMark = brandMarkSource(themeId, null);
  // A blank name trims to an empty string and counts as none, so the own mark stays in the list of
  // sources.
  const name = nameClassName ? brand.leagueName?.trim() : '';
  return (
    <Picture
      sources={name ? [logo.isQorMark ? null : logo.src] : [logo.src, ownMark.src]}
      className={className ? `brand-mark ${className}` : 'brand-mark'}
      alt={alt}
      data-slot={slot}
    >
      <span className={nameClassName} data-slot={slot}>
        {name}
      </span>
    </Picture>
  );
}
