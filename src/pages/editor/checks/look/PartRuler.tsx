/*
 * Measures which words can't be read in the overlays whose parts a look has restyled, and keeps
 * the results in one store shared by all users. PartRuler takes the first overlay without a
 * result, draws it hidden and writes its faults to the store; that write makes it render again and
 * go on to the next. usePartFaults only reads the store, so it stays unmeasured unless a PartRuler
 * is mounted for the same look. Results hold for one set of surroundings: base, colours, fonts and
 * scene variants.
 */
import equal from 'fast-deep-equal';
import { useEffect, useMemo, useRef, useState } from 'react';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { oncePer } from '#common/lib/oncePer.ts';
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
import { colouredParts, measurePartContrast, type PartContrast } from './partContrast.ts';
import { measurePartCuts, type PartCut, sizedParts } from './partCuts.ts';
import '../sheet/checks.css';

type Styles = SceneStyles[string];

/** What can't be read in an overlay because of its parts' styles. */
interface PartFaults {
  readonly cuts: readonly PartCut[];
  readonly faint: readonly PartContrast[];
}

/**
 * Keyed by the identity of the styles record, so an edit has to make a new record instead of
 * changing the old one.
 */
type Faults = ReadonlyMap<Styles, PartFaults>;

interface Measured {
  /** The rest of the look then: in other colours and fonts letters are read otherwise. */
  readonly under: ReturnType<typeof surroundingsOf> | null;
  /** By what the look said of an overlay's parts: another record asks for another measurement. */
  readonly faults: Faults;
}

/**
 * One shared empty map: a fresh one for each call would look like a change to whoever compares by
 * reference.
 */
const none: Faults = new Map();
const measured: Store<Measured> = createStore<Measured>({ under: null, faults: none });

const surroundingsOf = oncePer(
  ({ base, colors, fontId, fontOverride, numberFontId, sceneVariants }: CustomTheme) => ({
    base,
    colors,
    fonts: [fontId, fontOverride, numberFontId],
    sceneVariants,
  }),
);

/**
 * Compared by content, so a copied look with the same colours and fonts keeps its faults. Any
 * difference in the surroundings hides all of them at once.
 */
const knownOf = ({ under, faults }: Measured, look: CustomTheme): Faults =>
  equal(under, surroundingsOf(look)) ? faults : none;

/** Looks are changed many times. */
const KEPT = 60;

interface StyledOverlay {
  readonly overlayKey: OverlayKey;
  readonly styles: Styles;
}

/** Overlays with parts whose type size or colours the look has set. */
function styledOverlays({ sceneStyles = {}, pageStyles = {} }: CustomTheme): readonly StyledOverlay[] {
  // For an overlay that is in both, the page's record replaces the scene's as a whole.
  const all: SceneStyles = { ...sceneStyles, ...pageStyles };
  return Object.entries(all).flatMap(([overlayKey, styles]) =>
    isOverlayKey(overlayKey) && sizedParts(styles).length + colouredParts(styles).length > 0
      ? [{ overlayKey, styles }]
      : [],
  );
}

interface LookFaults {
  readonly faults: readonly (PartFaults & { readonly overlayKey: string })[];
  /** All overlays that the look has changed were drawn. */
  readonly areMeasured: boolean;
}

export function usePartFaults(look: CustomTheme): LookFaults {
  const known = useStore(measured, (now) => knownOf(now, look));
  return useMemo(() => {
    const overlays = styledOverlays(look);
    const faults = overlays.flatMap(({ overlayKey, styles }) => {
      const found = known.get(styles);
      return found ? [{ overlayKey, ...found }] : [];
    });
    // A look without restyled parts counts as measured at once, since 0 equals 0. An overlay
    // measured without faults still has an entry with empty lists, so it counts too.
    return { faults, areMeasured: faults.length === overlays.length };
  }, [look, known]);
}

/** Draws these overlays unseen, one after another, and notes which words can't be read. */
export function PartRuler({ look }: { look: CustomTheme }) {
  const known = useStore(measured, (now) => knownOf(now, look));
  const next = styledOverlays(look).find(({ styles }) => !known.has(styles));
  if (!next) return null;
  // The key gives each overlay a fresh Ruler, with its own wait and its own race. When only the
  // styles of the same overlay change, the Ruler stays and its effect measures again.
  return <Ruler key={next.overlayKey} look={look} {...next} />;
}

/** Nobody waits for it, and whoever drags a size changes it many times. */
const REST_MS = 600;
/** What has drawn nothing by then needs something that isn't there, such as a league's table. */
const GIVE_UP_MS = 4000;

function Ruler({ look, overlayKey, styles }: StyledOverlay & { look: CustomTheme }) {
  const plane = useRef<HTMLDivElement>(null);
  const [isDrawn, draw] = useState(false);
  const config: SceneConfig = useSceneValue((now) => now);
  // Chosen once for each mount, so the race stays the same while the overlay is being measured.
  const [race] = useState(() => raceForOverlay(fullestRace(shownRace.get() ?? inventedRace()), overlayKey));
  useEffect(() => {
    const timer = setTimeout(() => draw(true), REST_MS);
    return () => clearTimeout(timer);
  }, []);
  useEffect(() => {
    const root = plane.current;
    if (!isDrawn || !root) return;
    const note = (faults: PartFaults) => {
      // Goes through knownOf, so faults from other surroundings are dropped here instead of being
      // carried over. The last 60 entries stay and this one is added, which makes 61 at most.
      const before = [...knownOf(measured.get(), look)].slice(-KEPT);
      measured.set({ under: surroundingsOf(look), faults: new Map([...before, [styles, faults]]) });
    };
    // Empty faults are noted so that the overlay counts as done; otherwise PartRuler would pick it
    // again and never reach those after it.
    const timer = setTimeout(note, GIVE_UP_MS, { cuts: [], faint: [] });
    const leave = followDrawn(root, () => {
      // The variants that the look chooses are merged in first, because they can decide which
      // surface is active and so which slots there are to measure.
      const shown = mergeSceneConfig(config, sceneVariantPatch(look.sceneVariants ?? {}));
      const surface = activeSurface(overlayKey, look.base ?? recommendedTheme, shown);
      const slots = surface?.slots ?? [];
      note({
        cuts: measurePartCuts(root, styles, slots),
        faint: measurePartContrast(root, styles, slots),
      });
    });
    // A timer left running would later replace the faults that were found with empty ones.
    return () => {
      clearTimeout(timer);
      leave();
    };
  }, [isDrawn, look, overlayKey, styles, config]);
  // The plane is mounted only after the rest. It is inert and hidden from screen readers, since it
  // is there to be measured and not to be used.
  return (
    isDrawn && (
      <div ref={plane} className="chk-ruler" aria-hidden="true" inert>
        <LiveDataOverrideContext value={race}>
          <LookScope look={look}>
            <OffAir overlayKey={overlayKey} />
          </LookScope>
        </LiveDataOverrideContext>
      </div>
    )
  );
}
