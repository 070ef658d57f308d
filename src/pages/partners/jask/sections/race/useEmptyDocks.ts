/*
 * Collects the content of the dock cards from championship, pit, lap and spotlight data and
 * returns the kinds that have none. Each kind is reduced to a list, so one test of length serves
 * them all.
 */
import equal from 'fast-deep-equal';
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { spotlightSubject } from '../../../../logic/boards/spotlight.ts';
import { championshipBands } from '../../../../logic/race/championshipBubble.ts';
import { useChampionship } from '../../../../overlays/graphics/championship/useChampionship.ts';
import {
  useKnownStayedOut,
  usePitCycle,
  usePitStops,
} from '../../../../overlays/graphics/flags/usePitStops.ts';
import { useWatchPicks } from '../../../../overlays/timing/analysis/useWatchPicks.ts';
import { useFastestLaps } from '../../../../overlays/timing/popups/FastestLapsBoard.tsx';

/** The cards below the tower of which viewers would see nothing now. Telemetry shows a car, which there always is. */
export function useEmptyDocks(): ReadonlySet<DockKind> {
  const { standings, settings, pointsOf } = useChampionship();
  const drivers = standings?.drivers ?? [];
  const bands = championshipBands({
    rows: drivers,
    cutLine: standings?.cutLine,
    bubbleSize: settings.bubble.bubbleSize,
    pointsOf,
  });
  // Used twice: for its own card and added to the pit stops, whose card is thus empty only when
  // there are neither stops nor cars that stayed out.
  const stayedOut = useKnownStayedOut();
  const watch = useSceneValue((config) => config.onesToWatch, equal);
  const { picks, cars, focusedCarIdx } = useWatchPicks(watch);
  const inSpotlight = spotlightSubject(picks, cars, focusedCarIdx, watch.feature.subject);
  // A kind without an entry here never counts as empty. Hooks are called inside the literal, so it
  // must be built on every render, not under a condition.
  const content: { readonly [K in DockKind]?: readonly unknown[] } = {
    chaseBubble: bands?.rows.filter(({ band }) => band === 'bubble') ?? [],
    chaseTop: drivers.filter((row) => pointsOf(row) > 0),
    fastestLaps: useFastestLaps(),
    pitStops: [...usePitStops(usePitCycle()).rows, ...stayedOut],
    spotlight: inSpotlight ? [inSpotlight] : [],
    stayedOut,
  };
  const kinds = Object.keys(content) as DockKind[];
  return new Set(kinds.filter((kind) => content[kind]?.length === 0));
}
