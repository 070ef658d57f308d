import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { currentThemeState } from '../../../core/theme/pageTheme.ts';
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
/** A page that is busy for so long, or in a hidden window, is measured all the same. */
const BUSY_MS = 2000;
/** A font that isn't there by then may not come at all. */
const FONTS_MS = 15_000;
const FIRE_MS = 60_000;

const pause = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

/** Texts are fitted in the next frame, and drawn anew. On a busy page that is later than any pause. */
async function settle(): Promise<void> {
  await pause(SETTLE_MS);
  const isIdle = new Promise<void>((done) =>
    requestAnimationFrame(() => requestIdleCallback(() => done(), { timeout: BUSY_MS })),
  );
  await Promise.race([isIdle, pause(BUSY_MS)]);
}

/** Its style sheets name the fonts: until then nothing says that one is on its way. */
async function prepareLook({ themeId, fontId, fontOverride, numberFontId }: ThemeState): Promise<void> {
  const fonts = [fontOverride ? fontId : null, numberFontId].filter((id) => !!id);
  await Promise.all([loadThemeSheet(themeId || 'qor'), ...fonts.map((id) => loadFont(id ?? ''))]);
}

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
  await Promise.all([prepareDrawing(graphic), prepareLook(look ?? currentThemeState())]);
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
      await settle();
      // With another font words have another width, and are fitted anew.
      if (document.fonts.status === 'loading') {
        await Promise.race([document.fonts.ready, pause(FONTS_MS)]);
        await settle();
      }
      measure(host, current);
    }
  } finally {
    root.unmount();
    host.remove();
  }
}
