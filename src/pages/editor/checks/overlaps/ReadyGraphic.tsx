/*
 * Shows one ready graphic, built from its template in the language of the scene, as a layer of a
 * picture. The graphic decides which of its triggers count as fired and which still race it gets;
 * both reach `Graphic` through contexts, together with the order to always show. Motion is off, so
 * its box can be measured without waiting for an animation.
 */
import { use, useMemo } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { AlwaysShowContext } from '../../../overlays/custom/contexts.ts';
import { Graphic } from '../../../overlays/custom/core/Graphic.tsx';
import { ManualFiresContext } from '../../../overlays/custom/ManualFiresContext.ts';
import { useStillRace } from '../../preview/race/stillRace.ts';
import { useAllFired } from '../../preview/useAllFired.ts';

/** What an operator has on air who takes a ready graphic as it comes. `overlayKey`: "custom:" and the template's id. */
export function ReadyGraphic({ overlayKey }: { overlayKey: string }) {
  const id = graphicIdOfKey(overlayKey) ?? '';
  const language = useSceneValue((config) => config.language);
  // The hooks below get this very object, so it must stay the same between renders until id or
  // language changes.
  const graphic = useMemo(() => {
    const template = findTemplate(id);
    // Thrown while this component itself renders, so the boundary further down, which only catches
    // its children, doesn't see it.
    if (!template) throw new Error(`No ready graphic "${id}"`);
    return createOverlayFromTemplate(template, id, language);
  }, [id, language]);
  const fires = useAllFired(graphic);
  // Without a race of its own the graphic takes the one of the page.
  const race = useStillRace(graphic, id);
  const around = use(LiveDataOverrideContext);
  return (
    <LiveDataOverrideContext value={race ?? around}>
      <OverlayFrame overlayKey={overlayKey} regionDoc={graphic}>
        <SceneErrorBoundary label={`overlap of ${overlayKey}`} source="overlaps">
          <AlwaysShowContext value={true}>
            <ManualFiresContext value={fires}>
              <Graphic def={graphic} motion="off" />
            </ManualFiresContext>
          </AlwaysShowContext>
        </SceneErrorBoundary>
      </OverlayFrame>
    </LiveDataOverrideContext>
  );
}
