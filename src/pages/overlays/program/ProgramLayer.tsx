import { memo, type ReactNode, use, useMemo, useRef } from 'react';
import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import { ForcedOverlayContext } from '../../core/frame/ForcedOverlay.tsx';
import { LayerGoneContext, LayerOffContext, PartsLeaveContext } from '../../core/frame/LayerOffContext.ts';
import { OverlayFrame } from '../../core/frame/OverlayFrame.tsx';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { ShowingOverlaysContext } from '../../core/frame/ShowingOverlaysContext.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useGraphicDoc } from '../custom/useGraphicDoc.ts';
import { graphicLoader } from '../graphicLoader.ts';
import { OverlayScene } from '../OverlayScene.tsx';
import { useLayerMotion } from './useLayerMotion.ts';
import './program.css';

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
  const layer = useRef<HTMLDivElement>(null);
  const own = useSceneValue((config) => config.overlayTransitions[overlayKey]);
  const usual = useSceneValue((config) => config.defaultTransition);
  // What somebody has designed as the way out of a graphic goes before what holds for all overlays.
  const partsLeave = !shown && graphic !== undefined && (own ?? { mode: 'cut' }).mode === 'cut';
  const gone = useLayerMotion(layer, shown, own ?? usual, partsLeave);
  if (gone && !keep) return null;
  return (
    <div
      ref={layer}
      className="ovl-anim"
      aria-hidden={!shown || undefined}
      style={gone ? { display: 'none' } : undefined}
    >
      <OffAir off={!shown} gone={gone}>
        <ForcedOverlayContext value={called ? overlayKey : null}>
          {isOverlayKey(overlayKey) ? (
            <OverlayScene overlayKey={overlayKey} source={SOURCE} interactive={interactive} />
          ) : (
            graphic && (
              <PartsLeaveContext value={partsLeave}>
                <CustomScene overlayKey={overlayKey} graphic={graphic} interactive={interactive} />
              </PartsLeaveContext>
            )
          )}
        </ForcedOverlayContext>
      </OffAir>
    </div>
  );
});

const SOURCE = 'program-scene';

const unheard = () => {};

/** An overlay that is off takes the screen from nobody. */
function OffAir({ off, gone, children }: { off: boolean; gone: boolean; children: ReactNode }) {
  const page = use(ShowingOverlaysContext);
  const showing = useMemo(() => (off ? { ...page, report: unheard } : page), [off, page]);
  return (
    <LayerOffContext value={off}>
      <LayerGoneContext value={gone}>
        <ShowingOverlaysContext value={showing}>{children}</ShowingOverlaysContext>
      </LayerGoneContext>
    </LayerOffContext>
  );
}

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
  if (!doc) return null;
  const Graphic = lazyPage(graphicLoader);
  return (
    <OverlayFrame overlayKey={overlayKey} interactive={interactive} regionDoc={graphic}>
      <SceneErrorBoundary label={`scene ${overlayKey}`} source={SOURCE}>
        <Graphic def={doc} />
      </SceneErrorBoundary>
    </OverlayFrame>
  );
}
