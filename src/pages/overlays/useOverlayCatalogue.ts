// Every overlay that can be shown: the built-in ones and the operator's published graphics.
import { useEffect, useMemo } from 'react';
import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import { graphicKey, graphicRoute } from '#common/domain/overlays/lookup.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { useTopic } from '../core/live/topicHooks.ts';
import { readIds } from '../core/storage/useStoredList.ts';
import { useStoredState } from '../core/storage/useStoredState.ts';
import { sceneAndPageOverrides } from '../core/theme/sceneAndPageOverrides.ts';
import { usePublishedGraphics } from './custom/usePublishedGraphics.ts';
import { overlayTable } from './overlayTable.ts';

export interface OverlayCatalogueEntry {
  readonly key: string;
  readonly label: string;
  readonly route: string;
  readonly w: number;
  readonly h: number;
  /** Of a custom graphic. */
  readonly custom?: PublishedGraphic;
}

/** Custom graphics stand behind this one. */
const LAST_BEFORE_CUSTOM = 'broadcast-team';
const noEntries: readonly OverlayCatalogueEntry[] = [];

/** `ready` once the custom graphics are known. */
export function useOverlayCatalogue(): {
  overlays: readonly OverlayCatalogueEntry[];
  ready: boolean;
} {
  const custom = useListedGraphics();
  return useMemo(() => ({ overlays: withCustom(custom ?? noEntries), ready: custom !== null }), [custom]);
}

export function useGraphicEntries(): readonly OverlayCatalogueEntry[] {
  return useListedGraphics() ?? noEntries;
}

export function useOverlayLookup(): (key: string) => OverlayCatalogueEntry | undefined {
  const { overlays } = useOverlayCatalogue();
  return useMemo(() => {
    const byKey = new Map(overlays.map((entry) => [entry.key, entry]));
    return (key) => byKey.get(key);
  }, [overlays]);
}

/** The published graphics that are overlays of their own; null until it is known which ones are. */
function useListedGraphics(): readonly OverlayCatalogueEntry[] | null {
  const published = usePublishedGraphics();
  const theme = useTopic('session', (session) => session.theme);
  const designs = useTopic('session', (session) => session.sceneConfig?.stings.designs);
  const ofThemes = useThemeLinkedDocs();
  return useMemo(() => {
    if (!published || !theme) return null;
    const linked = new Set([
      ...Object.values(sceneAndPageOverrides(theme)),
      ...(designs ?? []).map((design) => design.id),
      ...ofThemes,
    ]);
    return published.filter((doc) => !linked.has(doc.id)).map(customEntry);
  }, [published, theme, designs, ofThemes]);
}

/** Graphics that belong to a theme. Kept by the browser, so that lists don't show them until the service has spoken. */
function useThemeLinkedDocs(): readonly string[] {
  const [stored, setStored] = useStoredState('qor.themeLinkedDocs', readIds, JSON.stringify);
  const live = useTopic('session', (session) => session.themeLinkedDocIds);
  useEffect(() => {
    if (live && JSON.stringify(live) !== JSON.stringify(stored)) setStored(live);
  }, [live, stored, setStored]);
  return live ?? stored;
}

function customEntry(doc: PublishedGraphic): OverlayCatalogueEntry {
  return {
    key: graphicKey(doc.id),
    label: doc.name,
    route: graphicRoute(doc.id),
    w: doc.box.w,
    h: doc.box.h,
    custom: doc,
  };
}

/** A built-in overlay is offered as soon as it can be drawn. */
function withCustom(custom: readonly OverlayCatalogueEntry[]): readonly OverlayCatalogueEntry[] {
  const at = overlayRegistry.findIndex(({ key }) => key === LAST_BEFORE_CUSTOM) + 1 || overlayRegistry.length;
  const builtIn = (from: number, to?: number) =>
    overlayRegistry.slice(from, to).filter(({ key }) => overlayTable[key]);
  return [...builtIn(0, at), ...custom, ...builtIn(at)];
}
