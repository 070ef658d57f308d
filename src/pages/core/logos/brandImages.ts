// The logos that a theme carries.
import type { ThemeBrand, ThemeState } from '#common/domain/themes/state.ts';
import { resolveMediaPath } from '../server/serverAddress.ts';

/**
 * Null, undefined and an empty string all end as null, so callers have one case to check.
 */
export function brandImageUrl(stored: string | null | undefined): string | null {
  return stored ? resolveMediaPath(stored) : null;
}

export function teamLogoUrl(brand: Pick<ThemeBrand, 'teamLogo'>): string | null {
  return brandImageUrl(brand.teamLogo);
}

export interface BrandImage {
  readonly src: string;
  readonly width: number;
  readonly height: number;
}

/** The logo behind "brand:leagueLogo" or "brand:teamLogo" with its own size; null when there is none. */
export async function resolveBrandImage(
  source: string,
  { brand }: Pick<ThemeState, 'brand'>,
): Promise<BrandImage | null> {
  // Any other source finds nothing here and ends as null, just as a logo that the theme lacks.
  const logos: Readonly<Record<string, string | undefined>> = {
    'brand:leagueLogo': brand.leagueLogo,
    'brand:teamLogo': brand.teamLogo,
  };
  const src = brandImageUrl(logos[source]);
  if (!src) return null;
  const image = new Image();
  image.src = src;
  // The natural size is known only once the picture has loaded. One that fails to load or decode
  // gives null instead of a rejection, so callers need no catch.
  return image.decode().then(
    () => ({ src, width: image.naturalWidth, height: image.naturalHeight }),
    () => null,
  );
}
