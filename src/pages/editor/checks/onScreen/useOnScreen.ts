import { useMemo } from 'react';
import { findOverlay, isFullStage } from '#common/domain/overlays/lookup.ts';
import { type OverlayKey, overlayRegistry } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { designs } from '../../graphic/designs.ts';
import { useStore } from '../../state/store.ts';
import { type OnScreenGraphic, onScreenGraphics } from './board.ts';
import { useMeasuredOverlays } from './OverlayRuler.tsx';

interface Around {
  readonly config: SceneConfig;
  readonly others: readonly OnScreenGraphic[];
  /** Built-in overlays whose place has to be measured. */
  readonly overlays: readonly OverlayKey[];
  /** False while the place of one of them isn't known: nobody can tell then where there is room. */
  readonly isMeasured: boolean;
}

/** All that is switched on beside the graphic. `scene`: the overlay whose place it takes. */
export function useOnScreen(id: string, scene: string | null): Around {
  const t = useTranslate();
  const config: SceneConfig = useSceneValue((now) => now);
  const { theme } = useTheme();
  const published = useStore(designs, (all) => all.published);
  const builtIn = useMeasuredOverlays();
  return useMemo(() => {
    const byId = new Map(published.map((doc) => [doc.id, doc]));
    const links = Object.entries(sceneAndPageOverrides(theme));
    const linked = Object.fromEntries(
      links.flatMap(([key, docId]) => (byId.has(docId) ? [[key, byId.get(docId)]] : [])),
    );
    const overlays = overlayRegistry.flatMap(({ key }) => {
      const entry = findOverlay(key);
      const isDrawnHere = entry && !isFullStage(entry) && !linked[key] && key !== scene;
      return isDrawnHere && isOverlayOn(config, key) ? [key] : [];
    });
    const rects = Object.fromEntries(overlays.map((key) => [key, builtIn[key] ?? undefined]));
    const nameOf = (key: string) => overlayDisplayName(key, undefined, t);
    const others = onScreenGraphics({ config, linked, published, builtIn: rects, nameOf }, { id, scene });
    return { config, others, overlays, isMeasured: overlays.every((key) => builtIn[key] !== undefined) };
  }, [config, theme, published, builtIn, id, scene, t]);
}
