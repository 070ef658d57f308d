import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

/** The set-up in a newer look. Its logos and names stay where the look brings none, and so does what is switched on. */
export function refreshProfileLook(
  profile: SeriesProfile,
  theme: ThemeState,
  overrides: ScenePatch = {},
): SeriesProfile {
  const { features: _on, ...changes } = overrides;
  const brought = Object.entries(theme.brand).filter(([, value]) => value !== undefined);
  return {
    ...profile,
    savedAt: new Date().toISOString(),
    theme: { ...theme, brand: { ...profile.theme.brand, ...Object.fromEntries(brought) } },
    sceneConfig: mergeSceneConfig(profile.sceneConfig, changes),
  };
}
