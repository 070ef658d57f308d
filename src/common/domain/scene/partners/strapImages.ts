import { themeSponsorImages } from '../../themes/lookup.ts';
import type { SceneConfig } from '../sceneConfig.ts';

/** What takes turns in the sponsor strap: its own pictures, else those of the theme, else the partners' logos. */
export function strapImages(
  { sponsors, partners }: Pick<SceneConfig, 'sponsors' | 'partners'>,
  themeId: string,
): readonly string[] {
  const ofPartners = () => partners.map(({ logo }) => logo.trim()).filter(Boolean);
  return [sponsors.images, themeSponsorImages(themeId)].find(({ length }) => length > 0) ?? ofPartners();
}
