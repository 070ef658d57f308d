// What a look is judged by: all built-in overlays, by suite, in the order of the registry.
import {
  type OverlayKey,
  type OverlaySuite,
  overlayRegistry,
  overlaySuites,
} from '#common/domain/overlays/registry.ts';

export interface SheetGroup {
  readonly suite: OverlaySuite;
  readonly overlays: readonly OverlayKey[];
}

export const sheetGroups: readonly SheetGroup[] = overlaySuites.map((suite) => ({
  suite,
  overlays: overlayRegistry.filter((entry) => entry.suite === suite).map(({ key }) => key),
}));

export const sheetOverlays: readonly OverlayKey[] = sheetGroups.flatMap(({ overlays }) => overlays);
