import { themeSponsorImages } from '../../themes/lookup.ts';
import type { SceneConfig } from '../sceneConfig.ts';
import type { Partner } from './partners.ts';

export type StrapLogo = Pick<Partner, 'logo' | 'bay'>;

/** What takes turns in the sponsor strap: its own pictures, else those of the theme, else the partners' logos. */
export function strapLogos(
  { sponsors, partners }: Pick<SceneConfig, 'sponsors' | 'partners'>,
  themeId: string,
): readonly StrapLogo[] {
  const images = [sponsors.images, themeSponsorImages(themeId)].find(({ length }) => length > 0);
  if (images) return images.map((logo) => ({ logo }));
  return partners.flatMap(({ logo, bay }) => (logo.trim() ? { logo: logo.trim(), ...(bay && { bay }) } : []));
}
