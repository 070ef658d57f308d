import { useSeenOverlays } from '../../monitor/obsSources.ts';

/** How many graphics viewers see now: none while the operator keeps all of them back. */
export function useOnAirCount(): number {
  return useSeenOverlays().size;
}
