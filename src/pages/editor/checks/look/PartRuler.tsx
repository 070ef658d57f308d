import { useEffect, useMemo, useRef, useState } from 'react';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { SceneStyles } from '../../../core/theme/mergedSceneStyles.ts';
import { activeSurface } from '../../../core/theme/surfaces/overlaySurface.ts';
import '../../../core/theme/surfaces/slotTexts.ts';
import { followDrawn } from '../../../overlays/followDrawn.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { shownRace } from '../../graphic/shownRace.ts';
import { LookScope } from '../../preview/LookScope.tsx';
import { fullestRace } from '../../preview/race/fullestRace.ts';
import { raceForOverlay } from '../../preview/race/overlayMoments.ts';
import { inventedRace } from '../../preview/race/stillRace.ts';
import type { CustomTheme } from '../../state/look.ts';
import { createStore, type Store, useStore } from '../../state/store.ts';
import { measurePartCuts, type PartCut, sizedParts } from './partCuts.ts';
import '../sheet/checks.css';

type Styles = SceneStyles[string];

/** By what the look said of an overlay's parts when they were measured: another record asks for another measurement. */
const measured: Store<ReadonlyMap<Styles, readonly PartCut[]>> = createStore<
  ReadonlyMap<Styles, readonly PartCut[]>
>(new Map());
/** Looks are changed many times. */
const KEPT = 60;

interface SizedOverlay {
  readonly scene: OverlayKey;
  readonly styles: Styles;
}

/** Overlays with parts whose type size the look has set. */
function sizedOverlays({ sceneStyles = {}, pageStyles = {} }: CustomTheme): readonly SizedOverlay[] {
  const all: SceneStyles = { ...sceneStyles, ...pageStyles };
  return Object.entries(all).flatMap(([scene, styles]) =>
    isOverlayKey(scene) && sizedParts(styles).length > 0 ? [{ scene, styles }] : [],
  );
}

/** Parts whose words are cut, by the overlay. */
export function usePartCuts(
  look: CustomTheme,
): readonly { readonly scene: string; readonly cuts: readonly PartCut[] }[] {
  const known = useStore(measured, (all) => all);
  return useMemo(
    () =>
      sizedOverlays(look).flatMap(({ scene, styles }) => {
        const cuts = known.get(styles);
        return cuts && cuts.length > 0 ? [{ scene, cuts }] : [];
      }),
    [look, known],
  );
}

/** Draws these overlays unseen, one after another, and notes which words don't fit. */
export function PartRuler({ look }: { look: CustomTheme }) {
  const known = useStore(measured, (all) => all);
  const next = sizedOverlays(look).find(({ styles }) => !known.has(styles));
  if (!next) return null;
  return <Ruler key={next.scene} look={look} {...next} />;
}

/** Nobody waits for it, and whoever drags a size changes it many times. */
const REST_MS = 600;

function Ruler({ look, scene, styles }: SizedOverlay & { look: CustomTheme }) {
  const plane = useRef<HTMLDivElement>(null);
  const [isDrawn, draw] = useState(false);
  const config: SceneConfig = useSceneValue((now) => now);
  const [race] = useState(() => raceForOverlay(fullestRace(shownRace.get() ?? inventedRace()), scene));
  useEffect(() => {
    const timer = setTimeout(() => draw(true), REST_MS);
    return () => clearTimeout(timer);
  }, []);
  useEffect(() => {
    const root = plane.current;
    if (!isDrawn || !root) return;
    return followDrawn(root, () => {
      const shown = mergeSceneConfig(config, sceneVariantPatch(look.sceneVariants ?? {}));
      const surface = activeSurface(scene, look.base ?? recommendedTheme, shown);
      const cuts = measurePartCuts(root, styles, surface?.slots ?? []);
      measured.set(new Map([...[...measured.get()].slice(-KEPT), [styles, cuts]]));
    });
  }, [isDrawn, look, scene, styles, config]);
  return (
    isDrawn && (
      <div ref={plane} className="chk-ruler" aria-hidden="true" inert>
        <LiveDataOverrideContext value={race}>
          <LookScope look={look}>
            <OffAir overlayKey={scene} />
          </LookScope>
        </LiveDataOverrideContext>
      </div>
    )
  );
}
