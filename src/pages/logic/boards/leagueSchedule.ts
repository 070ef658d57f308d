import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

type Schedule = Pick<SceneConfig['leagueSchedule'], 'title' | 'fromLeague'>;
type BrandedTheme = Pick<ThemeState, 'brand'>;

/** Empty when nobody has given the season a name. */
export function leagueScheduleTitle({ title, fromLeague }: Schedule, { brand }: BrandedTheme): string {
  return title.trim() || brand.leagueName?.trim() || fromLeague?.leagueName.trim() || '';
}

/** Whether the logo of the league that the schedule came from is shown: the brand's own one goes first. */
export function showLeagueScheduleLogo(
  { fromLeague }: Schedule,
  { brand }: BrandedTheme,
  hideLogo = false,
): boolean {
  return fromLeague?.hasLogo === true && !hideLogo && !brand.leagueLogo;
}
