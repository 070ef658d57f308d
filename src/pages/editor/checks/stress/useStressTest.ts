/*
 * Holds the state of a stress test that is started by hand and can be repeated after the next
 * edit. `start` remembers its race and runs the test in the look of the context; `again` only
 * notes the present graphic, and the effect starts the test with the remembered race once another
 * graphic object arrives. The previous result stays in `run` while a new test is running.
 */
import { use, useCallback, useEffect, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import type { Race } from '../../preview/race/field.ts';
import { stressCases } from './cases.ts';
import { runStressTest } from './runStressTest.ts';
import type { StressRun } from './stressFindings.ts';

export interface StressTest {
  readonly run: StressRun | null;
  readonly running: boolean;
  readonly start: (race: Race) => void;
  /** Once more as soon as the graphic has changed, if there was a test. */
  readonly again: () => void;
}

export function useStressTest(graphic: GraphicDoc, texts: TextRuler | undefined): StressTest {
  const [run, setRun] = useState<StressRun | null>(null);
  const [running, setRunning] = useState(false);
  const latest = useRef(0);
  const race = useRef<Race | null>(null);
  const waitsSince = useRef<GraphicDoc | null>(null);
  const look = use(ThemeStateContext);

  const start = useCallback(
    (base: Race) => {
      if (!texts) return;
      race.current = base;
      latest.current += 1;
      const mine = latest.current;
      setRunning(true);
      const end = (ended: StressRun) => {
        // With two tests under way the counter stands at 2: the first, whose number is 1, changes
        // neither the result nor `running` when it ends.
        if (mine !== latest.current) return;
        setRun(ended);
        setRunning(false);
      };
      runStressTest(graphic, base, stressCases, { look, texts }).then(
        (hits) => end({ graphic, hits }),
        (error: unknown) => {
          console.warn('[QOR] the stress test has failed:', error);
          end({ graphic, hits: [], hasFailed: true });
        },
      );
    },
    [graphic, look, texts],
  );
  useEffect(() => {
    const before = waitsSince.current;
    if (!before || before === graphic || !race.current) return;
    // Cleared before the start, so that one request leads to one test and not to another after
    // each later edit.
    waitsSince.current = null;
    start(race.current);
  }, [graphic, start]);
  const again = useCallback(() => {
    waitsSince.current = graphic;
  }, [graphic]);
  return { run, running, start, again };
}
