import { use } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { isOnAirPage } from '../page/pageKind.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { PartOfGraphicContext } from './frameContexts.ts';

/** On air an overlay shows only while it is switched on; as a part of a graphic it has that one's switch. */
export function useMayShow(overlayKey: OverlayKey): boolean {
  const isOn = useSceneValue((config) => isOverlayOn(config, overlayKey));
  const isPart = use(PartOfGraphicContext);
  return isOn || isPart || !isOnAirPage();
}
