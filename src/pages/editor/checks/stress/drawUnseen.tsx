import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import { Graphic } from '../../../overlays/custom/core/Graphic.tsx';
import { prepareDrawing } from '../../../overlays/custom/core/useDrawableGraphic.ts';
import { DesignCanvasContext } from '../../../overlays/custom/DesignCanvasContext.ts';
import { EngineArmingContext } from '../../../overlays/custom/EngineArmingContext.ts';
import { ManualFiresContext } from '../../../overlays/custom/ManualFiresContext.ts';
import { OnlyShown } from '../../../overlays/OnlyShown.tsx';
import { InItsLook } from '../../preview/InItsLook.tsx';
import type { Race } from '../../preview/race/field.ts';

/** Far outside of every window, and as large as ever: what isn't laid out can't be measured. */
const PLACE = 'position:fixed;top:0;left:-20000px;pointer-events:none;contain:layout style';
/** Pictures come within it, or never. */
const SETTLE_MS = 120;
/** A font that isn't there by then may not come at all. */
const FONTS_MS = 3000;
const FIRE_MS = 60_000;

const pause = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

export interface UnseenCase {
  readonly id: string;
  readonly race: () => Race;
  /** In place of that of the broadcast. */
  readonly config?: SceneConfig;
}

/** Draws the graphic out of sight in one case after another, and lets each be measured. `look`: null for that on air. */
export async function drawUnseen<C extends UnseenCase>(
  graphic: GraphicDoc,
  look: ThemeState | null,
  cases: readonly C[],
  measure: (drawn: Element, current: C) => void,
): Promise<void> {
  // On a busy machine its code comes late: an empty picture would pass as one in which nothing breaks.
  await prepareDrawing(graphic);
  const host = document.createElement('div');
  host.ariaHidden = 'true';
  host.inert = true;
  host.style.cssText = `${PLACE};width:${graphic.box.w}px;height:${graphic.box.h}px;transform:translate(0)`;
  document.body.append(host);
  const root = createRoot(host);
  const fires = Object.fromEntries((graphic.triggers ?? []).map(({ id }) => [id, Date.now() + FIRE_MS]));
  try {
    for (const current of cases) {
      flushSync(() =>
        root.render(
          <SceneErrorBoundary label={`check of ${graphic.id}`} source="stress-test">
            <SceneConfigOverrideContext value={current.config ?? null}>
              <LiveDataOverrideContext key={current.id} value={current.race()}>
                <DesignCanvasContext value={true}>
                  <EngineArmingContext value={true}>
                    <ManualFiresContext value={fires}>
                      <OnlyShown>
                        <ThemeStateContext value={look}>
                          <InItsLook>
                            <Graphic def={graphic} anchored={false} motion="off" />
                          </InItsLook>
                        </ThemeStateContext>
                      </OnlyShown>
                    </ManualFiresContext>
                  </EngineArmingContext>
                </DesignCanvasContext>
              </LiveDataOverrideContext>
            </SceneConfigOverrideContext>
          </SceneErrorBoundary>,
        ),
      );
      await pause(SETTLE_MS);
      // With another font words have another width, and are fitted anew.
      if (document.fonts.status === 'loading') {
        await Promise.race([document.fonts.ready, pause(FONTS_MS)]);
        await pause(SETTLE_MS);
      }
      measure(host, current);
    }
  } finally {
    root.unmount();
    host.remove();
  }
}
