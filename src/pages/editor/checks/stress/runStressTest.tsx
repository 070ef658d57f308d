/*
 * Draws a graphic off screen in one stress situation after another and lists what can't be read in
 * each. `runStressTest` keeps one host element and one React root for the whole run, so the
 * situations have to go in turn: render, wait, measure, next. `termsOf` settles beforehand what
 * each text may suffer, and `brokenIn` judges the laid-out elements by it. The hits come back as
 * one flat list, in the order of the situations.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { Graphic } from '../../../overlays/custom/core/Graphic.tsx';
import { DesignCanvasContext } from '../../../overlays/custom/DesignCanvasContext.ts';
import { EngineArmingContext } from '../../../overlays/custom/EngineArmingContext.ts';
import { ManualFiresContext } from '../../../overlays/custom/ManualFiresContext.ts';
import { OnlyShown } from '../../../overlays/OnlyShown.tsx';
import { isText, textSizeOf } from '../../doc/place/textRoles.ts';
import { walkElements } from '../../doc/walk.ts';
import type { Race } from '../../preview/race/field.ts';
import { showsNumber } from '../fixes/showsNumber.ts';
import { SMALLEST_SHRUNK_PX } from '../limits.ts';
import { stressCases, stressRace } from './cases.ts';
import { type Broken, brokenIn, type TextTerms } from './measure.ts';

export interface StressHit extends Broken {
  /** The situation in which it broke. */
  readonly scenario: string;
}

/** Far outside of every window, and as large as ever: what isn't laid out can't be measured. */
const PLACE = 'position:fixed;top:0;left:-20000px;pointer-events:none;contain:layout style';
/** Pictures and fonts come within it, or never. */
const SETTLE_MS = 120;
const FIRE_MS = 60_000;

/** Draws the graphic unseen in one difficult race after another. What breaks is named once for each race. */
export async function runStressTest(graphic: GraphicDoc, race: Race): Promise<readonly StressHit[]> {
  const host = document.createElement('div');
  host.ariaHidden = 'true';
  host.inert = true;
  // A transform, even one that moves nothing, makes the host the containing block of fixed
  // descendants: they are placed in the graphic's box, not in the window.
  host.style.cssText = `${PLACE};width:${graphic.box.w}px;height:${graphic.box.h}px;transform:translate(0)`;
  document.body.append(host);
  const root = createRoot(host);
  const fires = Object.fromEntries((graphic.triggers ?? []).map(({ id }) => [id, Date.now() + FIRE_MS]));
  const terms = termsOf(graphic);
  const hits: StressHit[] = [];
  try {
    for (const situation of stressCases) {
      flushSync(() =>
        root.render(
          <SceneErrorBoundary label={`stress test of ${graphic.id}`} source="stress-test">
            <LiveDataOverrideContext key={situation.id} value={stressRace(race, graphic, situation)}>
              <DesignCanvasContext value={true}>
                <EngineArmingContext value={true}>
                  <ManualFiresContext value={fires}>
                    <OnlyShown>
                      <Graphic def={graphic} anchored={false} motion="off" />
                    </OnlyShown>
                  </ManualFiresContext>
                </EngineArmingContext>
              </DesignCanvasContext>
            </LiveDataOverrideContext>
          </SceneErrorBoundary>,
        ),
      );
      // `flushSync` has put the new tree into the document by now, so the whole wait counts for
      // this situation.
      await new Promise((done) => setTimeout(done, SETTLE_MS));
      // The same elements can be reported several times, as when two nested nodes of one panel
      // both cover a text. The set starts empty for each situation, so a break that shows in two
      // of them gives two hits.
      const seen = new Set<string>();
      for (const broken of brokenIn(host, (id) => terms.get(id) ?? noTerms)) {
        const key = `${broken.kind} ${broken.ids.join()}`;
        if (seen.has(key)) continue;
        seen.add(key);
        hits.push({ ...broken, scenario: situation.id });
      }
    }
  } finally {
    // Reached after a failure too, so that no hidden copy stays in the page.
    root.unmount();
    host.remove();
  }
  return hits;
}

/** Built-in overlays look after their texts themselves. */
const noTerms: TextTerms = { mayShorten: true, leastPx: 0 };

/** Small letters that are meant to be small are told without a test. */
function termsOf(graphic: GraphicDoc): ReadonlyMap<string, TextTerms> {
  return new Map(
    walkElements(graphic).flatMap(({ element }) => {
      if (!isText(element)) return [];
      const size = textSizeOf(element, element.style ?? {});
      // The limit asks for no more than the design does: were it 12 px, a text set at 10 would be
      // held to 10, and one set at 30 to 12.
      const terms = { mayShorten: !showsNumber(element), leastPx: Math.min(size, SMALLEST_SHRUNK_PX) };
      return [[element.id, terms] as const];
    }),
  );
}
