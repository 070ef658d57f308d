import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadLocaleCatalogue } from '../../../core/texts/translate.ts';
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
/** A font that hangs for so long never comes. */
const MOST_FONTS_MS = 60_000;
const FIRE_MS = 60_000;

const pause = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

/** Waits for the fonts of what is drawn. True when there were some to wait for: its words have another width now. Rejects when one never comes. */
async function fontsCame(drawn: Element): Promise<boolean> {
  const until = performance.now() + MOST_FONTS_MS;
  for (let hasWaited = false; ; hasWaited = true) {
    // Browsers ask for fonts, and say that they are there, as they lay out. A busy page and a hidden window put that off.
    drawn.getBoundingClientRect();
    if (document.fonts.status === 'loaded') return hasWaited;
    if (performance.now() > until) throw new Error('a font never came');
    await pause(SETTLE_MS);
  }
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

/**
 * Draws the graphic out of sight in one case after another, and lets each be measured. Rejects when it can't be drawn as
 * viewers would see it. `look`: null for that on air.
 */
export async function drawUnseen<C extends UnseenCase>(
  graphic: GraphicDoc,
  look: ThemeState | null,
  cases: readonly C[],
  measure: (drawn: Element, current: C) => void,
): Promise<void> {
  // On a busy machine its code comes late: an empty picture would pass as one in which nothing breaks.
  await Promise.all([prepareDrawing(graphic), prepareLook(look ?? currentThemeState())]);
  // What is drawn before the words of its language are there stands in English.
  const languages = new Set(cases.map(({ config }) => config?.language));
  await Promise.all([...languages].map((language) => loadLocaleCatalogue(language)));
  const host = document.createElement('div');
  host.ariaHidden = 'true';
  host.inert = true;
  host.style.cssText = `${PLACE};width:${graphic.box.w}px;height:${graphic.box.h}px;transform:translate(0)`;
  document.body.append(host);
  const root = createRoot(host);
  const fires = Object.fromEntries((graphic.triggers ?? []).map(({ id }) => [id, Date.now() + FIRE_MS]));
  const show = ({ config, race }: C, picture: ReactNode) =>
    flushSync(() =>
      root.render(
        <SceneErrorBoundary label={`check of ${graphic.id}`} source="stress-test">
          <SceneConfigOverrideContext value={config ?? null}>
            <LiveDataOverrideContext value={race()}>
              <DesignCanvasContext value={true}>
                <EngineArmingContext value={true}>
                  <ManualFiresContext value={fires}>
                    <OnlyShown>
                      <ThemeStateContext value={look}>
                        <InItsLook>{picture}</InItsLook>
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
  try {
    for (const current of cases) {
      do {
        // Texts are fitted as they come in, if their look and its fonts are there before them.
        show(current, null);
        show(current, <Graphic def={graphic} anchored={false} motion="off" />);
        await pause(SETTLE_MS);
      } while (await fontsCame(host));
      measure(host, current);
    }
  } finally {
    root.unmount();
    host.remove();
  }
}
