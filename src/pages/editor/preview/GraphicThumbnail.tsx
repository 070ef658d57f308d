import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { AlwaysShowContext } from '../../overlays/custom/contexts.ts';
import { Graphic } from '../../overlays/custom/core/Graphic.tsx';
import { DesignCanvasContext } from '../../overlays/custom/DesignCanvasContext.ts';
import { EngineArmingContext } from '../../overlays/custom/EngineArmingContext.ts';
import { ManualFiresContext } from '../../overlays/custom/ManualFiresContext.ts';
import { OnlyShown } from '../../overlays/OnlyShown.tsx';
import { PictureFrame } from '../../overlays/PictureFrame.tsx';
import { contentBounds } from '../doc/place/contentBounds.ts';
import { InItsLook } from './InItsLook.tsx';
import { useStillRace } from './race/stillRace.ts';
import { useAllFired } from './useAllFired.ts';

interface Props {
  graphic: GraphicDoc;
  label: string;
  /** With its place on the picture. */
  whole?: boolean;
  /** The id of the template that it comes from: some are made for moments that their values don't tell. */
  template?: string;
  /** Its entrance plays, for whoever points at it. */
  plays?: boolean;
  /** It shows its way out. */
  leaves?: boolean;
}

/** A graphic as a still picture, in the look and the race around it. What waits for its moment shows, too. */
export function GraphicThumbnail({
  graphic,
  label,
  whole = false,
  template,
  plays = false,
  leaves = false,
}: Props) {
  const race = useStillRace(graphic, template);
  const fires = useAllFired(graphic);
  return (
    <PictureFrame label={label} zoomed={!whole} canvas={docCanvas(graphic)} likely={placeOf(graphic)}>
      <SceneErrorBoundary label={`picture of graphic ${graphic.id}`} source="graphic-thumbnail">
        <LiveDataOverrideContext value={race}>
          <DesignCanvasContext value={true}>
            <EngineArmingContext value={true}>
              <AlwaysShowContext value={true}>
                <ManualFiresContext value={fires}>
                  <OnlyShown>
                    <InItsLook>
                      <Graphic
                        key={String(plays)}
                        def={graphic}
                        motion={plays ? 'full' : 'off'}
                        previewExit={leaves}
                      />
                    </InItsLook>
                  </OnlyShown>
                </ManualFiresContext>
              </AlwaysShowContext>
            </EngineArmingContext>
          </DesignCanvasContext>
        </LiveDataOverrideContext>
      </SceneErrorBoundary>
    </PictureFrame>
  );
}

const placeOf = oncePer((graphic: GraphicDoc) => contentBounds(graphic));
