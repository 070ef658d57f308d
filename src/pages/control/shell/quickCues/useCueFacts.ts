/*
 * Gathers from several hooks the one object by which the lamps, tips and presses of the quick cues
 * are judged. Reasons are looked up for the given keys only, while the seen and waiting sets
 * aren't narrowed to them.
 */
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useOverlayLookup } from '../../../overlays/useOverlayCatalogue.ts';
import { useWaitingMarks } from '../../availability/availabilityMarks.ts';
import { useHeldReasons, useNotAvailableReasons } from '../../availability/useReasons.ts';
import { useSeenOverlays } from '../../monitor/obsSources.ts';
import type { CueFacts } from './cueState.ts';
import { useLivePicture } from './useLivePicture.ts';

/** What `cueState` needs to judge these overlays. */
export function useCueFacts(keys: readonly string[]): CueFacts {
  const { config } = useSceneConfig();
  const blockOf = useNotAvailableReasons(keys);
  const heldOf = useHeldReasons(keys);
  const waiting = useWaitingMarks();
  const seen = useSeenOverlays();
  const find = useOverlayLookup();
  // Undefined for a key that the catalogue lacks; `whyNotSeen` then falls back on other names.
  const ownNameOf = (key: string) => find(key)?.label;
  return { ownNameOf, config, blockOf, heldOf, picture: useLivePicture(), seen, waiting };
}
