import { type CSSProperties, type ReactNode, useMemo, useState } from 'react';
import { useElementSize } from '../../control/monitor/useElementSize.ts';
import { Graphic } from '../../overlays/custom/core/Graphic.tsx';
import { DesignCanvasContext } from '../../overlays/custom/DesignCanvasContext.ts';
import { EngineArmingContext } from '../../overlays/custom/EngineArmingContext.ts';
import { RevealHiddenContext } from '../../overlays/custom/RevealHiddenContext.ts';
import { useGraphic } from '../graphic/builder.ts';
import { type CanvasView, CanvasViewContext } from '../graphic/canvasView.ts';
import './canvas.css';

/**
 * The open graphic, drawn as on air. What lies over it stands in pixels of the graphic; `--px` is there one pixel of the
 * screen.
 */
export function GraphicCanvas({ children }: { children: ReactNode }) {
  const shown = useGraphic((draft, { tried }) => tried ?? draft);
  const [viewport, setViewport] = useState<HTMLElement | null>(null);
  const room = useElementSize(viewport);
  const { w, h } = shown.box;
  const scale = Math.min(room.width / w, room.height / h) || 1;
  const [left, top] = [(room.width - w * scale) / 2, (room.height - h * scale) / 2];
  const view = useMemo<CanvasView>(
    () => ({
      scale,
      toStage({ x, y }) {
        const at = viewport?.getBoundingClientRect() ?? { x: 0, y: 0 };
        return { x: (x - at.x - left) / scale, y: (y - at.y - top) / scale };
      },
    }),
    [viewport, scale, left, top],
  );
  const place = { left, top, width: w, height: h, scale: String(scale), '--px': `${1 / scale}px` };
  return (
    <div ref={setViewport} className="cv-viewport">
      <div className="cv-stage" style={place as CSSProperties}>
        <DesignCanvasContext value={true}>
          <EngineArmingContext value={true}>
            <RevealHiddenContext value={true}>
              <Graphic def={shown} anchored={false} />
            </RevealHiddenContext>
          </EngineArmingContext>
        </DesignCanvasContext>
        <CanvasViewContext value={view}>{children}</CanvasViewContext>
      </div>
    </div>
  );
}
