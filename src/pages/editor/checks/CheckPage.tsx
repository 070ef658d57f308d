import { useEffect, useRef } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { usePreviewRace } from '../preview/race/usePreviewRace.ts';
import { runPreflight } from './preflight.ts';
import { usualCases } from './stress/cases.ts';
import { runStressTest } from './stress/runStressTest.ts';
import { usePreflightContext } from './usePreflightContext.ts';

/** What "Check" says about one element of a graphic. */
export interface SaidOf {
  /** The rule, or how it breaks: "text-contrast", "cut". */
  readonly what: string;
  readonly id: string;
}

declare global {
  /** In the look on air; null while that isn't `themeId` yet. */
  var checkGraphic: ((graphic: GraphicDoc, themeId: string) => Promise<readonly SaidOf[] | null>) | undefined;
}

/** The race moves on that often. */
const PERIOD_MS = 1000;

/** For the tool that compares what checks say with what is drawn: it finds them on the page, and its graphics beside it. */
export function CheckPage() {
  const { theme } = useTheme();
  const context = usePreflightContext(theme);
  const { race } = usePreviewRace(true, PERIOD_MS);
  const latest = useRef({ theme, context, race });
  useEffect(() => {
    latest.current = { theme, context, race };
  }, [theme, context, race]);
  useEffect(() => {
    globalThis.checkGraphic = async (graphic, themeId) => {
      const now = latest.current;
      if (!now.context || now.theme.themeId !== themeId) return null;
      const { findings } = runPreflight(graphic.id, graphic, now.context);
      const drawn = await runStressTest(graphic, now.race, usualCases, {
        look: null,
        texts: now.context.texts,
      });
      return [
        ...findings.flatMap(({ id, items = [] }) =>
          items.map((item) => ({ what: id.replace(`-${graphic.id}`, ''), id: item.id })),
        ),
        ...drawn.flatMap(({ kind, ids }) => ids.map((one) => ({ what: kind, id: one }))),
      ];
    };
    return () => {
      globalThis.checkGraphic = undefined;
    };
  }, []);
  return <main id="graphics" />;
}
