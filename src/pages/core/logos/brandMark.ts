import { findTheme } from '#common/domain/themes/lookup.ts';
import { pageAssetUrl, resolveMediaPath } from '../server/serverAddress.ts';

export interface BrandMarkSource {
  src: string;
  /** The product's own mark, where no league has put its logo. */
  isQorMark: boolean;
}

/** `onLight`: the mark stands on a light ground. */
export function brandMarkSource(leagueLogo: string | null | undefined, onLight: boolean): BrandMarkSource {
  if (leagueLogo) return { src: resolveMediaPath(leagueLogo), isQorMark: false };
  return { src: pageAssetUrl(onLight ? 'brand/qor-dark.svg' : 'brand/qor.svg'), isQorMark: true };
}

/** Empty for a theme that isn't built in. */
export function themeDisplayName(themeId: string): string {
  return findTheme(themeId)?.name ?? '';
}

export function hasLightPanels(themeId: string): boolean {
  const panel = findTheme(themeId)?.colors.panel ?? '#000000';
  return Number.parseInt(panel.slice(1, 3), 16) >= 128;
}
