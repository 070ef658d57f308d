import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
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
  const [run, setRun] = useState<StressRun | null>(null);
  const isKnown = run?.graphic === graphic;
  useEffect(() => {
    if (!texts || isKnown) return;
    let isLeft = false;
    const timer = setTimeout(() => {
      runStressTest(graphic, shownRace.get() ?? inventedRace(), usualCases, texts).then(
        (hits) => {
          if (!isLeft) setRun({ graphic, hits });
        },
        (error: unknown) => {
          console.warn('[QOR] the graphic could not be drawn for its check:', error);
          if (!isLeft) setRun({ graphic, hits: [] });
        },
      );
    }, REST_MS);
    return () => {
      isLeft = true;
      clearTimeout(timer);
    };
  }, [graphic, texts, isKnown]);
  return run;
}
