/*
 * Lists what publishing the open look would change, by comparing it with what it would replace. A
 * league whose setup is there is compared with its own theme and scene config, anything else with
 * the theme from useLookGround and the current scene. The hooks gather all inputs first, and one
 * memo then computes the lines from them.
 */
import { useMemo } from 'react';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useFonts } from '../brand/useFonts.ts';
import { designs } from '../graphic/designs.ts';
import { useLook } from '../look/lookEditor.ts';
import { useLookGround } from '../look/lookGround.ts';
import { useLeagueSetup, usePublishTarget } from '../look/publishTarget.ts';
import { useStore } from '../state/store.ts';
import { lookChanges } from './changes/lookChanges.ts';
import { stagedChanges } from './look/stagedChanges.ts';
import type { ChangeLine } from './model.ts';
import './publishTexts.ts';

/**
 * What would change if the open look were published now: for viewers, or for the league that isn't live. Such a league
 * gets the look alone; settings of the show go on waiting.
 */
export function useLookChanges(): readonly ChangeLine[] {
  const t = useTranslate();
  const look = useLook((now) => now);
  const staged = useLook((_, { history }) => history.now.staged);
  const theme = useLookGround();
  const config = useSceneValue((scene) => scene);
  const { drafts, published } = useStore(designs, (all) => all);
  const { uploaded } = useFonts();
  const target = usePublishTarget();
  const setup = useLeagueSetup(target);
  const isForLeague = target?.kind === 'league';
  return useMemo(() => {
    // A later entry of a Map replaces an earlier one with the same id, so drafts must come last:
    // published "A" and draft "B" under one id give "B".
    const graphics = new Map([...published, ...drafts].map(({ id, name }) => [id, name]));
    const names = {
      font: (id: string) => uploaded.find((font) => font.id === id)?.family,
      graphic: (id: string) => graphics.get(id),
    };
    if (setup) {
      // The league's config is laid over the defaults and not over the current scene, so no
      // setting of the running show slips into the comparison.
      const scenes = mergeSceneConfig(defaultSceneConfig, setup.sceneConfig);
      return lookChanges(look, setup.theme, scenes, names, t);
    }
    const lines = lookChanges(look, theme, config, names, t);
    // A league without its setup gets here as well, and so does a missing target; only the league
    // leaves out the staged lines.
    return isForLeague ? lines : [...lines, ...stagedChanges(staged, t)];
  }, [look, staged, theme, config, drafts, published, uploaded, setup, isForLeague, t]);
}
