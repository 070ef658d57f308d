import { memo } from 'react';
import { canvasOffAir, docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import { ForcedOverlayContext } from '../../core/frame/ForcedOverlay.tsx';
import { OverlayFrame } from '../../core/frame/OverlayFrame.tsx';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useGraphicDoc } from '../custom/useGraphicDoc.ts';
import { graphicLoader } from '../graphicLoader.ts';
import { OverlayScene } from '../OverlayScene.tsx';
import { MovingLayer } from './MovingLayer.tsx';

interface Props {
  /** Of a built-in overlay or of a custom graphic. */
  overlayKey: string;
  /** Of a custom graphic. */
  graphic?: PublishedGraphic | undefined;
  shown: boolean;
  /** Stays mounted while it is off: it counts on, and is there at once. */
  keep: boolean;
  /** The operator looks at it in the monitor, whether it has its moment or not. */
  called: boolean;
  interactive: boolean;
}

/** One overlay of the program, over the whole stage. */
export const ProgramLayer = memo(function ProgramLayer({
  overlayKey,
  graphic,
  shown,
  keep,
  called,
  interactive,
}: Props) {
  return (
    <MovingLayer overlayKey={overlayKey} isGraphic={graphic !== undefined} shown={shown} keep={keep}>
      <ForcedOverlayContext value={called ? overlayKey : null}>
        {isOverlayKey(overlayKey) ? (
          <OverlayScene overlayKey={overlayKey} source={SOURCE} interactive={interactive} />
        ) : (
          graphic && <CustomScene overlayKey={overlayKey} graphic={graphic} interactive={interactive} />
        )}
      </ForcedOverlayContext>
    </MovingLayer>
  );
});

const SOURCE = 'program-scene';

function CustomScene({
  overlayKey,
  graphic,
  interactive,
}: {
  overlayKey: string;
  graphic: PublishedGraphic;
  interactive: boolean;
}) {
  const doc = useGraphicDoc(graphic.id);
  if (!doc || !fitsProgram(doc)) return null;
  const Graphic = lazyPage(graphicLoader);
  return (
    <OverlayFrame overlayKey={overlayKey} interactive={interactive} regionDoc={graphic}>
      <SceneErrorBoundary label={`scene ${overlayKey}`} source={SOURCE}>
        <Graphic def={doc} />
      </SceneErrorBoundary>
    </OverlayFrame>
  );
}

/** What is made for an upright broadcast goes on air in a source of its own: here it would lie anywhere, or be cut. */
function fitsProgram(doc: GraphicDoc): boolean {
  const { w, h } = docCanvas(doc);
  return w > h && !canvasOffAir(doc);
}
