import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { useGraphicDoc } from '../../custom/useGraphicDoc.ts';

/**
 * The published design that the theme puts in the overlay's place; null without one, undefined while it is on its way. A
 * look chosen by hand wins.
 */
export function useSceneOverride(sceneKey: string): GraphicDoc | null | undefined {
  const hasOwnLook = useSceneValue((config) => config.overlayThemes[sceneKey] !== undefined);
  const linked = useTopic('session', ({ theme }) => sceneAndPageOverrides(theme)[sceneKey]);
  const design = useGraphicDoc(hasOwnLook ? undefined : linked);
  return design?.elements.length === 0 ? null : design;
}
