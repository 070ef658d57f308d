import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTheme } from '../../core/theme/useTheme.ts';

type Schedule = Pick<SceneConfig['leagueSchedule'], 'fromLeague'>;
type BrandedTheme = Pick<ThemeState, 'brand'>;

/** The schedule's own title, else the brand's, the league's or the championship's name; empty when none has one. */
export function useLeagueScheduleTitle(title: string): string {
  const fromLeague = useSceneValue((config) => config.leagueSchedule.fromLeague?.leagueName);
  const championship = useTopic('championship', ({ standings }) => standings?.name);
  const { theme } = useTheme();
  const names = [title, theme.brand.leagueName, fromLeague, championship];
  return names.map((name) => name?.trim()).find(Boolean) ?? '';
}

/** Whether the logo of the league that the schedule came from is shown: the brand's own one goes first. */
export function showLeagueScheduleLogo({ fromLeague }: Schedule, { brand }: BrandedTheme): boolean {
  return fromLeague?.hasLogo === true && !brand.leagueLogo;
}
