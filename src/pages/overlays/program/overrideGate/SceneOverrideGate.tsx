/*
 * Decides what is drawn in an overlay's place. A published design is patched with the operator's
 * settings and wrapped in the contexts that tell it whom it stands in for, its usual place, the
 * rule for when it shows and the frame that turns its pages. Without a design the children are
 * drawn as they are. The gate's hooks run ahead of the early returns, as React needs the same
 * hooks on each render.
 */
import equal from 'fast-deep-equal';
import { type ReactNode, useMemo } from 'react';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { SuppressedPartsContext } from '../../custom/contexts.ts';
import { countsRaceInPoints } from '../../custom/lists/championshipOverride.ts';
import { StandInContext } from '../../custom/StandInContext.ts';
import { graphicLoader } from '../../graphicLoader.ts';
import { designFrames } from './designFrames.tsx';
import { designSettings, isSwitchedOff, patchDesign } from './designSettings.ts';
import { showRules } from './showRules.tsx';
import { useSuppressedParts } from './suppressedParts.ts';
import { UsualPlace } from './UsualPlace.tsx';
import { useSceneOverride } from './useSceneOverride.ts';

interface Props {
  sceneKey: OverlayKey;
  children: ReactNode;
  /** Draws designs. */
  load?: typeof graphicLoader;
}

/** Draws the published design that the theme puts in the overlay's place, else the overlay itself. */
export function SceneOverrideGate({ sceneKey, children, load = graphicLoader }: Props) {
  // undefined means not known yet and draws nothing; any other empty value means no design and
  // draws the children.
  const published = useSceneOverride(sceneKey);
  const settings = useSceneValue((config) => designSettings(config, sceneKey), equal);
  const isOff = useSceneValue((config) => isSwitchedOff(config, sceneKey));
  const localYellowsOff = useSceneValue((config) => sceneKey === 'flag-banner' && !config.localYellowFlags);
  const countsRace = useSceneValue((config) => countsRaceInPoints(config, sceneKey));
  const standIn = useMemo(
    () => ({ overlayKey: sceneKey, localYellowsOff, countsRace }),
    [sceneKey, localYellowsOff, countsRace],
  );
  const suppressed = useSuppressedParts(sceneKey);
  const isForced = useForcedShow();
  const design = useMemo(() => published && patchDesign(published, settings), [published, settings]);
  // For a moment nothing is better than the wrong look.
  if (published === undefined) return null;
  if (!design) return children;
  // Comes after the check for a design, so this switch holds back only designs; the built-in
  // overlay is drawn whatever it says.
  if (isOff && !isForced) return null;

  const Graphic = lazyPage(load);
  // A design that came with the product draws the overlay itself, which keeps its own rules.
  const isPlain = design.id.startsWith(BUILT_IN);
  const Frame = isPlain ? undefined : designFrames[sceneKey];
  // A forced show drops the rule as well as the switch above, so the design is up whatever the
  // scene or the race says.
  const ShowRule = isPlain || isForced ? undefined : showRules[sceneKey];
  // TakesPicture sits inside the rule, so the picture is given free again when the rule leaves out
  // its children.
  const graphic = (
    <>
      {!isPlain && findOverlay(sceneKey)?.takeover && <TakesPicture overlayKey={sceneKey} />}
      {Frame ? <Frame design={design} Graphic={Graphic} /> : <Graphic def={design} />}
    </>
  );
  return (
    <StandInContext value={standIn}>
      <SuppressedPartsContext value={suppressed}>
        <UsualPlace overlayKey={sceneKey}>
          {ShowRule ? <ShowRule design={design}>{graphic}</ShowRule> : graphic}
        </UsualPlace>
      </SuppressedPartsContext>
    </StandInContext>
  );
}

const BUILT_IN = 'builtin:';

/** While the design is up, others make room for it as they do for the overlay. */
function TakesPicture({ overlayKey }: { overlayKey: OverlayKey }) {
  useReportShowing(overlayKey, true);
  return null;
}
