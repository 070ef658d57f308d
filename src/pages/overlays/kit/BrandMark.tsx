import './kit.css';
import { use } from 'react';
import { OverlayKeyContext } from '../../core/frame/OverlayKeyContext.ts';
import { BrandMarkContext } from '../../core/logos/BrandMarkContext.ts';
import { brandMarkSource, hasLightPanels } from '../../core/logos/brandMark.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Picture } from './Picture.tsx';

interface Props {
  className?: string;
  alt?: string;
  slot?: string;
  /** With it, a league without a logo is written out; else the product's own mark stands for it. */
  nameClassName?: string;
  /** It stands on a ground that is dark in every theme. */
  onDark?: boolean;
}

/** Whose broadcast it is. */
export function BrandMark({ className, alt = 'QOR', slot, nameClassName, onDark = false }: Props) {
  const overlayKey = use(OverlayKeyContext);
  const override = use(BrandMarkContext);
  const overlayThemeId = useOverlayThemeId();
  const { theme } = useTheme();
  const themeId = override?.themeId || overlayThemeId;
  const brand = override ? override.brand : theme.brand;

  // Its panels are navy, as many a logo is; only the tower's head leaves the plate out.
  const isPlated = themeId === 'drovan' && !(overlayKey === 'leaderboard' && slot === 'logo');
  const onLight = isPlated || (!onDark && hasLightPanels(themeId));
  const logo = brandMarkSource((onLight && brand.leagueLogoOnLight) || brand.leagueLogo, onLight);
  const ownMark = brandMarkSource(null, onLight);
  const name = nameClassName ? brand.leagueName?.trim() : '';
  return (
    <Picture
      sources={name ? [logo.isQorMark ? null : logo.src] : [logo.src, ownMark.src]}
      className={['brand-mark', isPlated && 'is-plated', className].filter(Boolean).join(' ')}
      alt={alt}
      data-slot={slot}
    >
      <span className={nameClassName} data-slot={slot}>
        {name}
      </span>
    </Picture>
  );
}
