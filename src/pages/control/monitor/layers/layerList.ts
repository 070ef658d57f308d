// The overlays of the program as layers: the one that is drawn on top stands first.
import { findOverlay, graphicIdOfKey, sampleOverlays } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import type { LayoutEditState } from '../../../core/edit/LayoutEditContext.ts';
import type { OverlayCatalogueEntry } from '../../../overlays/useOverlayCatalogue.ts';

export type LayerGroup = 'overlays' | 'custom' | 'takeovers';

export interface Layer {
  readonly key: string;
  readonly label: string;
  readonly group: LayerGroup;
  /** Switched on. */
  readonly onAir: boolean;
  /** Viewers see it. */
  readonly seen: boolean;
  readonly hiddenOnAir: boolean;
  /** The monitor can show a sample of it while it is off air. */
  readonly forceable: boolean;
  /** The monitor shows a sample of it. */
  readonly forced: boolean;
  /** The operator has taken it out of the monitor. */
  readonly hidden: boolean;
  /** The monitor shows it as soon as it has something to show. */
  readonly shown: boolean;
  readonly active: boolean;
  readonly keptUp: boolean;
}

export interface LayerFilter {
  readonly hideOff: boolean;
  readonly query: string;
}

const groups: readonly LayerGroup[] = ['overlays', 'custom', 'takeovers'];

/** By group, without empty ones. */
export function layerGroups(
  overlays: readonly OverlayCatalogueEntry[],
  labelOf: (entry: OverlayCatalogueEntry) => string,
  config: SceneConfig,
  edit: LayoutEditState,
  seen: ReadonlySet<string>,
  { hideOff, query }: LayerFilter,
): { group: LayerGroup; layers: Layer[] }[] {
  const wanted = normalizeSearchText(query);
  const layers = overlays
    .toReversed()
    .map((entry) => layerOf(entry.key, labelOf(entry), config, edit, seen))
    .filter(({ key, onAir }) => !hideOff || onAir || config.quickToggles.includes(key))
    .filter(({ key, label }) => [label, key].some((text) => normalizeSearchText(text).includes(wanted)));
  return groups
    .map((group) => ({ group, layers: layers.filter((layer) => layer.group === group) }))
    .filter((found) => found.layers.length > 0);
}

function layerOf(
  key: string,
  label: string,
  config: SceneConfig,
  edit: LayoutEditState,
  seen: ReadonlySet<string>,
): Layer {
  const forceable = sampleOverlays.has(key);
  const onAir = isOverlayOn(config, key);
  const forced = edit.forcedKeys.includes(key);
  const hidden = edit.hiddenKeys.includes(key);
  return {
    key,
    label,
    group: groupOf(key),
    onAir,
    seen: seen.has(key),
    hiddenOnAir: config.layout[key]?.hidden === true,
    forceable,
    forced,
    hidden,
    shown: !hidden && (onAir || !forceable || forced),
    active: edit.activeKey === key,
    keptUp: config.takeoverKeepUp.includes(key),
  };
}

function groupOf(key: string): LayerGroup {
  if (graphicIdOfKey(key) !== null) return 'custom';
  return findOverlay(key)?.takeover ? 'takeovers' : 'overlays';
}
