import { use } from 'react';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { OverlayKeyContext } from '../frame/OverlayKeyContext.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { useSessionThemeId } from './useSessionThemeId.ts';
import { useThemeOverride } from './useThemeOverride.ts';

/** The theme that an overlay is drawn in: the one that a preview forces, else its own, else the one on air. */
export function useOverlayThemeId(overlayKey?: string): string {
  const around = use(OverlayKeyContext);
  const key = overlayKey ?? around;
  const forced = useThemeOverride();
  const own = useSceneValue((config) => (key === null ? undefined : config.overlayThemes[key]));
  const session = useSessionThemeId();
  return resolveThemeAlias(forced || own || session);
}
