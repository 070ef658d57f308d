import { themeLimits } from '#common/document/theme/validateThemeDoc.ts';

/** Twice as large as any graphic shows it; px, and letters of its address. */
export const leagueLogoSize = { maxW: 1200, maxH: 800, maxBytes: themeLimits.leagueLogo } as const;
