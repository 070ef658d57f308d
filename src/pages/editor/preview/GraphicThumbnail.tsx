import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { AlwaysShowContext } from '../../overlays/custom/contexts.ts';
import { Graphic } from '../../overlays/custom/core/Graphic.tsx';
import { DesignCanvasContext } from '../../overlays/custom/DesignCanvasContext.ts';
import { EngineArmingContext } from '../../overlays/custom/EngineArmingContext.ts';
import { PictureFrame } from '../../overlays/PictureFrame.tsx';
import { useStillRace } from './race/stillRace.ts';

interface Props {
  graphic: GraphicDoc;
  label: string;
  /** With its place on the picture. */
  whole?: boolean;
  /** The id of the template that it comes from: some are made for moments that their values don't tell. */
  template?: string;
}

/** A graphic as a still picture, in the look and the race around it. What waits for its moment shows, too. */
export function GraphicThumbnail({ graphic, label, whole = false, template }: Props) {
  const race = useStillRace(graphic, template);
  return (
    <PictureFrame label={label} zoomed={!whole} canvas={docCanvas(graphic)}>
      <SceneErrorBoundary label={`picture of graphic ${graphic.id}`} source="graphic-thumbnail">
        <LiveDataOverrideContext value={race}>
          <DesignCanvasContext value={true}>
            <EngineArmingContext value={true}>
              <AlwaysShowContext value={true}>
                <Graphic def={graphic} motion="off" />
              </AlwaysShowContext>
            </EngineArmingContext>
          </DesignCanvasContext>
        </LiveDataOverrideContext>
      </SceneErrorBoundary>
    </PictureFrame>
  );
}
