import { type CSSProperties, use } from 'react';
import type { GraphicDesign, GraphicDoc } from '#common/document/format/document.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { GraphicIdContext, MotionSwitchContext, StaggerStepContext } from '../contexts.ts';
import type { Assets } from '../elements/registry.ts';
import { renderGated } from './renderElement.tsx';
import { useDrawableGraphic } from './useDrawableGraphic.ts';

interface Props {
  def: GraphicDoc;
  /** In place of the graphic's own. */
  motion?: GraphicDesign['motion'];
  /** Off: the host decides where it lies. */
  anchored?: boolean;
  /** The host has set the theme. */
  themeScoped?: boolean;
}

/** Draws a graphic that an operator has built. */
export function Graphic({ def: wanted, ...props }: Props) {
  const def = useDrawableGraphic(wanted);
  return def && <Drawn {...props} def={def} />;
}

function Drawn({ def, motion = def.motion, anchored = true, themeScoped = false }: Props) {
  const moves = motion !== 'reduced' && motion !== 'off';
  const stepMs = moves ? (def.stagger?.stepMs ?? 0) : 0;
  const isFramed = use(OverlayKeyContext) !== null;
  const themeId = useOverlayThemeId();
  const family = themeFamily(themeId);
  const { w, h } = def.box;
  const { x = 0, y = 0 } = (anchored && def.anchor) || {};
  const box: CSSProperties = { position: 'fixed', left: x, top: y, width: w, height: h };
  return (
    <GraphicIdContext value={def.id}>
      <MotionSwitchContext value={moves}>
        <StaggerStepContext value={stepMs}>
          <div
            className="custom-overlay lay-themed"
            style={box}
            {...(!themeScoped &&
              !isFramed && {
                'data-theme': family,
                'data-theme-id': themeId === family ? undefined : themeId,
              })}
          >
            {def.elements.map((el, index) => renderGated(el, def.assets ?? noAssets, stepMs * index))}
          </div>
        </StaggerStepContext>
      </MotionSwitchContext>
    </GraphicIdContext>
  );
}

const noAssets: Assets = [];
