/*
 * Finds the drawing of an overlay from the look's base theme and the scene settings, merged with
 * the variants that the look brings. Look and settings are both read through hooks, and the result
 * is worked out again only when one of its four inputs changes.
 */
import { useMemo } from 'react';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { DesignSurface } from '../../../core/theme/surfaces/designSurfaces.ts';
import { activeSurface } from '../../../core/theme/surfaces/overlaySurface.ts';
import { useLook } from '../../look/lookEditor.ts';

/** The drawing of the overlay that the look shows, with its parts; null where none of them can be restyled. */
export function useSceneSurface(overlayKey: string): DesignSurface | null {
  const variants = useLook((look) => look.sceneVariants);
  // A look without a base is treated as one on the recommended theme, so activeSurface is given a
  // theme either way.
  const base = useLook((look) => look.base) ?? recommendedTheme;
  const config: SceneConfig = useSceneValue((now) => now);
  return useMemo(
    () => activeSurface(overlayKey, base, mergeSceneConfig(config, sceneVariantPatch(variants ?? {}))),
    [overlayKey, base, config, variants],
  );
}
