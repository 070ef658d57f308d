import { useMemo } from 'react';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useOverlayLookup } from '../../../overlays/useOverlayCatalogue.ts';
import { useWaitingMarks } from '../../availability/availabilityMarks.ts';
import { useHeldReasons, useNotAvailableReasons } from '../../availability/useReasons.ts';
import { useCoveredOverlays, useSeenOverlays } from '../../monitor/obsSources.ts';
import type { CueFacts } from './cueState.ts';
import { useLivePicture } from './useLivePicture.ts';

/** They may keep any other one off the picture. */
const takeovers = overlayRegistry.filter(({ takeover }) => takeover).map(({ key }) => key);

/** What `cueState` needs to judge these overlays. */
export function useCueFacts(keys: readonly string[]): CueFacts {
  const { config } = useSceneConfig();
  const asked = useMemo(() => [...new Set([...keys, ...takeovers])], [keys]);
  const blockOf = useNotAvailableReasons(asked);
  const heldOf = useHeldReasons(keys);
  const waiting = useWaitingMarks();
  const onAir = { seen: useSeenOverlays(), covered: useCoveredOverlays() };
  const find = useOverlayLookup();
  const ownNameOf = (key: string) => find(key)?.label;
  return { ownNameOf, config, blockOf, heldOf, picture: useLivePicture(), ...onAir, waiting };
}
