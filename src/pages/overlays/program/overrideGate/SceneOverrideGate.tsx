import equal from 'fast-deep-equal';
import { type ReactNode, useMemo } from 'react';
import type { OverlayKey } from '../../../../common/domain/overlays/registry.ts';
import { lazyPage } from '../../../core/lib/lazyPage.ts';
import { useForcedShow } from '../../../core/lib/useForcedShow.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { graphicLoader } from '../../graphicLoader.ts';
import { designSettings, isSwitchedOff, patchDesign } from './designSettings.ts';
import { showRules } from './showRules.tsx';
import { useSceneOverride } from './useSceneOverride.ts';

/** Draws the published design that the theme puts in the overlay's place, else the overlay itself. */
export function SceneOverrideGate({ sceneKey, children }: { sceneKey: OverlayKey; children: ReactNode }) {
  const published = useSceneOverride(sceneKey);
  const settings = useSceneValue((config) => designSettings(config, sceneKey), equal);
  const isOff = useSceneValue((config) => isSwitchedOff(config, sceneKey));
  const isForced = useForcedShow();
  const design = useMemo(() => published && patchDesign(published, settings), [published, settings]);
  if (!design || !graphicLoader) return children;
  if (isOff && !isForced) return null;
  const Graphic = lazyPage(graphicLoader);
  const ShowRule = isForced ? undefined : showRules[sceneKey];
  const graphic = <Graphic def={design} />;
  return ShowRule ? <ShowRule design={design}>{graphic}</ShowRule> : graphic;
}
