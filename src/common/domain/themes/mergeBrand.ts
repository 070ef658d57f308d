import type { FocusTeam, ThemeBrand } from './state.ts';

/** As a look stores it: null for a logo that is to go. */
export type BrandPatch = {
  readonly [K in keyof ThemeBrand]?: ThemeBrand[K] | null;
};

const inherited = ['teamName', 'teamColor'] as const;
const logos = ['leagueLogo', 'teamLogo', 'leagueLogoOnLight', 'leagueMark'] as const;
const clearable = [
  'leagueName',
  'leagueShortName',
  'season',
  'website',
  'placeGainColor',
  'placeLossColor',
] as const;

const image = /^data:image\/(?:png|jpeg|webp|svg\+xml);base64,[a-z\d+/]+={0,2}$/i;

/** The brand on air with a look's brand laid over it. What the look doesn't say stays, what it empties goes. */
export function mergeBrand(current: BrandPatch | undefined, patch: BrandPatch | undefined): ThemeBrand {
  const merged: Record<string, string> = {};
  const keep = (key: string, value: unknown) => {
    if (typeof value === 'string' && value !== '') merged[key] = value;
  };
  for (const key of inherited) keep(key, patch?.[key] || current?.[key]);
  for (const key of clearable) keep(key, patch?.[key] ?? current?.[key]);
  for (const key of logos) {
    if (patch?.[key] === null) continue;
    keep(key, [patch?.[key], current?.[key]].find(isBrandImage));
  }
  return { ...merged, focusTeam: mergeFocus(current, patch) };
}

function isBrandImage(value: unknown): boolean {
  return typeof value === 'string' && image.test(value);
}

function mergeFocus(current: BrandPatch | undefined, patch: BrandPatch | undefined): FocusTeam | null {
  const focus = patch?.focusTeam === undefined ? current?.focusTeam : patch.focusTeam;
  return focus && Object.keys(focus).length > 0 ? { ...focus } : null;
}
