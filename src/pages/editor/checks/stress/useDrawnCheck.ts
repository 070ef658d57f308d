import { use, useEffect, useEffectEvent, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { shownRace } from '../../graphic/shownRace.ts';
import { inventedRace } from '../../preview/race/stillRace.ts';
import { usualCases } from './cases.ts';
import { runStressTest } from './runStressTest.ts';
import type { StressRun } from './stressFindings.ts';

/** Longer than between two steps of somebody who edits with the findings beside the canvas, ms. */
const REST_MS = 800;

/**
 * What of the graphic can't be read as it is drawn: in the race of the canvas, and at its fullest. Null until it is known;
 * then the latest result. `texts`: none while nobody reads it.
 */
export function useDrawnCheck(graphic: GraphicDoc, texts: TextRuler | undefined): StressRun | null {
  const look = use(ThemeStateContext);
  const [latest, setLatest] = useState<{ readonly run: StressRun; readonly texts: TextRuler } | null>(null);
  // Another ruler comes with another look, and with fonts that were on their way.
  const isKnown = latest?.run.graphic === graphic && latest.texts === texts;
  const draw = useEffectEvent((ruler: TextRuler) =>
    runStressTest(graphic, shownRace.get() ?? inventedRace(), usualCases, { look, texts: ruler }),
  );
  useEffect(() => {
    if (!texts || isKnown) return;
    let isLeft = false;
    const timer = setTimeout(() => {
      void draw(texts)
        .then(
          (hits): StressRun => ({ graphic, hits }),
          (error: unknown): StressRun => {
            console.warn('[QOR] the graphic could not be drawn for its check:', error);
            return { graphic, hits: [], hasFailed: true };
          },
        )
        .then((run) => {
          if (!isLeft) setLatest({ run, texts });
        });
    }, REST_MS);
    return () => {
      isLeft = true;
      clearTimeout(timer);
    };
  }, [graphic, texts, isKnown]);
  return latest?.run ?? null;
}
