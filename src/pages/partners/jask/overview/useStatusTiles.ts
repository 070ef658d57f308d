/*
 * Sums up the scene, the theme and the loaded set-up as short texts, one for each tile of the
 * studio's overview. Every value is read through a hook, so the tiles follow changes. The texts
 * are gathered in one object, whose keys also give the labels and whose order is the order of the
 * tiles.
 */
import { stateWipeOn } from '#common/domain/scene/ovalPylon/stateWipes.ts';
import {
  stateFollowPreset,
  takeoverManualPresets,
  takeoverRotation,
} from '#common/domain/scene/partners/boardTakeover.ts';
import { RACE_STATES } from '#common/domain/scene/raceStates.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import type { SettingsTile } from '../../../core/ui/SettingsCard.tsx';
import { useStoredThemes } from '../../../settings/themes/storedThemes.ts';
import { useStudio } from '../StudioContext.ts';

export function useStatusTiles(): readonly SettingsTile[] {
  const t = useTranslate();
  const { theme } = useTheme();
  const towerTheme = useSceneValue((config) => config.overlayThemes.leaderboard);
  const pylon = useSceneValue((config) => config.ovalPylon);
  const takeover = useSceneValue((config) => config.boardTakeover);
  const { loaded, dirty } = useStudio().setups;

  const { themes } = useStoredThemes();
  const own = themes.find((one) => one.theme.id === theme.customThemeId);
  // An id that findTheme doesn't know is shown as it is, an empty one as a dash.
  const nameOf = (id: string) => (id ? (findTheme(id)?.name ?? id) : '-');
  const hasOwnLook = towerTheme && towerTheme !== theme.themeId;
  const onOff = (on: boolean) => t(on ? 'control.jask.on' : 'control.jask.off');
  const manual = takeoverManualPresets(takeover).length;
  const wipes = RACE_STATES.filter((state) => stateWipeOn(pylon, state)).length;
  const followed = RACE_STATES.filter((state) => stateFollowPreset(takeover, state)).length;
  const { activeProfileId, profiles, byEntryKey, byProfileNumber } = pylon.numberArt;
  // Merging the two maps counts a key that is in both only once. The colon belongs to the prefix:
  // with the profile "1" active, "1:7" counts and "12:7" doesn't.
  const art = Object.keys({ ...byEntryKey, ...byProfileNumber }).filter((key) =>
    key.startsWith(`${activeProfileId}:`),
  ).length;
  const profile = profiles[activeProfileId];

  // A new key here needs a text control.jask.tile.<key> for its label. The look names the tower's
  // theme after a slash only if it differs from the broadcast's.
  const values = {
    look: [own?.theme.name ?? nameOf(theme.themeId), ...(hasOwnLook ? [nameOf(towerTheme)] : [])].join(' / '),
    extras: [
      `${t('control.jask.tile.progress')} ${onOff(pylon.progressBar.enabled)}`,
      `${t('control.jask.tile.fuel')} ${onOff(pylon.fuelBar.enabled)}`,
    ].join(' - '),
    wipes: takeover.enabled
      ? t('control.jask.tile.wipesTimer', { n: takeoverRotation(takeover).length, m: manual })
      : t('control.jask.tile.wipesManual', { m: manual }),
    states: t('control.jask.tile.statesValue', { n: wipes, m: followed }),
    numberArt:
      profile === undefined
        ? t('control.jask.tile.artNone')
        : t('control.jask.tile.art', { name: profile, n: art }),
    league: loaded
      ? dirty
        ? t('control.jask.tile.leagueDirty', { name: loaded.name })
        : loaded.name
      : t('control.jask.league.none'),
  };
  return Object.entries(values).map(([id, value]) => ({ label: t(`control.jask.tile.${id}`), value }));
}
