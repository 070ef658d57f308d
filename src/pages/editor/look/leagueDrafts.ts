// Which league a look was made for. It remembers the league as what it was derived from.
import type { SeriesProfile } from '#common/domain/settings.ts';
import type { CustomTheme, ThemeSource } from '../state/look.ts';

const prefix = 'league:';

/** The league's id; null for looks of no league. */
export function leagueOfLook({ derivedFrom }: Pick<CustomTheme, 'derivedFrom'>): string | null {
  const source = derivedFrom?.sourceId;
  return source?.startsWith(prefix) ? source.slice(prefix.length) : null;
}

/** A new look of the league begins from what its set-up keeps; null for a set-up of no league. */
export function leagueLookSource({ league, theme }: SeriesProfile): ThemeSource | null {
  if (!league) return null;
  const { themeId: base, customThemeId: _own, controlMode: _window, ...look } = theme;
  return { kind: 'custom', theme: { ...look, id: prefix + league.id, name: league.name, base } };
}
