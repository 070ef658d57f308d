// What a league or a series has before anybody has set it up.
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { withLookOfItsOwn } from '#common/domain/themes/withLookOfItsOwn.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { storeTyped } from '../../core/ui/typing.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';
import { inTurn } from './inTurn.ts';
import { activateLeagueScope, applyLeagueData } from './leagueData.ts';
import { applyLook, type LiveLook, liveLook } from './liveLook.ts';
import { stashLiveLeagueData } from './liveState.ts';

/** Who speaks German and films in 4K does so for the new show, too. */
export function newShowScene(): SceneConfig {
  const { language, units, outputResolution } = liveLook()?.sceneConfig ?? newProfileScene;
  return { ...newProfileScene, language, units, outputResolution };
}

/** "partly": some of the show before is live, too. */
export type ShowStart = 'started' | 'partly' | 'unchanged';

/**
 * Begins a show in the look that is live, without anything else of the one before: no sponsors, drivers, standings or
 * places of graphics. It is in no set-up until it is saved. What would be lost is the caller's to save. `own`: what it has
 * from the start.
 */
export function startShow(name: string, own: ScenePatch): Promise<ShowStart> {
  return inTurn(async () => {
    const bridge = getBridge();
    const live = liveLook();
    if (!live) return 'unchanged';
    await storeTyped({ isLeaving: true });
    const before = (await bridge.getLoadedSetup?.()) ?? null;
    await stashLiveLeagueData();
    // Else the next "Save" would write the new show over the one before.
    await bridge.setLoadedSetup?.(null);
    if (!(await activateLeagueScope({}).catch(() => false))) {
      await bridge.setLoadedSetup?.(before);
      return 'unchanged';
    }
    const isStarted = await clearShow(name, live, own).catch((error: unknown) => {
      console.warn(`[QOR] ${name} has begun only in part:`, error);
      return false;
    });
    announceChange('setup');
    return isStarted ? 'started' : 'partly';
  });
}

async function clearShow(name: string, live: LiveLook, own: ScenePatch): Promise<boolean> {
  const bridge = getBridge();
  await applyLeagueData({}, { clearAbsent: true });
  // Without a league the show before had its championship in the same place.
  if (await bridge.getActiveChampionshipId?.()) await bridge.createChampionship?.(name);
  const { brand, teamTable, logoScale } = defaultThemeState;
  const theme = {
    ...withLookOfItsOwn(live.theme),
    brand: { ...brand, leagueName: name },
    teamTable,
    logoScale,
  };
  const styled = mergeSceneConfig(newShowScene(), sceneVariantPatch(theme.sceneVariants));
  const sceneConfig = mergeSceneConfig(styled, own);
  const look = await applyLook(
    { name, savedAt: '', theme, sceneConfig, localStorage: {} },
    { includeArming: false },
  );
  return look !== null;
}
