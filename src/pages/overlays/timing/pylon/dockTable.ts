/*
 * Maps a kind of card to a loader for its docked component. A module is imported here only when
 * its loader is called, and the `then` picks the one export that fits the dock. The table is
 * partial: a kind without an entry gives undefined, which whoever reads it has to handle.
 */
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import type { OverlayLoader } from '../../overlayTable.ts';

/** The cards that the dock under the tower can hold: components without properties, as wide as the tower. */
export const dockTable: { readonly [K in DockKind]?: OverlayLoader } = {
  chaseBubble: () =>
    import('../../graphics/championship/ChampionshipBubble.tsx').then((m) => m.ChampionshipBubbleDocked),
  chaseTop: () =>
    import('../../graphics/championship/ChampionshipHero.tsx').then((m) => m.ChampionshipHeroDocked),
  fastestLaps: () => import('../popups/FastestLapsBoard.tsx').then((m) => m.FastestLapsDocked),
  pitStops: () => import('../../graphics/flags/StayedOutDocked.tsx').then((m) => m.PitStopsDocked),
  spotlight: () => import('../analysis/OnesToWatch.tsx').then((m) => m.SpotlightDocked),
  stayedOut: () => import('../../graphics/flags/StayedOutDocked.tsx').then((m) => m.StayedOutDocked),
  telemetry: () => import('../../graphics/telemetry/TelemetryDocked.tsx').then((m) => m.TelemetryDocked),
};
