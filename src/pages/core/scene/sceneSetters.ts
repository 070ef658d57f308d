// One setter for every section of the scene configuration. Each takes the part that changes; null puts the section
// back to what it is at first. All return false when the change could not be sent.
import type { CameraRule } from '#common/domain/overlays/registry.ts';
import type { RegionClaim } from '#common/domain/regions.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { type LayoutBox, layout } from '#common/domain/scene/layout.ts';
import { scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import { isFuelSheetUsable, normaliseNorvanePitStrategy } from '#common/domain/scene/norvane/pitStrategy.ts';
import type { NameFormat, OnAirOverride, OverlayTransition } from '#common/domain/scene/scalars.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { sceneSections } from '#common/domain/scene/sections.ts';
import type { SceneStore } from './sceneStore.ts';

type Section = keyof SceneConfig & string;
/** Those with an entry for each overlay, driver or family. */
type MapSection =
  | 'cameraRules'
  | 'layout'
  | 'onAirOverrides'
  | 'overlayNameFormats'
  | 'overlayNameRotation'
  | 'overlayThemes'
  | 'overlayTransitions'
  | 'regionRules'
  | 'studioApply';
type SectionSetters = {
  readonly [K in Section as `set${Capitalize<K>}`]: (value: ScenePatch[K]) => boolean;
};
type EntrySetters = ReturnType<typeof entrySetters>;
/** Written by the scene actions, which know what else must change with them. */
type ByAction = 'setFeatures' | 'setOverlayCues' | 'setOverlaysHidden' | 'setPartnerImpressions';
export type SceneSetters = Omit<SectionSetters, keyof EntrySetters | ByAction> & EntrySetters;

export function createSceneSetters(store: SceneStore): SceneSetters {
  const bySection = Object.keys(sceneSections).map((key) => [
    `set${key.charAt(0).toUpperCase()}${key.slice(1)}`,
    (value: unknown) => store.change({ [key]: value }),
  ]);
  return { ...Object.fromEntries(bySection), ...entrySetters(store) };
}

/** Those that write one entry of a map or list; null removes it. */
function entrySetters({ read, change }: SceneStore) {
  /** Sends only what differs: somebody else may be changing the rest of the same entry. */
  function setEntry<K extends MapSection>(section: K, key: string, value: SceneConfig[K][string] | null) {
    const config = read();
    const { [key]: _, ...others } = config[section];
    const patch = scenePatchTo(config, { [section]: value === null ? others : { ...others, [key]: value } });
    return Object.keys(patch).length === 0 || change(patch);
  }
  return {
    /** Keeps what the box says beside this. */
    setLayout: (key: string, box: LayoutBox) => setEntry('layout', key, { ...read().layout[key], ...box }),
    /** Gives the overlay its own place back. That says nothing of whether viewers see it. */
    resetLayoutBox(key: string) {
      const { hidden } = read().layout[key] ?? {};
      return setEntry('layout', key, hidden ? { ...layout.fallback[key], hidden } : null);
    },
    /** null: as it is at first. */
    setLayoutBox: (key: string, box: LayoutBox | null) => setEntry('layout', key, box),
    setOverlayNameFormat: (key: string, format: NameFormat | null) =>
      setEntry('overlayNameFormats', key, format),
    setOverlayNameRotation: (key: string, rotation: SceneConfig['overlayNameRotation'][string] | null) =>
      setEntry('overlayNameRotation', key, rotation),
    setOverlayTheme: (key: string, themeId: string | null) => setEntry('overlayThemes', key, themeId),
    setOverlayTransition: (key: string, transition: OverlayTransition | null) =>
      setEntry('overlayTransitions', key, transition),
    setRegionRule: (key: string, claim: RegionClaim | null) => setEntry('regionRules', key, claim),
    setStudioApply: (family: string, on: boolean) => setEntry('studioApply', family, on),
    setOnAirOverride: (custId: number, override: OnAirOverride | null) =>
      setEntry('onAirOverrides', String(custId), override),
    setAutoShot: (shot: keyof SceneConfig['autoShots'], on: boolean) => change({ autoShots: { [shot]: on } }),
    /** Null gives the overlay its usual rule back. */
    setCameraRule: (key: string, rule: CameraRule | null) => setEntry('cameraRules', key, rule),
    setManualStatus(custId: number, status: 'dsq' | 'dnf' | null) {
      const others = read().manualStatus.filter((entry) => entry.custId !== custId);
      return change({ manualStatus: status ? [...others, { custId, status }] : others });
    },
    /** Whoever fills in the sheet for the first time isn't ready yet: half a plan would take the whole picture. */
    setNorvanePitStrategy(sheet: ScenePatch['norvanePitStrategy']) {
      const board = 'norvane-pit-strategy';
      const config = read();
      const isNew = !isFuelSheetUsable(config.norvanePitStrategy);
      const waits =
        isNew && isOverlayOn(config, board) && isFuelSheetUsable(normaliseNorvanePitStrategy(sheet));
      return change({ norvanePitStrategy: sheet, ...(waits && { features: { [board]: false } }) });
    },
    setNavSections: (sections: Pick<ScenePatch, 'navHidden' | 'navExtra'>) => change(sections),
    setQuickCueScope: (liveOnly: boolean) => change({ quickCueLiveOnly: liveOnly }),
  };
}
