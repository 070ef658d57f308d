import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { useChampionship } from '../../../../overlays/graphics/championship/useChampionship.ts';
import {
  useKnownStayedOut,
  usePitCycle,
  usePitStops,
} from '../../../../overlays/graphics/flags/usePitStops.ts';
import { useFastestLaps } from '../../../../overlays/timing/popups/FastestLapsBoard.tsx';

const hasNoStandings = () => !useChampionship().standings?.drivers?.length;

/** Each listens only to what its card needs. The others show the followed car, which there always is. */
const checks: { readonly [K in DockKind]?: () => boolean } = {
  chaseBubble: hasNoStandings,
  chaseTop: hasNoStandings,
  fastestLaps: () => useFastestLaps().length === 0,
  pitStops: () => [usePitStops(usePitCycle()).rows, useKnownStayedOut()].every(({ length }) => length === 0),
  stayedOut: () => useKnownStayedOut().length === 0,
};
const isNeverEmpty = () => false;

/** Viewers would see nothing of the card. Its kind must stay the same. */
export function useIsDockEmpty(kind: DockKind): boolean {
  const useIsEmpty = checks[kind] ?? isNeverEmpty;
  return useIsEmpty();
}
